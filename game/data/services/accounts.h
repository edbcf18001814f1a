#pragma once

#include <functional>
#include <string>

#include "engine/basics/event.h"
#include "engine/graphics/sprite.h"
#include "game/common.h"
#include "game/data/services/registered.h"

namespace Game {

struct IFireBaseManager : Registered<IFireBaseManager> {
    virtual bool UpdateGameData() { return false; }  // the player's progress
    virtual bool CheckMyInfo() { return false; }     // compares the player's record with its copy
};

// Another copy of the player's record, which may have got further.
struct ICloudCopy : Registered<ICloudCopy> {
    virtual bool IsExpected() const { return false; }  // the cloud has yet to say whether there is one
    virtual void TakeWaiting() {}                      // without asking, for whoever has nothing to lose
};

struct ITelemetry : Registered<ITelemetry> {
    virtual void Quit() {}  // the last upload
};

struct ICacheHelper : Registered<ICacheHelper> {
    // The picture of the player with that key in the cloud; none while it has yet to be fetched. `module`
    // says who asks.
    virtual const Sprite* GetHeadImage(const std::string& id, const std::string& imageName,
                                       const std::string& module);
    // Shares the player's own picture once it lies on this computer.
    virtual void UploadFacebookImage(std::function<void()> /*afterCompleted*/) {}
};

// The player's account outside the game.
struct ISocialAccount : Registered<ISocialAccount> {
    using LoggedIn = std::function<void(const std::string& userId, const std::string& token)>;
    using Failed = std::function<void(bool cancelled, const std::string& message)>;
    virtual void Login(const LoggedIn&, const Failed& failed);
    virtual void Logout() {}

    inline static Engine::Event<> OnLoginSuccess;  // the player's key in the cloud is another one now
};

struct ITestData : Registered<ITestData> {
    virtual bool IsTestDevice() { return false; }
    virtual void ShowSettingGameInfo() {}
};

}  // namespace Game

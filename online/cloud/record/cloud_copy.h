#pragma once

#include "engine/scene/component.h"
#include "game/data/services/accounts.h"
#include "game/modes/home_feature.h"
#include "online/cloud/record/fire_base_manager.h"

namespace Game {

// Keeps the player's record and its copy in the cloud together. A copy that is ahead, or that another player
// or computer has left, waits until the player has chosen between the two; any other is replaced.
class CloudCopy final : public ICloudCopy, public SingleInstanceBase<CloudCopy> {
public:
    // Checks every copy that the cloud answers with.
    void Start();
    bool IsExpected() const override { return FireBaseManager::Instance().IsChecking(); }
    void TakeWaiting() override;

    bool HasDataWaitSynchronize() const { return Waiting() != nullptr; }
    // Null when there is none.
    const FirebaseEntity* Waiting() const;

    // The first account may still bring the player his gift; there is only one.
    static bool MayWelcome();

    void CheckUserData(const std::optional<FirebaseEntity>& entity);
    void SynchronizeCloudData(bool useCloudData, const FirebaseEntity& cloudInfo);

private:
    static bool KnowsAccount();
    static void WelcomeAccount();
    static void Upload(const std::optional<FirebaseEntity>& compared);

    std::optional<FirebaseEntity> CloudInfo;
};

// Asks the player on the home screen which copy shall count.
class CloudCopyChoice final : public Component, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::CloudCopy; }
    bool Offer() override;

private:
    TEMPLATE_FIELDS(CloudCopyChoice, Component)
};

}  // namespace Game

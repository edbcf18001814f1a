#pragma once

#include <deque>
#include <memory>

#include "framework/core/reports/event_entity.h"
#include "framework/core/single_instance.h"
#include "game/data/services/accounts.h"
#include "online/cloud/social/social_kit.h"

namespace Pellam::Model {

// What a network tells of one of its accounts.
struct AccountInfoEntity {
    std::string Id, Name, PictureUri;
    std::optional<float> PictureWidth, PictureHeight;

    std::string ToString() const;
};

}  // namespace Pellam::Model

namespace Pellam::ExternalAccount {

using Model::AccountInfoEntity;

struct AccountConfig {
    int PictureWidth = 100;
    int PictureHeight = 100;
    int ItemCountPerRequest = 1;
    std::vector<std::string> NeedPermissons{};
};

// The player's account on a social network: who he is there, his friends, what he shares. Main thread only.
class FacebookAccount final : public Game::ISocialAccount, public SingleInstanceBase<FacebookAccount> {
public:
    bool AutoReportPurchaseEvent = false;  // by the network itself

    Engine::Event<> OnLoginFailed;  // or stopped by the player

    void Initial(std::unique_ptr<SocialKit> network, const AccountConfig& config,
                 std::function<void()> initialCompletedCallBack = nullptr);
    bool IsInitialized() const { return initialized; }

    void Login(const LoggedIn& loginSuccessCallBack, const Failed& loginFailedCallback) override;
    void Logout() override;

    using PostId = std::function<void(const std::string&)>;
    void ShareLink(const std::string& uri, const PostId& shareSuccessCallBack,
                   const Failed& shareFailedCallBack);
    void FeedShare(const std::string& uri, const std::string& contentTitle, const std::string& contentDesc,
                   const std::string& picUri, const PostId& shareSuccessCallBack,
                   const Failed& shareFailedCallBack);

    // These log in first where that is needed, and answer nothing if it fails.
    using Profile = std::function<void(const std::optional<AccountInfoEntity>&)>;
    using Friends = std::function<void(const std::optional<std::vector<AccountInfoEntity>>&)>;
    void GetMyInfo(const Profile& callback);
    void GetFriendInGame(const Friends& callback);
    void GetFriendInvitable(const Friends& callback);  // who doesn't play yet

    // Kept until the network is ready.
    void UploadLog(const EventEntity& entity);

    // Reads what it knows and leaves the rest empty.
    static AccountInfoEntity ParseInfo(const Value& account);
    static std::vector<AccountInfoEntity> ParseInfoList(const Value& answer);

private:
    friend SingleInstanceBase;
    FacebookAccount() = default;

    void AfterStart(const std::function<void()>& callback);
    void AfterLoggingIn(const SocialAnswer& answer, const LoggedIn& succeeded, const Failed& failed);
    void WhenLoggedIn(const std::function<void(bool)>& then);
    // `then` gets null after any failure.
    void Ask(const std::string& query, const char* title, const std::function<void(const Value*)>& then);
    void GetFBFriendInGameCore(const std::string& uri, std::vector<AccountInfoEntity> list, int morePages,
                               const Friends& callback);
    void UploadLogCore(const EventEntity& entity);
    void Send(const EventEntity& entity);

    std::unique_ptr<SocialKit> network;
    AccountConfig _Config;
    bool initialized = false;
    std::deque<EventEntity> _LogCache;
};

}  // namespace Pellam::ExternalAccount

/*
 * Connects the social account with the player's data in the game. StartSocialAccount sets up the
 * account and has each successful login fetch the profile, which TakeProfile then merges into
 * UserInfo, saves and passes on. RestoreLogin has to run after it, since it raises the same login
 * event and would otherwise reach no listener from here.
 */
#include "online/cloud/social/social_profile.h"

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/resource_helper.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_events.h"
#include "game/data/comm_outside.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/config_helper.h"
#include "online/cloud/record/fire_base_manager.h"
#include "online/cloud/social/facebook_account.h"
#include "online/cloud/social/sandbox/sandbox_accounts.h"

namespace Game::CommHelper {

using ExternalAccount::FacebookAccount;

namespace {

constexpr auto LogTag = "CommHelper";
constexpr double DaysOfALogin = 20;

void TakeProfile(const Model::AccountInfoEntity& profile) {
    Log::Info(LogTag, "获取我的Facebook信息成功," + profile.ToString());
    UserInfo& user = UserInfo::Instance();
    // No address stored yet means that no profile was taken before. It must be read before the
    // address is set below.
    const bool isFirst = user.FacebookHeadImage.empty();
    // Has to come before the name and picture are overwritten, as it still needs the player's own.
    if (isFirst && user.UserName != profile.Name) UserInfoEx::KeepOwnProfile(user, profile.Name);
    // Who shows his picture goes on doing so when its address changes.
    if (isFirst || user.HeadImage == user.FacebookHeadImage) user.HeadImage = profile.PictureUri;
    // The name is taken over only the first time, so one that the player chooses later is kept.
    if (isFirst && !profile.Name.empty()) user.UserName = profile.Name;
    // Must follow the comparison with the old address. If both were "a" and the profile brings
    // "b", both become "b"; a player who shows "c" keeps it.
    user.FacebookHeadImage = profile.PictureUri;
    SaveManager::Instance().Save();
    FireBaseManager::Instance().UpdateProfile();
    ResourceHelper::DownLoadImage(UserInfoEx::HeadImageFile(UserInfoEx::GetKey(user)), profile.PictureUri);
    if (isFirst)
        EventLog::Instance().Info(CreateEventEntity(LogTag, EventCategory::Feedback, "GetFacebookInfo",
                                                    profile.Name, "用户信息更新"));
    // The change is announced only from the upload's callback, not as soon as the data is set.
    ICacheHelper::Current().UploadFacebookImage(
        [] { MessageHub::Instance().Broadcast(MessageId::EditProfile); });
}

}  // namespace

void GetMyFacebookInfo() {
    Log::Info(LogTag, "正在获取我的Facebook账号信息...");
    FacebookAccount::Instance().GetMyInfo([](const std::optional<Model::AccountInfoEntity>& profile) {
        // The player may have signed out, or in as somebody else, meanwhile.
        if (!profile || profile->Id != UserInfo::Instance().FacebookId)
            return Log::Warn(LogTag, "获取我的Facebook账号信息失败");
        TakeProfile(*profile);
    });
}

void StartSocialAccount() {
    FacebookAccount& account = FacebookAccount::Instance();
    ISocialAccount::Use(account);
    // Added before Initial, so that no login from there on is missed.
    ISocialAccount::OnLoginSuccess += GetMyFacebookInfo;
    account.Initial(std::make_unique<ExternalAccount::SandboxAccounts>(),
                    {.PictureWidth = ConfigHelper::DefaultHeadImageWidth,
                     .PictureHeight = ConfigHelper::DefaultHeadImageHeight,
                     .ItemCountPerRequest = ConfigHelper::ItemCountPerRequest,
                     .NeedPermissons = {"public_profile", "email"}});
}

void RestoreLogin() {
    UserInfo& user = UserInfo::Instance();
    if (user.FacebookId.empty()) return;
    // A time in the future would give a negative age and pass the test of 20 days, hence the check
    // for being too far ahead. An age of exactly 20 days still counts; above that, or with no time
    // stored, the login is done anew.
    if (user.LastLoginTime && !GameContext::IsTooFarAhead(*user.LastLoginTime) &&
        (GameContext::Today() - *user.LastLoginTime).TotalDays() <= DaysOfALogin) {
        Log::Info(LogTag, "上次登陆facebook时间:" + ExtensionHelper::ToDatetimeStr(*user.LastLoginTime));
        user.LoginSuccess = true;
        return ISocialAccount::OnLoginSuccess();
    }
    Log::Info(LogTag, "距离上次登陆时间超出20天,重新自动登陆");
    LoginFaceBook(true);
}

}  // namespace Game::CommHelper

/*
 * Leads the player out of the game: mail to the support, sharing, rating, the Facebook login, the
 * address lookup and the quit. Each task is handed to a platform or service class, while UserInfo,
 * the shipped settings and the event log are shared between them. Sharing and rating both ask
 * StorePage for the link, and both catch what the platform throws. Login and address lookup answer
 * through callbacks that may run after the function has returned, so what they need later must
 * outlive the call.
 */
#include "game/data/comm_outside.h"

#include "engine/basics/json.h"
#include "engine/motion/http_answer.h"
#include "framework/core/extension_helper.h"
#include "framework/core/platform/platform_tool.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "game/data/comm_events.h"
#include "game/data/player/user_info.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/ads.h"
#include "game/data/tables/config_helper.h"

namespace Game::CommHelper {

using namespace ExtensionHelper;

namespace {

constexpr auto LogTag = "CommHelper";

std::string SupportDetails() {
    const auto& device = GameContext::EnvironmentInfo;
    constexpr auto line = "-----------------------------------------------";
    // {0} is used twice, so one rule of dashes frames the block above and below. The blank lines
    // at the start leave the player room to write.
    return Fmt(
        "\n\n\n***Please don't delete the infomation below.***\n{0}\nUser "
        "Id:{1}\nDeviceId:{2}\nOS:{3}\nVersion:{4}\n"
        "Language:{5}\n{0}\n***Please don't delete the infomation above.***",
        line, UserInfo::Instance().UserId, device.DeviceId, device.OS, GameContext::AppVersion,
        device.Language);
}

}  // namespace

// Given content replaces the support details and is not joined to them, so such a mail names
// version and device only in the line built here.
void SendEmail(const std::string& content) {
    const auto& device = GameContext::EnvironmentInfo;
    PlatformTool::SendEmail(ConfigHelper::Instance().FeedBackEmail,
                            Fmt("{0}({1}) {2} {3}", ConfigHelper::AppName, GameContext::AppVersion,
                                device.DeviceName, device.OSVersion()),
                            content.empty() ? SupportDetails() : content);
}

// An empty setting yields an empty text instead of a bare "?id=", and callers test for that before
// they append or open the page.
std::string StorePage() {
    const std::string store = ShippedSetting("store_listing_url");
    return store.empty() ? "" : store + "?id=" + ConfigHelper::AppId;
}

void LocalShare() {
    try {
        std::string text = LocalizedText("txtShare", ConfigHelper::AppName);
        if (const std::string store = StorePage(); !store.empty()) text += " " + store;
        Log::Debug(LogTag, "分享内容:" + text);
        PlatformTool::Share(ConfigHelper::AppName, text);
        EventLog::Instance().Info(
            CreateEventEntity(LogTag, EventCategory::Share, "Local", ConfigHelper::AppName, "本地分享"));
    } catch (const std::exception& error) {
        Log::Error(LogTag, error.what());
    }
}

void GotoAppMarket(bool inApp, const std::function<void()>& afterAction) {
    Log::Info(LogTag, "应用内评分:{0}", inApp);
    try {
        // The callback goes along to the platform. The handler below calls it only after an
        // exception, so that the caller's flow goes on after a failure too.
        PlatformTool::Rate(ConfigHelper::AppId, inApp, afterAction);
    } catch (const std::exception& error) {
        if (const std::string store = StorePage(); !store.empty()) OpenUrl(store);
        EventLog::Instance().ReportException(LogTag, "跳转到应用商店", error);
        if (afterAction) afterAction();
    }
}

void LoginFaceBook(bool isAutoLogin, std::function<void(const std::string&)> successCallBack,
                   ISocialAccount::Failed failedCalBack) {
    UserInfo& user = UserInfo::Instance();
    // `user` is bound to the single instance, not to a local, so capturing it by reference holds
    // after this function has returned. The flag and the callback are copied for the same reason.
    const auto loggedIn = [&user, isAutoLogin, successCallBack](const std::string& userId,
                                                                const std::string& token) {
        // Compared before SetFacebookInfo gets the new id; afterwards the two could no longer
        // differ. If no id is stored yet, the first login counts as another account as well.
        const bool isAnother = user.FacebookId != userId;
        if (isAnother) user.CheckUserData = false;  // there may be a copy of what he has reached elsewhere
        user.SetFacebookInfo(userId, token);
        SaveManager::Instance().Save();
        EventLog::Instance().Info(CreateEventEntity(LogTag, EventCategory::Feedback, "LoginFacebook",
                                                    isAutoLogin ? "True" : "False",
                                                    "用户" + userId + "登陆Facebook"));
        // An automatic login to the known account does neither of these two steps. The same login
        // by hand shows the toast and checks the record, and another account is checked in both
        // cases.
        if (!isAnother && !isAutoLogin) MsgBox::LocalizationToast("txtFbAlreadyLogin");
        if (isAnother || !isAutoLogin) IFireBaseManager::Current().CheckMyInfo();
        if (successCallBack) successCallBack(userId);
    };
    ISocialAccount::Current().Login(
        loggedIn, [&user, failedCalBack](bool cancelled, const std::string& message) {
            user.LoginSuccess = false;
            if (failedCalBack) failedCalBack(cancelled, message);
            if (!cancelled) MsgBox::Toast(message.empty() ? LocalizedText("txtCheckNetwork") : message);
        });
}

void QuitApp() {
    static bool quitting = false;
    // The old value is read and the flag set in one step, so a second call returns here even while
    // the first is still at work.
    if (std::exchange(quitting, true)) return;
    Log::Info(LogTag, "退出游戏");
    UserInfoEx::UploadData(UserInfo::Instance(), false);
    IMobileAdsHelper::Current().Pasuse(true);

    const UserInfo& user = UserInfo::Instance();
    EventEntity event;
    event.UserId = user.UserId;
    event.EventCategory = EventCategory::QuitApp;
    event.SubCategory = ToDateStr(GameContext::Today());
    event.Remark = "退出游戏";
    event.Module = LogTag;
    if (!user.FacebookId.empty()) event.AddParameter("FacebookId", user.FacebookId);
    // Minutes with one decimal: 12 minutes 34 seconds are 12.5667 and go out as 12.6.
    event.AddParameter("PlayTime", RoundHalfEven((GameContext::Now() - user.OpenTime).TotalMinutes(), 1));
    event.AddParameter("Other", ToStr(user.OtherInfo()));
    EventLog::Instance().Info(event);
    // Comes after the quit event is logged, and the platform's quit comes last, because nothing
    // behind it can be relied on to run.
    ITelemetry::Current().Quit();
    GameContext::IsPlaying = false;
    PlatformTool::Quit();
}

namespace {

// The parameters are taken by value because the routine is suspended during the request;
// references to the caller's strings could dangle by then.
Routine AskForIP(std::string url, std::function<void(bool, const std::string&, const std::string&)> answer) {
    const auto call = SendHttp({.url = url, .timeout = std::chrono::seconds(10)});
    const HttpResponse& response = co_await call;
    Value content;
    try {
        if (response.Succeeded()) content = ParseJson(response.body);
    } catch (const JsonError& error) {
        Log::Warn(LogTag, error.what());
    }
    // A failed request and a body that does not parse both leave `content` as it was created, so
    // the empty address is the one sign of failure for them too.
    const std::string ip = content["ip"].ToString();
    answer(!ip.empty(), ip, content["countryCode"].ToString());
}

}  // namespace

// Without a configured service the answer comes at once, before this function returns; callers
// must be ready for both orders. `answer` is called unchecked and must not be empty.
void GetIP(std::function<void(bool, const std::string&, const std::string&)> answer) {
    const std::string service = ShippedSetting("geo_ip_url");
    if (service.empty()) return answer(false, "", "");
    Routines::Start(AskForIP(service, std::move(answer)), nullptr, nullptr);
}

// The id 42 becomes fb_42 for Facebook and stays 42 for the other types. With another prefix, the
// same account would lead to another record.
std::string Getkey(AccountType accountType, const std::string& id) {
    return accountType == AccountType::Facebook ? "fb_" + id : id;
}

}  // namespace Game::CommHelper

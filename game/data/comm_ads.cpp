/*
 * Decides when rewarded ads, the banner and the store may appear, and reports how often the player
 * uses them. EnabledShowRewardAd applies the daily limit and the waiting time, while WatchRewardAd
 * shows the ad and hands its outcome to the caller. OpenStore and LeadToCoins share the checks in
 * MayOpenStore, and the latter can turn to free coins when these refuse. The counters and the flag
 * for removed ads live in UserInfo.
 */
#include "game/data/comm_ads.h"

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/platform/platform_tool.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_events.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/services/ads.h"
#include "game/data/tables/config_helper.h"

namespace Game::CommHelper {

using namespace ExtensionHelper;

namespace {

constexpr auto LogTag = "CommHelper";

void Report(const std::string& module, EventCategory category, const std::string& sub,
            const std::string& third, const std::string& remark) {
    EventLog::Instance().Info(CreateEventEntity(module, category, sub, third, remark));
}

void CountRewardedView() {
    // The count goes up before the comparison, so the first view is 1. It grows by one each time,
    // so a milestone isn't reported twice in the same count.
    const int times = ++UserInfo::Instance().TodayData.WatchRewardAdTimes;
    for (const int milestone : {1, 3, 5, 8, 10, 15})
        if (times == milestone)
            Report("MobileAdsHelper", EventCategory::Marketing, Fmt("RewardedVideo{0}", times), "",
                   Fmt("看了{0}次视频", times));
}

bool MayOpenStore() {
    // Only a missing network is told to the player here; the other refusals just go to the log.
    if (!PlatformTool::CheckNetworkAvailable()) {
        MsgBox::LocalizationToast("txtCheckNetwork");
        return false;
    }
    if (IsHuaWeiChannel()) {
        Log::Info(LogTag, "华为渠道内购不可用");
        return false;
    }
    if (!UserInfo::Instance().InBlacklist) return true;
    Log::Debug(LogTag, "黑名单用户不允许内购");
    return false;
}

}  // namespace

bool EnabledShowRewardAd() {
    const ConfigHelper& config = ConfigHelper::Instance();
    const UserInfo& user = UserInfo::Instance();
    if (user.TodayData.WatchRewardAdTimes >= config.MaxShowRewardedAdTimes) {
        Log::Info(LogTag, "超出最大广告展示次数:{0}", config.MaxShowRewardedAdTimes);
        return false;
    }
    const int interval = config.ShowRewardedAdInterval;
    // An interval of 0 or less switches the waiting off. With 60, an ad seen 59 seconds ago still
    // blocks the next, and at 60 seconds it no longer does.
    if (interval > 0 && GameContext::Since(user.LastShowRewardAdTime).TotalSeconds() < interval) {
        Log::Info(LogTag, "上次看激励视频广告时间:{0},最小时间间隔:{1}秒",
                  ToDatetimeStr(user.LastShowRewardAdTime), interval);
        return false;
    }
    return IMobileAdsHelper::Current().EnableShowRewardedAd();
}

bool WatchRewardAd(const std::string& entrance, const std::string& rewardType, int rewardQuantity,
                   AfterAd dealWhenClose) {
    // This asks only whether an ad is ready. The daily limit and the interval are left to
    // EnabledShowRewardAd, which the caller asks beforehand.
    if (!IMobileAdsHelper::Current().EnableShowRewardedAd()) {
        MsgBox::LocalizationToast("txtAdLoading");
        return false;
    }
    Log::Debug(LogTag, "看激励视频,来源:" + entrance);
    IMobileAdsHelper::Current().ShowRewardedAd(
        {entrance, rewardType, rewardQuantity, [dealWhenClose](const std::optional<RewardInfo>& reward) {
             // The order matters: the callback already sees the new count, and the save comes last
             // so that it holds both the count and what the callback granted. Without a reward the
             // callback still runs, but nothing is counted or saved.
             if (reward) CountRewardedView();
             if (dealWhenClose) dealWhenClose(reward);
             if (reward) SaveManager::Instance().Save();  // a minute of the player's time is in it
         }});
    return true;
}

bool WatchRewardAd(const std::string& entrance, AfterAd dealWhenClose) {
    return WatchRewardAd(entrance, RewardType::Coin, ConfigHelper::WatchAdRewardCoins,
                         std::move(dealWhenClose));
}

float BannerHeight() {
    // Below the level at which banners start, pages need to leave no room.
    const bool mayCome = UserInfo::Instance().Level() >= ConfigHelper::Instance().ShowBannerAdLevel;
    return mayCome ? IMobileAdsHelper::Current().GetBannerHeightInPixels() : 0;
}

void ShowBannerAd() {
    const ConfigHelper& config = ConfigHelper::Instance();
    const UserInfo& user = UserInfo::Instance();
    // This leaves without touching the banner, whereas the refusals further down hide it.
    if (user.RemoveAds || !config.EnableBannerAd) return;
    if (user.Level() < config.ShowBannerAdLevel) {
        Log::Info(LogTag, "未达到展示横幅广告等级要求");
        return IMobileAdsHelper::Current().HideBannerAd();
    }
    // There may be no current screen, which counts as a refusal. The answer holds for this moment
    // only, so ask again after the screen or the popups change.
    const Screen* screen = ScreenManager::Instance().CurrentScreen();
    if (screen && screen->EnableShowAd() && PopupManager::Instance().EnableShowAd()) {
        Log::Info(LogTag, "准备展示横幅广告...");
        return IMobileAdsHelper::Current().ShowBannerAd();
    }
    Log::Info(LogTag, "当前不允许展示横幅广告");
    IMobileAdsHelper::Current().HideBannerAd();
}

void RemoveAds() {
    UserInfo& user = UserInfo::Instance();
    // The exchange sets the flag and returns its old value, so a second call only logs. Listeners
    // to the broadcast already find the flag set.
    if (std::exchange(user.RemoveAds, true)) return Log::Info(LogTag, "广告已去除");
    IMobileAdsHelper::Current().RemoveAds();
    MessageHub::Instance().Broadcast(MessageId::RemoveAds);
}

void OpenStore(bool isClick, PopupClosed closeCallBack) {
    if (!MayOpenStore()) {
        if (closeCallBack) closeCallBack(true, {});
        return;
    }
    Log::Info(LogTag, "打开商店");
    PopupManager::Instance().Insert(PageId::StorePopup, std::move(closeCallBack));
    UserInfo& user = UserInfo::Instance();
    user.AddTimes("OpenStore", 1);
    const int times = user.GetTimes("OpenStore");
    const std::string remark = Fmt("第{0}次进入商店", times);
    Report("StorePopup", EventCategory::OpenStore, isClick ? "Click" : "Auto", std::to_string(times), remark);
    // Visits 1, 3, 5, 10, 15 and 20 are reported as milestones.
    if (times == 1 || times == 3 || (times <= 20 && times % 5 == 0))
        Report("StorePopup", EventCategory::Marketing, Fmt("OpenStore{0}", times), "", remark);
}

void LeadToCoins(PopupClosed closeCallBack) {
    // Checked here as well as in OpenStore, because a refusal there would run the callback as
    // cancelled at once, and free coins could no longer be offered.
    if (MayOpenStore()) return OpenStore(false, std::move(closeCallBack));
    MsgBox::LocalizationToast("txtShortOfCoins");
    PopupManager& popups = PopupManager::Instance();
    // Both the ad and its popup must be available. Otherwise the callback runs below, so the
    // caller hears back either way.
    if (EnabledShowRewardAd() && popups.GetPopupById(PageId::FreeCoinByWatchAdPopup))
        return popups.Enqueue(PageId::FreeCoinByWatchAdPopup, std::move(closeCallBack));
    if (closeCallBack) closeCallBack(true, {});
}

bool IsHuaWeiChannel() {
    try {
        return PlatformTool::GetAppChannel() == "huawei";
    } catch (const std::exception& error) {
        // A channel that can't be read counts as a different one, so this check doesn't close the
        // store.
        EventLog::Instance().ReportException(LogTag, "获取应用渠道", error);
        return false;
    }
}

}  // namespace Game::CommHelper

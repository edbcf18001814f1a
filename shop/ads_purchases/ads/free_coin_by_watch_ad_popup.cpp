/*
 * Offers coins for watching a rewarded ad and counts the views of the day in steps of five. A tap
 * leads to WatchAd, which hands over a callback; if that brings a reward, AfterAd counts it and
 * queues the page that collects it. The count lives in the player's record, so the progress
 * survives closing this popup.
 */
#include "shop/ads_purchases/ads/free_coin_by_watch_ad_popup.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/log.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/services/activities.h"
#include "game/data/tables/config_helper.h"
#include "game/rewards/collect_reward_context.h"
#include "shop/ads_purchases/ads/mobile_ads_helper.h"

namespace Game {

COMPONENT(FreeCoinByWatchAdPopup)

std::string FreeCoinByWatchAdPopup::Id() const {
    return PageId::FreeCoinByWatchAdPopup;
}

void FreeCoinByWatchAdPopup::BeforeFirstOpen() {
    // Added once for the life of the popup. In BeforeOpen, each opening would add another listener
    // and one tap would ask for several ads.
    watchaAd->AddListener([this] { WatchAd(); });
}

void FreeCoinByWatchAdPopup::BeforeOpen() {
    ExtensionMethod::SetRewardNumber(*watchaAd->Text(), ConfigHelper::WatchAdRewardCoins);
    watchaAd->SetInteractable(true);
    // Seven views today show as 2 of 5, ten as 0 of 5.
    progressBar->SetValue(UserInfo::Instance().TodayData.FreeCoinByWatchAdTimes % N, N);
    remark->SetText(LocalizedText("txtFreeCoinRemark", N, ConfigHelper::NoAdsMinutes));
}

void FreeCoinByWatchAdPopup::WatchAd() {
    if (!CommHelper::EnabledShowRewardAd()) return MsgBox::LocalizationToast("txtAdLoading");
    const auto closed = [this](const std::optional<RewardInfo>& reward) {
        watchaAd->SetInteractable(true);
        if (reward) return AfterAd(*reward);
        // Without a reward the popup stays open for another try, unless the event set is silent;
        // then it says so and closes.
        if (!IsActive || !Ads::MobileAdsHelper::Instance().AdEventSet.IsSilent()) return;
        MsgBox::LocalizationToast("txtAdLoading");
        Close(true);
    };
    // Locked while the ad runs, so a second tap can't ask again; the callback unlocks it.
    if (CommHelper::WatchRewardAd(Id(), closed)) watchaAd->SetInteractable(false);
}

void FreeCoinByWatchAdPopup::AfterAd(const RewardInfo& earned) {
    Rewards rewards{{earned.RewardType, earned.RewardQuantity}};
    // Counts first and then takes the remainder: the fifth view turns 4 into 5 and gives step 0,
    // which brings the extras.
    const int step = ++UserInfo::Instance().TodayData.FreeCoinByWatchAdTimes % N;
    progressBar->SetValue(step, N);
    if (step == 0) {
        rewards[RewardType::WildCard] = 1;
        Log::Info(Id(), "额外奖励万能牌");
    }
    const auto reward = std::make_shared<CollectRewardContext>("Free Coin", rewards, "免费金币");
    // The break from ads starts once the reward is collected, not when the ad ends.
    if (step == 0)
        reward->AfterCollect = [] {
            IGameActivities::Current().StartActivity(GameActivityCategory::NoAds, ConfigHelper::NoAdsMinutes);
            MessageHub::Instance().Broadcast(MessageId::AddNoAdsTime);
        };
    PopupManager::Instance().Insert(PageId::CollectRewardPopup, reward);
    // The popup may be gone by the time the ad ends; the reward is queued either way.
    if (IsActive) Close(false);
}

}  // namespace Game

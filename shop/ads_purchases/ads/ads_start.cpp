// What the game gives the ads to start with, and what it hears from them.

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_events.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "shop/ads_purchases/ads/admob_network.h"
#include "shop/ads_purchases/ads/mobile_ads_helper.h"
#include "shop/ads_purchases/ads/sandbox/sandbox_ads.h"

namespace Pellam::Ads {

using Game::UserInfo;

namespace {

// The event takes its time from the context, so it tells when the ad event happened and not when
// it was written down.
EventEntity Told(const AdContext& context, EventCategory category, const std::string& sub,
                 const std::string& third, const std::string& remark) {
    EventEntity event = Game::CommHelper::CreateEventEntity("ServiceLoader", category, sub, third, remark);
    event.Time = context.CurrentTime;
    return event;
}

// Builds a listener that keeps its own copies of the arguments, as it runs long after this
// returns. The third field names who delivered the ad or, with byEntrance, who asked for it.
AdEvent::Listener Report(EventCategory category, const std::string& remark, bool byEntrance = false) {
    return [=](const AdContext& context) {
        const std::string third = byEntrance ? context.Entrance : EnumName(context.Source);
        EventLog::Instance().Info(Told(context, category, EnumName(context.AdType), third, remark));
    };
}

// A rewarded view also puts off the ads that come by themselves.
void AfterReward(const AdContext& context) {
    UserInfo& user = UserInfo::Instance();
    user.LastShowRewardAdTime = GameContext::Now();
    user.ResetShowIntertistialTime();
    // The times above are set even when there is no reward to report, so such a view puts off
    // interstitials as well.
    if (!context.Reward || context.Reward->RewardType.empty()) return;
    // Filed under the entrance that asked, with type and quantity joined by a colon: a quantity of
    // 1000 ends in ":1000".
    EventEntity event =
        Told(context, EventCategory::RewardByWatchAd, context.Entrance,
             Fmt("{0}:{1}", context.Reward->RewardType, context.Reward->RewardQuantity), "激励视频奖励");
    // This parameter carries the source, the one who delivered the ad, and not the platform of the
    // context.
    event.AddParameter("AdPlatform", EnumName(context.Source));
    event.AddParameter("AdType", EnumName(context.AdType));
    EventLog::Instance().Info(event);
}

// A payment without an amount above zero leaves no event. Otherwise the amount itself is the third
// field, while currency and precision go along as parameters.
void AfterPaid(const AdContext& context) {
    if (!context.Revenue || context.Revenue->Amount <= 0) return;
    EventEntity event = Told(context, EventCategory::AdRevenue, EnumName(context.AdType),
                             Fmt("{0}", context.Revenue->Amount), "广告收益");
    event.AddParameter("AdPlatform", EnumName(context.Source));
    event.AddParameter("Currency", context.Revenue->Currency);
    event.AddParameter("Source", context.Entrance);
    event.AddParameter("PrecisionType", EnumName(context.Revenue->PrecisionType));
    EventLog::Instance().Info(event);
}

}  // namespace

// Gathers unit ids from the config tables and the removal of ads from the player's record. Fields
// not named below keep their defaults: a banner at the bottom and a limit of 60 seconds.
void MobileAdsHelper::InitialAds() {
    using ExtensionHelper::Split;
    // Has to be set before Initial, which calls it at its end. A repeated Initial returns early,
    // so the listeners aren't added twice.
    OnInitialized = [this] { ListenToAds(); };
    const Game::ConfigHelper& config = Game::ConfigHelper::Instance();
    std::vector<std::unique_ptr<IAd>> networks;
    // Networks are asked in the order of this list, and the first with a ready ad gets to show it.
    networks.push_back(std::make_unique<AdmobNetwork>(std::make_unique<SandboxAds>()));
    Initial(std::move(networks),
            {.IsRemoveAds = UserInfo::Instance().RemoveAds,
             .IsShowBannerAd = config.EnableBannerAd,
             .BannerAdUnits = Split(config.AdmobBannerUnitIds, ','),
             .IntertistialAdUnits = Split(config.AdmobInterstitialUnitIds, ','),
             .RewardedAdUnits = Split(config.AdmobRewardedUnitIds, ','),
             .RewardedIntertistialAdUnits = Split(config.AdmobRewardedInterstitialUnitIds, ',')});
}

void MobileAdsHelper::ListenToAds() {
    Ads::AdEventSet& ads = AdEventSet;
    ads.OnAdsRemoved += [] { MessageHub::Instance().Broadcast(MessageId::AdjustForAd); };
    // LoadAds hides the banner it asks for, so it needs this call to come up once it has loaded.
    ads.OnBannerAdLoaded += [](const AdContext&) { Game::CommHelper::ShowBannerAd(); };
    ads.OnBannerAdClicked += Report(EventCategory::ClickAd, "点击横幅广告");
    ads.OnInterstitialAdOpened += Report(EventCategory::ShowAdBegin, "展示插页式广告");
    ads.OnInterstitialAdClosed += Report(EventCategory::ShowAdEnd, "关闭插页式广告");
    // The same reset that AfterReward makes, here at the close of an interstitial.
    ads.OnInterstitialAdClosed += [](const AdContext&) { UserInfo::Instance().ResetShowIntertistialTime(); };
    ads.OnInterstitialAdClicked += Report(EventCategory::ClickAd, "点击插页式广告");
    ads.OnRewardedAdOpened += Report(EventCategory::ShowAdBegin, "展示激励视频广告");
    // Opening is reported by source, closing by entrance, so the end of a rewarded view can be
    // traced to the place that offered it.
    ads.OnRewardedAdClosed += Report(EventCategory::ShowAdEnd, "关闭激励视频广告", true);
    ads.OnRewardedAdRewarded += AfterReward;
    ads.OnRewardedInterstitialAdOpened += Report(EventCategory::ShowAdBegin, "展示插页式激励视频广告");
    ads.OnRewardedInterstitialAdClosed += Report(EventCategory::ShowAdEnd, "关闭插页式激励视频广告", true);
    // Both rewarded kinds share one handler; the AdType parameter tells them apart in the event.
    ads.OnRewardedInterstitialAdRewarded += AfterReward;
    ads.OnPaid += AfterPaid;
}

}  // namespace Pellam::Ads

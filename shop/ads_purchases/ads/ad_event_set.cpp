/*
 * Turns the reports of ad networks into events that are raised through ThreadManager. Banners and
 * interstitials are just passed on. A rewarded ad also has a shared request: SetAdParameter
 * creates it, Opened and Rewarded update it, and Closed answers whoever asked. If the ad never
 * opens, WatchOver answers instead, and the next SetAdParameter answers a request that is still
 * waiting.
 */
#include "shop/ads_purchases/ads/ad_event_set.h"

#include "framework/core/flow/thread_manager.h"
#include "framework/core/reports/log.h"

namespace Pellam::Ads {

namespace {

constexpr auto LogTag = "AdEventSet";
constexpr float SecondsToOpen = 10;
constexpr double SecondsOfMistrust = 300;

AdContext Context(const IAd& ad, AdSource source, AdType type) {
    // Entrance, reward and revenue stay unset here; Rewarded, Closed and Paid fill in what they
    // know.
    return {.Platform = ad.AdPlatform(), .Source = source, .AdType = type};
}

}  // namespace

// ---- the answer

void AdEventSet::Request::Answer() {
    // The callback is taken out before it runs, so a second Answer does nothing, even one made
    // from within the callback. Without a reward it is called with an empty one.
    if (const auto callback = std::exchange(Parameter.AfterAdClose, nullptr)) callback(Reward);
}

void AdEventSet::SetAdParameter(Game::AdInputParameter parameter) {
    // The new request is in place before the old one is answered. Its callback may ask for another
    // ad at once, and that request must not be overwritten here.
    const auto forgotten = std::exchange(request, std::make_shared<Request>());
    request->Parameter = std::move(parameter);
    Routines::Start(WatchOver(request), nullptr, nullptr);
    forgotten->Answer();
}

// An ad that never opens must not keep anybody waiting.
Routine AdEventSet::WatchOver(std::shared_ptr<Request> request) {
    co_await RealSeconds(SecondsToOpen);
    // A request that has been answered has lost its callback, so there is nothing left to watch.
    // One made without a callback ends here too.
    if (request->HasOpened || !request->Parameter.AfterAdClose) co_return;
    Log::Warn(LogTag, "[{0}]广告没有回应", request->Parameter.Entrance);
    // If the ad was asked for at second 100, this runs at about 110 and IsSilent holds until about
    // 410. It is set before the answer, so the callback already finds it.
    silentUntil = Clock::Current().RealSeconds() + SecondsOfMistrust;
    request->Answer();
}

// ---- telling

void AdEventSet::Tell(const AdEvent& event, AdContext context, const std::string& what) {
    Log::Info(LogTag, "[{0}-{1}]{2}", context.Platform, context.Source, what);
    // The action may run after this method has returned, so the context is copied. The event is a
    // member captured by reference, and the set must outlive the action.
    ThreadManager::Action([&event, context] { event(context); });
}

void AdEventSet::Opened(const AdEvent& event, const AdContext& context, const std::string& what) {
    // This ends the watch: from here on the answer is left to Closed or to the next
    // SetAdParameter. An earlier reward is dropped, so that each showing has to earn its own.
    request->HasOpened = true;
    request->Reward.reset();
    Tell(event, context, what);
}

void AdEventSet::Rewarded(const AdEvent& event, AdContext context, const std::string& what) {
    const Game::AdInputParameter& asked = request->Parameter;
    // The reward is the one that was asked for, not one named by the network. It is just noted
    // here and reaches the asker with the answer.
    request->Reward = {asked.RewardType, asked.RewardQuantity};
    context.Entrance = asked.Entrance;
    context.Reward = request->Reward;
    Tell(event, context,
         Fmt("{0},来源:{1},奖励类型:{2},奖励数量:{3}", what, asked.Entrance, asked.RewardType,
             asked.RewardQuantity));
}

void AdEventSet::Closed(const AdEvent& event, AdContext context, const std::string& what) {
    context.Entrance = request->Parameter.Entrance;
    context.Reward = request->Reward;
    Tell(event, context, what);
    // Handed over after the event, and with its own pointer to the request: SetAdParameter may
    // replace the member before this runs. If it has already answered this request, nothing more
    // happens.
    ThreadManager::Action([request = request] { request->Answer(); });
}

void AdEventSet::BannerAdLoaded(const IAd& ad, AdSource source) {
    Tell(OnBannerAdLoaded, Context(ad, source, AdType::BannerAd), "横幅广告加载完成");
}

void AdEventSet::BannerAdClicked(const IAd& ad, AdSource source) {
    Tell(OnBannerAdClicked, Context(ad, source, AdType::BannerAd), "点击横幅广告");
}

void AdEventSet::InterstitialAdLoaded(const IAd& ad, AdSource source) {
    Tell(OnInterstitialAdLoaded, Context(ad, source, AdType::InterstitialAd), "插页式广告加载完成");
}

void AdEventSet::InterstitialAdOpened(const IAd& ad, AdSource source) {
    // Not through Opened, which would mark a waiting rewarded request as opened and end its watch.
    Tell(OnInterstitialAdOpened, Context(ad, source, AdType::InterstitialAd), "展示插页式广告");
}

void AdEventSet::InterstitialAdClosed(const IAd& ad, AdSource source) {
    Tell(OnInterstitialAdClosed, Context(ad, source, AdType::InterstitialAd), "关闭插页式广告");
}

void AdEventSet::RewardedAdLoaded(const IAd& ad, AdSource source) {
    // Loading leaves the request alone, for a loaded ad may still fail to open.
    Tell(OnRewardedAdLoaded, Context(ad, source, AdType::RewardedAd), "激励视频广告加载完成");
}

void AdEventSet::RewardedAdOpened(const IAd& ad, AdSource source) {
    Opened(OnRewardedAdOpened, Context(ad, source, AdType::RewardedAd), "打开激励视频广告");
}

void AdEventSet::RewardedAdRewarded(const IAd& ad, AdSource source) {
    Rewarded(OnRewardedAdRewarded, Context(ad, source, AdType::RewardedAd), "激励视频广告奖励");
}

void AdEventSet::RewardedAdClosed(const IAd& ad, AdSource source) {
    Closed(OnRewardedAdClosed, Context(ad, source, AdType::RewardedAd), "关闭激励视频广告");
}

void AdEventSet::RewardedInterstitialAdLoaded(const IAd& ad, AdSource source) {
    Tell(OnRewardedInterstitialAdLoaded, Context(ad, source, AdType::RewardedInterstitialAd),
         "插页式激励视频广告加载完成");
}

void AdEventSet::RewardedInterstitialAdOpened(const IAd& ad, AdSource source) {
    Opened(OnRewardedInterstitialAdOpened, Context(ad, source, AdType::RewardedInterstitialAd),
           "打开插页式激励视频广告");
}

void AdEventSet::RewardedInterstitialAdRewarded(const IAd& ad, AdSource source) {
    Rewarded(OnRewardedInterstitialAdRewarded, Context(ad, source, AdType::RewardedInterstitialAd),
             "插页式激励视频广告奖励");
}

void AdEventSet::RewardedInterstitialAdClosed(const IAd& ad, AdSource source) {
    Closed(OnRewardedInterstitialAdClosed, Context(ad, source, AdType::RewardedInterstitialAd),
           "关闭插页式激励视频广告");
}

void AdEventSet::Paid(const IAd& ad, AdSource source, AdType adType, const AdRevenue& revenue) {
    AdContext context = Context(ad, source, adType);
    context.Revenue = revenue;
    // Other kinds of ads have no request, and would be given the entrance of an unrelated rewarded
    // ad.
    if (adType == AdType::RewardedAd || adType == AdType::RewardedInterstitialAd)
        context.Entrance = request->Parameter.Entrance;
    Tell(OnPaid, context, Fmt("{0}产生收益:{1}{2}", adType, revenue.Currency, revenue.Amount));
}

void AdEventSet::AdsRemoved() {
    // No network or ad belongs to this event, so it goes past Tell but takes the same way through
    // ThreadManager.
    ThreadManager::Action([this] { OnAdsRemoved(); });
}

}  // namespace Pellam::Ads

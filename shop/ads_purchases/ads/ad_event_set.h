#pragma once

#include <memory>

#include "engine/basics/clock.h"
#include "engine/basics/event.h"
#include "engine/motion/routine.h"
#include "shop/ads_purchases/ads/i_ad.h"

namespace Pellam::Ads {

using AdEvent = Event<const AdContext&>;

// All that happens to ads goes through here: networks report it from any thread, listeners hear of it on the
// main one. Whoever asked for a rewarded ad gets one answer, whatever the network does.
class AdEventSet {
public:
    AdEvent OnBannerAdLoaded, OnBannerAdClicked;
    AdEvent OnInterstitialAdLoaded, OnInterstitialAdOpened, OnInterstitialAdClosed, OnInterstitialAdClicked;
    AdEvent OnRewardedAdLoaded, OnRewardedAdOpened, OnRewardedAdClosed, OnRewardedAdRewarded;
    AdEvent OnRewardedInterstitialAdLoaded, OnRewardedInterstitialAdOpened, OnRewardedInterstitialAdClosed,
        OnRewardedInterstitialAdRewarded;
    AdEvent OnPaid;
    Event<> OnAdsRemoved;

    // Before a rewarded ad is shown: for whom. One that still waits for an answer earns nothing.
    void SetAdParameter(Game::AdInputParameter parameter);
    // The last rewarded ad was loaded and yet never opened. For a while the next ones are not trusted either.
    bool IsSilent() const { return Clock::Current().RealSeconds() < silentUntil; }

    void BannerAdLoaded(const IAd& ad, AdSource source);
    void BannerAdClicked(const IAd& ad, AdSource source);
    void InterstitialAdLoaded(const IAd& ad, AdSource source);
    void InterstitialAdOpened(const IAd& ad, AdSource source);
    void InterstitialAdClosed(const IAd& ad, AdSource source);
    void RewardedAdLoaded(const IAd& ad, AdSource source);
    void RewardedAdOpened(const IAd& ad, AdSource source);
    void RewardedAdRewarded(const IAd& ad, AdSource source);
    void RewardedAdClosed(const IAd& ad, AdSource source);
    void RewardedInterstitialAdLoaded(const IAd& ad, AdSource source);
    void RewardedInterstitialAdOpened(const IAd& ad, AdSource source);
    void RewardedInterstitialAdRewarded(const IAd& ad, AdSource source);
    void RewardedInterstitialAdClosed(const IAd& ad, AdSource source);
    void Paid(const IAd& ad, AdSource source, AdType adType, const AdRevenue& revenue);
    void AdsRemoved();

private:
    // What the running rewarded ad was asked for with, and what it has earned.
    struct Request {
        Game::AdInputParameter Parameter;
        bool HasOpened = false;
        std::optional<Game::RewardInfo> Reward;
        void Answer();
    };

    void Tell(const AdEvent& event, AdContext context, const std::string& what);
    void Opened(const AdEvent& event, const AdContext& context, const std::string& what);
    void Rewarded(const AdEvent& event, AdContext context, const std::string& what);
    void Closed(const AdEvent& event, AdContext context, const std::string& what);
    Routine WatchOver(std::shared_ptr<Request> request);

    std::shared_ptr<Request> request = std::make_shared<Request>();
    double silentUntil = 0;  // in real time
};

}  // namespace Pellam::Ads

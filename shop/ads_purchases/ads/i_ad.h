/*
 * Sets what MobileAdsHelper can ask of any network. Each kind of ad has the same three steps: ask
 * whether one is ready, load, show. Results don't come back from the calls but through the event
 * set.
 */
#pragma once

#include "shop/ads_purchases/ads/ad_records.h"

namespace Pellam::Ads {

class AdEventSet;

// A network that delivers ads. It reports all that happens to the event set it was given.
class IAd {
public:
    virtual ~IAd() = default;
    virtual Ads::AdPlatform AdPlatform() const = 0;
    // AdmobNetwork keeps pointers to both the config and the event set, so they must outlive its
    // use. The callback marks the moment when loading may begin.
    virtual void Initial(AdsConfig& adsConfig, AdEventSet& adEventSet, std::function<void()> onCompleted) = 0;

    virtual bool EnableShowBannerAd() = 0;
    virtual void LoadBannerAd() = 0;
    virtual void SetBannerPosition(BannerPosition position) = 0;
    virtual void ShowBannerAd() = 0;
    virtual void HideBannerAd() = 0;
    virtual bool BannerAdIsVisable() const = 0;

    virtual bool EnableShowInterstitialAd() = 0;
    virtual void LoadInterstitialAd() = 0;
    virtual void ShowInterstitialAd() = 0;

    virtual bool EnableShowRewardedAd() = 0;
    virtual void LoadRewardedAd() = 0;
    virtual void ShowRewardedAd() = 0;

    virtual bool EnableShowRewardedInterstitialAd() = 0;
    virtual void LoadRewardedInterstitialAd() = 0;
    virtual void ShowRewardedInterstitialAd() = 0;

    virtual void RemoveAds() = 0;
    // Does nothing unless a network overrides it.
    virtual void Pause(bool /*isPause*/) {}
};

}  // namespace Pellam::Ads

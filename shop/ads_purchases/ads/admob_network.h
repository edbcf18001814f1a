/*
 * Answers the IAd questions for one kit, passing those about ads that fill the screen to a queue
 * for each kind and those about banners to a single view with its flags.
 */
#pragma once

#include "shop/ads_purchases/ads/ad_queue.h"

namespace Pellam::Ads {

// Loads, keeps and shows the ads of one kit.
class AdmobNetwork final : public IAd {
public:
    // Takes over the kit, which must not be null: the constructor already dereferences it for the
    // queues.
    explicit AdmobNetwork(std::unique_ptr<AdKit> kit);

    Ads::AdPlatform AdPlatform() const override { return Ads::AdPlatform::Google; }
    void Initial(AdsConfig& adsConfig, AdEventSet& adEventSet, std::function<void()> onCompleted) override;

    // True from the moment a banner has loaded until one fails or ads are removed. Hiding the
    // banner doesn't change it.
    bool EnableShowBannerAd() override { return _BannerAdLoadSuccess; }
    // The next unit id of the list. When all have failed, it waits until it is asked again.
    void LoadBannerAd() override;
    void SetBannerPosition(BannerPosition position) override;
    void ShowBannerAd() override;
    void HideBannerAd() override;
    bool BannerAdIsVisable() const override { return _BannerAdIsVisable; }

    bool EnableShowInterstitialAd() override { return _InterstitialAds.IsReady(); }
    void LoadInterstitialAd() override { _InterstitialAds.Load(); }
    void ShowInterstitialAd() override { _InterstitialAds.Show(); }

    bool EnableShowRewardedAd() override { return _RewardedAds.IsReady(); }
    void LoadRewardedAd() override { _RewardedAds.Load(); }
    void ShowRewardedAd() override { _RewardedAds.Show(); }

    bool EnableShowRewardedInterstitialAd() override { return _RewardedInterstitialAds.IsReady(); }
    void LoadRewardedInterstitialAd() override { _RewardedInterstitialAds.Load(); }
    void ShowRewardedInterstitialAd() override { _RewardedInterstitialAds.Show(); }

    void RemoveAds() override;

private:
    void BannerFailed(const std::string& message);

    // Must stay declared before the queues. They are built with a reference to the kit, and
    // members are initialised in this order and destroyed in reverse.
    std::unique_ptr<AdKit> kit;
    // Both are borrowed from the caller of Initial and null until then.
    AdsConfig* _AdsConfig = nullptr;
    AdEventSet* _AdEventSet = nullptr;
    AdQueue _InterstitialAds, _RewardedAds, _RewardedInterstitialAds;

    std::shared_ptr<BannerView> _BannerView;
    // The place in the list of the id to try next, not of the one in use.
    size_t _BannerAdIndex = 0;
    bool _BannerAdLoadSuccess = false, _BannerIsLoading = false, _BannerAdIsVisable = false;
};

}  // namespace Pellam::Ads

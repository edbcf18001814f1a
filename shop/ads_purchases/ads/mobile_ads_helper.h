#pragma once

#include "framework/core/single_instance.h"
#include "shop/ads_purchases/ads/ad_event_set.h"

namespace Pellam::Ads {

// The game's ads: several networks behind one door. To ask whether an ad is ready also makes those load that
// have none.
class MobileAdsHelper final : public Game::IMobileAdsHelper, public SingleInstanceBase<MobileAdsHelper> {
public:
    Ads::AdEventSet AdEventSet;
    std::function<void()> OnInitialized;

    // Reads the tunables and the player's record, and starts.
    void InitialAds() override;
    void Initial(std::vector<std::unique_ptr<IAd>> adNetworks, AdsConfig adsConfig);
    bool IsInitialize() const { return isInitialize; }

    bool EnableShowBannerAd();
    void SetBannerPosition(BannerPosition position);
    void ShowBannerAd() override;
    void HideBannerAd() override;
    float GetBannerHeightInPixels() override;

    bool EnableShowInterstitialAd() override;
    void ShowInterstitialAd() override;

    bool HasRewardedAds() override { return !Config.RewardedAdUnits.empty(); }
    bool EnableShowRewardedAd() override;
    // Nothing happens, and nobody is answered, unless one is ready.
    void ShowRewardedAd(const Game::AdInputParameter& parameter) override;
    bool EnableShowRewardedInterstitialAd();
    void ShowRewardedInterstitial(const Game::AdInputParameter& parameter);

    void RemoveAds() override;
    void Pasuse(bool isPause) override;

private:
    using Question = bool (IAd::*)();
    using Order = void (IAd::*)();

    void ListenToAds();
    void LoadAds(IAd& network);
    bool CheckInitial() const;
    // The first network that answers yes; when none does, those that said no load.
    IAd* FindReady(Question ready, Order load, const char* complaint);

    std::vector<std::unique_ptr<IAd>> _AdNetworks;
    AdsConfig Config;
    bool isInitialize = false;
};

}  // namespace Pellam::Ads

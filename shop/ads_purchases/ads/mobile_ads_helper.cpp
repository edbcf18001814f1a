/*
 * Chooses among the networks and applies the rules that hold for all of them, such as the removal
 * of ads. Initial stores networks and config, starts each network and loads its first ads once it
 * reports that it is ready. Later requests go through CheckInitial and then mostly FindReady,
 * which picks a network or orders new loads. Networks refer to this object's config and event set,
 * so a change made here is seen by them too.
 */
#include "shop/ads_purchases/ads/mobile_ads_helper.h"

#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"

namespace Pellam::Ads {

namespace {
constexpr auto LogTag = "MobileAdsHelper";
}

// ---- starting

void MobileAdsHelper::Initial(std::vector<std::unique_ptr<IAd>> adNetworks, AdsConfig adsConfig) {
    // Just the first call counts; the networks and config of a later one are dropped.
    if (std::exchange(isInitialize, true)) return;
    Log::Info(LogTag, "正在初始化广告 ...");
    _AdNetworks = std::move(adNetworks);
    // Moved into the member before any network starts, since they are given a reference to it and
    // may keep that.
    Config = std::move(adsConfig);
    for (const auto& network : _AdNetworks)
        network->Initial(Config, AdEventSet, [this, &network = *network] { LoadAds(network); });
    // Runs after every network was told to start, which doesn't mean that any ad has loaded.
    if (OnInitialized) OnInitialized();
}

void MobileAdsHelper::LoadAds(IAd& network) {
    if (!Config.IsRemoveAds) {
        if (Config.IsShowBannerAd) {
            network.LoadBannerAd();
            // Loading made the view; it is hidden at once and waits for ShowBannerAd.
            network.HideBannerAd();
        }
        network.LoadInterstitialAd();
    }
    // Rewarded ads are loaded even for players without ads, because they are watched by choice.
    network.LoadRewardedAd();
    network.LoadRewardedInterstitialAd();
}

bool MobileAdsHelper::CheckInitial() const {
    if (isInitialize && !_AdNetworks.empty()) return true;
    Log::Info(LogTag, "广告模块未初始化");
    return false;
}

// With two networks of which the second is ready, the second is returned and nothing is loaded. If
// neither is, both are told to load and the result is null, so the caller has to ask again later.
IAd* MobileAdsHelper::FindReady(Question ready, Order load, const char* complaint) {
    for (const auto& network : _AdNetworks)
        if ((*network.*ready)()) return network.get();
    Log::Info(LogTag, complaint);
    for (const auto& network : _AdNetworks) (*network.*load)();
    return nullptr;
}

// ---- banners

bool MobileAdsHelper::EnableShowBannerAd() {
    if (!CheckInitial() || Config.IsRemoveAds || !Config.IsShowBannerAd) return false;
    return FindReady(&IAd::EnableShowBannerAd, &IAd::LoadBannerAd, "没有可展示的横幅广告");
}

void MobileAdsHelper::SetBannerPosition(BannerPosition position) {
    if (!CheckInitial() || Config.IsRemoveAds || !Config.IsShowBannerAd) return;
    for (const auto& network : _AdNetworks) network->SetBannerPosition(position);
}

void MobileAdsHelper::ShowBannerAd() {
    // This question already orders a load when no banner is there, so a later call can succeed.
    if (!EnableShowBannerAd()) return;
    const auto isVisible = [](const auto& network) { return network->BannerAdIsVisable(); };
    // One visible banner on any network is enough; a second would add another strip.
    if (std::ranges::any_of(_AdNetworks, isVisible)) return;
    for (const auto& network : _AdNetworks)
        if (network->EnableShowBannerAd()) return network->ShowBannerAd();
}

void MobileAdsHelper::HideBannerAd() {
    if (!CheckInitial()) return;
    for (const auto& network : _AdNetworks) network->HideBannerAd();
}

// The networks tell only once it is there, which is too late to lay out a page.
float MobileAdsHelper::GetBannerHeightInPixels() {
    if (Config.IsRemoveAds || !Config.IsShowBannerAd || Config.BannerAdUnits.empty()) return 0;
    // The larger value needs both a higher screen and more than 720 dp; exactly 720 still gives
    // 100.
    return GameContext::IsHigherScreen() && GameContext::ScreentHeightByDP() > 720 ? 180 : 100;
}

// ---- ads that fill the screen

bool MobileAdsHelper::EnableShowInterstitialAd() {
    return CheckInitial() && !Config.IsRemoveAds &&
           FindReady(&IAd::EnableShowInterstitialAd, &IAd::LoadInterstitialAd, "没有可展示的插页式广告");
}

void MobileAdsHelper::ShowInterstitialAd() {
    if (!CheckInitial() || Config.IsRemoveAds) return;
    if (IAd* network =
            FindReady(&IAd::EnableShowInterstitialAd, &IAd::LoadInterstitialAd, "没有可展示的插页式广告"))
        network->ShowInterstitialAd();
}

bool MobileAdsHelper::EnableShowRewardedAd() {
    // While the event set is silent the answer is no, and no network is asked or told to load.
    return CheckInitial() && !AdEventSet.IsSilent() &&
           FindReady(&IAd::EnableShowRewardedAd, &IAd::LoadRewardedAd, "没有可展示的激励视频广告");
}

void MobileAdsHelper::ShowRewardedAd(const Game::AdInputParameter& parameter) {
    if (!CheckInitial()) return;
    IAd* network = FindReady(&IAd::EnableShowRewardedAd, &IAd::LoadRewardedAd, "没有可展示的激励视频广告");
    if (!network) return;
    // Set before the ad shows, so that its first events already find who asked. It is set after a
    // network was found, so a request that comes to nothing leaves the earlier parameter in place.
    AdEventSet.SetAdParameter(parameter);
    network->ShowRewardedAd();
}

bool MobileAdsHelper::EnableShowRewardedInterstitialAd() {
    return CheckInitial() && FindReady(&IAd::EnableShowRewardedInterstitialAd,
                                       &IAd::LoadRewardedInterstitialAd, "没有可展示的插页式激励视频广告");
}

void MobileAdsHelper::ShowRewardedInterstitial(const Game::AdInputParameter& parameter) {
    if (!CheckInitial()) return;
    IAd* network = FindReady(&IAd::EnableShowRewardedInterstitialAd, &IAd::LoadRewardedInterstitialAd,
                             "没有可展示的插页式激励视频广告");
    if (!network) return;
    AdEventSet.SetAdParameter(parameter);
    network->ShowRewardedInterstitialAd();
}

// ---- the rest

void MobileAdsHelper::RemoveAds() {
    if (!CheckInitial()) return;
    Log::Info(LogTag, "去广告");
    // The flag comes first and the announcement last: whoever asks for the banner height on
    // hearing it gets 0.
    Config.IsRemoveAds = true;
    for (const auto& network : _AdNetworks) network->RemoveAds();
    AdEventSet.AdsRemoved();
}

void MobileAdsHelper::Pasuse(bool isPause) {
    // Needs no check, as the list is empty before the start.
    for (const auto& network : _AdNetworks) network->Pause(isPause);
}

}  // namespace Pellam::Ads

/*
 * Serves one kit's ads: three queues handle the kinds that fill the screen, while the single
 * banner is handled here. Initial hands the queues their unit ids and starts the kit; it must run
 * before anything is loaded, because the config and event set pointers are null until then. Banner
 * ids are tried one after another: LoadBannerAd takes the next, and BannerFailed calls it again
 * while ids remain. The outcome is kept in three flags, which the questions in the header read.
 */
#include "shop/ads_purchases/ads/admob_network.h"

#include "framework/core/reports/log.h"

namespace Pellam::Ads {

namespace {

constexpr auto LogTag = "AdmobNetwork";

// Interstitials earn nothing, so their reward event is null and AdQueue::Tell skips it.
constexpr AdKind Interstitials{AdType::InterstitialAd,
                               "插页式广告",
                               &AdEventSet::InterstitialAdLoaded,
                               &AdEventSet::InterstitialAdOpened,
                               nullptr,
                               &AdEventSet::InterstitialAdClosed};
constexpr AdKind Rewardeds{AdType::RewardedAd,
                           "激励视频广告",
                           &AdEventSet::RewardedAdLoaded,
                           &AdEventSet::RewardedAdOpened,
                           &AdEventSet::RewardedAdRewarded,
                           &AdEventSet::RewardedAdClosed};
constexpr AdKind RewardedInterstitials{AdType::RewardedInterstitialAd,
                                       "插页式激励视频广告",
                                       &AdEventSet::RewardedInterstitialAdLoaded,
                                       &AdEventSet::RewardedInterstitialAdOpened,
                                       &AdEventSet::RewardedInterstitialAdRewarded,
                                       &AdEventSet::RewardedInterstitialAdClosed};

}  // namespace

AdmobNetwork::AdmobNetwork(std::unique_ptr<AdKit> adKit)
    : kit(std::move(adKit)),
      _InterstitialAds(Interstitials, *this, *kit),
      _RewardedAds(Rewardeds, *this, *kit),
      _RewardedInterstitialAds(RewardedInterstitials, *this, *kit) {}

// The queues copy their unit ids and the time limit, while banners read the config through the
// pointer at each load. The config and the event set must therefore stay in place after this
// returns.
void AdmobNetwork::Initial(AdsConfig& adsConfig, AdEventSet& adEventSet, std::function<void()> onCompleted) {
    Log::Info(LogTag, "正在初始化AdmobNetwork ...");
    _AdsConfig = &adsConfig;
    _AdEventSet = &adEventSet;
    _InterstitialAds.Start(adEventSet, adsConfig.IntertistialAdUnits, adsConfig.TimeOut);
    _RewardedAds.Start(adEventSet, adsConfig.RewardedAdUnits, adsConfig.TimeOut);
    _RewardedInterstitialAds.Start(adEventSet, adsConfig.RewardedIntertistialAdUnits, adsConfig.TimeOut);
    // The callback is called without a check, so it must hold a function.
    kit->Start([onCompleted] {
        Log::Info(LogTag, "广告初始化完成");
        onCompleted();
    });
}

// ---- banners

void AdmobNetwork::LoadBannerAd() {
    const std::vector<std::string>& units = _AdsConfig->BannerAdUnits;
    if (units.empty()) return Log::Error(LogTag, "没有可用的横幅广告单元");
    if (_BannerIsLoading) return Log::Debug(LogTag, "横幅广告已在加载中...");
    if (_BannerAdIndex >= units.size()) {
        Log::Error(LogTag, "已配置的{0}个横幅广告单元全部加载失败", units.size());
        _BannerAdIndex = 0;
        return;
    }
    // The index moves on before the answer comes. With two ids, the first load uses 0 and leaves
    // 1; a failure then loads the id at 1 and leaves 2; a second failure finds none left and winds
    // back to 0.
    const std::string id = units[_BannerAdIndex++];
    Log::Info(LogTag, "正在加载横幅广告(广告单元:" + id + ")...");
    // Set before the view loads, so that an answer given from within Load clears it and isn't
    // overwritten afterwards.
    _BannerIsLoading = true;
    _BannerView = kit->MakeBanner(id);
    // The view knows two edges. Every position other than Top, TopLeft and TopRight included, is
    // passed as the bottom.
    _BannerView->SetPosition(_AdsConfig->BannerPosition == BannerPosition::Top);
    // The class name is asked for at each event and not captured now. The plain pointer keeps the
    // view from owning itself through its callbacks.
    const auto source = [view = _BannerView.get()] { return ParseAdSource(view->MediationClassName()); };
    _BannerView->Callbacks = {
        .Loaded =
            [this, source] {
                _BannerIsLoading = false;
                _BannerAdLoadSuccess = true;
                _AdEventSet->BannerAdLoaded(*this, source());
            },
        .FailedToLoad = [this](const std::string& message) { BannerFailed(message); },
        .Opening = [this, source] { _AdEventSet->BannerAdClicked(*this, source()); },
        .EarnedReward = nullptr,
        .Closed = nullptr,
        .Paid = [this, source](
                    AdRevenue revenue) { _AdEventSet->Paid(*this, source(), AdType::BannerAd, revenue); }};
    _BannerView->Load();
}

void AdmobNetwork::BannerFailed(const std::string& message) {
    Log::Info(LogTag, "横幅广告加载失败," + message);
    _BannerAdLoadSuccess = _BannerIsLoading = _BannerAdIsVisable = false;
    if (_BannerAdIndex < _AdsConfig->BannerAdUnits.size()) return LoadBannerAd();
    // Stops here instead of going round the list forever; the next LoadBannerAd starts with the
    // first id.
    _BannerAdIndex = 0;
}

void AdmobNetwork::ShowBannerAd() {
    if (!_BannerView) return;
    _BannerView->SetPosition(_AdsConfig->BannerPosition == BannerPosition::Top);
    _BannerView->Show();
    _BannerAdIsVisable = true;
}

void AdmobNetwork::HideBannerAd() {
    if (!_BannerView) return;
    _BannerAdIsVisable = false;
    _BannerView->Hide();
}

void AdmobNetwork::SetBannerPosition(BannerPosition position) {
    // The new position is stored even without a view, and the next LoadBannerAd applies it. An
    // unchanged position doesn't touch the view.
    if (std::exchange(_AdsConfig->BannerPosition, position) == position || !_BannerView) return;
    _BannerView->SetPosition(position == BannerPosition::Top);
}

void AdmobNetwork::RemoveAds() {
    // The queues stay as they are, since rewarded ads go on. Interstitials are held back by
    // MobileAdsHelper, which checks its config before it shows one.
    _BannerView.reset();
    _BannerAdLoadSuccess = _BannerIsLoading = _BannerAdIsVisable = false;
}

}  // namespace Pellam::Ads

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/core/platform/game_context.h"
#include "game/common.h"
#include "game/data/services/ads.h"

namespace Pellam::Ads {

// The names stand in analytics events.
NAMED_ENUM(AdPlatform, Google, IronSource)
// Who delivered the ad.
NAMED_ENUM(AdSource, Admob, Facebook, Other, IronSource, Applovin, AdColony)
NAMED_ENUM(AdType, RewardedAd, RewardedInterstitialAd, InterstitialAd, BannerAd)
NAMED_ENUM(PrecisionType, Unknown, Estimated, PublisherProvided, Precise)
NAMED_ENUM(BannerPosition, Customer, Top, TopLeft, TopRight, Bottom, BottomLeft, BottomRight)

struct AdRevenue {
    double Amount = 0;
    std::string Currency;
    Ads::PrecisionType PrecisionType{};
};

// What an event of the ads tells.
struct AdContext {
    AdPlatform Platform{};
    AdSource Source{};
    Ads::AdType AdType{};
    std::string Entrance{};                    // who asked, where the player earns something
    std::optional<Game::RewardInfo> Reward{};  // nothing when it was closed too early
    std::optional<AdRevenue> Revenue{};
    DateTime CurrentTime = GameContext::UtcNow();
};

struct AdsConfig {
    bool IsRemoveAds = false;  // no banners and interstitials; rewarded ads stay
    bool IsShowBannerAd = false;
    Ads::BannerPosition BannerPosition = Ads::BannerPosition::Bottom;
    // Ids in the order in which they are tried. A kind without any is off.
    std::vector<std::string> BannerAdUnits{}, IntertistialAdUnits{}, RewardedAdUnits{},
        RewardedIntertistialAdUnits{};
    int TimeOut = 60;  // seconds until an ad that doesn't load is asked for anew
};

}  // namespace Pellam::Ads

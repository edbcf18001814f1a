#pragma once

#include "shop/ads_purchases/ads/ad_kit.h"

namespace Pellam::Ads {

NAMED_ENUM(AdFault, None, NoFill, Silent, Twice)

// Ads that advertise nothing, and say so. Whoever ships the game decides how they behave.
struct SandboxRules {
    float LoadSeconds = 1;
    int ShowSeconds = 5;  // until the reward is earned
    // NoFill: none loads. Silent: it never opens. Twice: it tells its end twice.
    AdFault Fault = AdFault::None;

    static SandboxRules Shipped();  // the settings test_ads_load_seconds, test_ads_seconds, test_ads_fault
};

class SandboxAds final : public AdKit {
public:
    explicit SandboxAds(SandboxRules rules = SandboxRules::Shipped()) : rules(rules) {}
    void Start(std::function<void()> completed) override { completed(); }
    std::shared_ptr<FullScreenAd> MakeFullScreen(AdType type, const std::string& adUnitId) override;
    std::shared_ptr<BannerView> MakeBanner(const std::string& adUnitId) override;

private:
    SandboxRules rules;
};

}  // namespace Pellam::Ads

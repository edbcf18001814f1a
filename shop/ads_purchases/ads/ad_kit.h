#pragma once

#include <functional>
#include <memory>
#include <string>

#include "shop/ads_purchases/ads/ad_records.h"

namespace Pellam::Ads {

// What an advertiser's kit offers. Everything is told on the main thread.

struct AdCallbacks {
    std::function<void()> Loaded;
    std::function<void(const std::string& message)> FailedToLoad;
    std::function<void()> Opening, EarnedReward, Closed;
    std::function<void(AdRevenue)> Paid;
};

// An ad that fills the screen, once.
class FullScreenAd {
public:
    virtual ~FullScreenAd() = default;
    virtual void Load() = 0;
    virtual bool IsLoaded() const = 0;
    virtual void Show() = 0;
    // The class that delivered it; empty when the kit did so itself.
    virtual std::string MediationClassName() const { return ""; }
    AdCallbacks Callbacks;
};

// A strip at an edge of the screen.
class BannerView {
public:
    virtual ~BannerView() = default;
    virtual void Load() = 0;
    virtual void SetPosition(bool top) = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual std::string MediationClassName() const { return ""; }
    AdCallbacks Callbacks;  // opening: it was tapped
};

class AdKit {
public:
    virtual ~AdKit() = default;
    virtual void Start(std::function<void()> completed) = 0;
    virtual std::shared_ptr<FullScreenAd> MakeFullScreen(AdType type, const std::string& adUnitId) = 0;
    virtual std::shared_ptr<BannerView> MakeBanner(const std::string& adUnitId) = 0;
};

}  // namespace Pellam::Ads

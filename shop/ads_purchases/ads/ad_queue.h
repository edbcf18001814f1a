#pragma once

#include "shop/ads_purchases/ads/ad_event_set.h"
#include "shop/ads_purchases/ads/ad_kit.h"

namespace Pellam::Ads {

// How one kind of ad that fills the screen is called, and whom it tells.
struct AdKind {
    using Tell = void (AdEventSet::*)(const IAd&, AdSource);
    AdType Type;
    const char* Name;
    Tell Loaded, Opened, Rewarded, Closed;
};

// The ads of one kind that load or wait to be shown, at most one for each unit id.
class AdQueue {
public:
    AdQueue(const AdKind& kind, const IAd& network, AdKit& kit) : kind(kind), network(network), kit(kit) {}

    void Start(AdEventSet& events, const std::vector<std::string>& unitIds, int timeOut);
    // Asks for what is missing, and anew for what doesn't load.
    void Load();
    bool IsReady() const;
    void Show();

private:
    struct Entry {
        std::string AdUnitId;
        std::shared_ptr<FullScreenAd> Ad;
        DateTime CreateTime = GameContext::Now();
    };

    void Create(const std::string& adUnitId);
    void Failed(const std::string& adUnitId, const FullScreenAd* ad, const std::string& message);
    void Tell(AdKind::Tell event, const FullScreenAd& ad);

    const AdKind& kind;
    const IAd& network;
    AdKit& kit;
    AdEventSet* events = nullptr;
    std::vector<std::string> unitIds;
    int timeOut = 60;
    std::vector<Entry> entries;
    std::shared_ptr<FullScreenAd> shown;
};

AdSource ParseAdSource(const std::string& mediationClassName);

}  // namespace Pellam::Ads

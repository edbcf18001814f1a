#pragma once

#include <functional>
#include <optional>
#include <string>

#include "game/data/services/registered.h"

namespace Game {

struct RewardInfo {
    std::string RewardType;
    int RewardQuantity = 0;
};

struct AdInputParameter {
    std::string Entrance;  // who asks
    std::string RewardType;
    int RewardQuantity = 0;
    std::function<void(const std::optional<RewardInfo>&)> AfterAdClose;  // nothing when nothing was earned
};

struct IMobileAdsHelper : Registered<IMobileAdsHelper> {
    virtual void InitialAds() {}  // once the player's record and the tunables have been read
    virtual void RemoveAds() {}   // for good; those that earn something stay
    virtual bool HasRewardedAds() { return false; }  // false when they are turned off
    virtual bool EnableShowRewardedAd() { return false; }
    virtual void ShowRewardedAd(const AdInputParameter&) {}
    virtual bool EnableShowInterstitialAd() { return false; }
    virtual void ShowInterstitialAd() {}
    virtual void ShowBannerAd() {}
    virtual void HideBannerAd() {}
    // What a banner covers at the edge of the screen; 0 when there will be none.
    virtual float GetBannerHeightInPixels() { return 0; }
    virtual void Pasuse(bool /*isPause*/) {}
};

}  // namespace Game

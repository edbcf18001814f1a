#pragma once

#include "framework/ui/pages/page_data.h"
#include "game/common.h"
#include "game/data/services/ads.h"

// Ads and the store.
namespace Game::CommHelper {

using AfterAd = std::function<void(const std::optional<RewardInfo>&)>;

// Whether a rewarded ad may be offered now. Ask this before you show its button.
bool EnabledShowRewardAd();
// False, with a word to the player, when none is ready. Giving the reward is the caller's part.
bool WatchRewardAd(const std::string& entrance, const std::string& rewardType, int rewardQuantity,
                   AfterAd dealWhenClose);
bool WatchRewardAd(const std::string& entrance, AfterAd dealWhenClose);
void ShowBannerAd();
// What pages leave free for it at their lower edge.
float BannerHeight();
void RemoveAds();

// When the store cannot open, the callback runs at once, as cancelled.
void OpenStore(bool isClick, PopupClosed closeCallBack = nullptr);
// Whoever is short of coins is led to the store, or, where there is none, to free coins.
void LeadToCoins(PopupClosed closeCallBack = nullptr);
bool IsHuaWeiChannel();

}  // namespace Game::CommHelper

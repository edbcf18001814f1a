#pragma once

#include "framework/core/reports/event_entity.h"

// The kits that need nothing from the player's record. Recorders stand for them, which are told whether there
// is a key, but not which.
namespace Game::ExterSDKHelper {

// All three. When one fails, those after it stay off.
void Initial();
void InitialFlurry(const std::string& key);  // how the game is used
// Where players come from, and what they buy.
void InitialAppsFlyer(const std::string& key);
void AndroidPerformanceTuner();

void ForwardPurchase(const Pellam::EventEntity& entity);

}  // namespace Game::ExterSDKHelper

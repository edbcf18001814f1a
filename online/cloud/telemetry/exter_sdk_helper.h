#pragma once

#include "framework/core/reports/event_entity.h"

// The kits that need nothing from the player's record: analytics, attribution of installs, tuning of
// performance. Recorders stand for them.
namespace Game::ExterSDKHelper {

void Initial();
// Tells the attribution of every purchase.
void ForwardPurchase(const Pellam::EventEntity& entity);

}  // namespace Game::ExterSDKHelper

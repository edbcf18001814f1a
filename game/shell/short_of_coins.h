#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

// Whoever can't pay in a popup is led from it to the store or to free coins, and back to the popup.
void OfferCoins(Popup& popup);

}  // namespace Game

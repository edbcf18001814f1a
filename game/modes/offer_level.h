#pragma once

#include "game/modes/game_parameters.h"

namespace Game {

// The page that starts a level comes up, once no other popup stands before it. What waits on the level strip
// comes first.
void OfferLevel(GameParameters level);

}  // namespace Game

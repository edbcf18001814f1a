#pragma once

#include "engine/motion/routine.h"
#include "game/common.h"

namespace Game {

// Who has seen enough of what can only be watched touches the screen, and time runs faster. Whoever starts
// this stops it, and sets the time right again.
Routine HurryOnTouch();

}  // namespace Game

#pragma once

#include "tools/sounds/audio.h"

namespace Sounds {

// Puts the sound into a room with soft walls. `amount` is how much of the room is heard, `ring` how long.
void AddRoom(Stereo& sound, double amount, double ring);

}  // namespace Sounds

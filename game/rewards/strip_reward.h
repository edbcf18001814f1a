#pragma once

namespace Game::StripReward {

// What waits on the level strip after a level. It is owed from the win on, and saved with it, until the
// player has it: a game that ends between the two doesn't lose it.
void Owe(int levelNumber);
// Opens its popup. False when nothing is owed.
bool Offer();

}  // namespace Game::StripReward

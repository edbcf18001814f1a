#pragma once

#include "tools/levels/shape.h"

namespace Tools {

// A layout of common cards lying at `places`: what covers what follows from overlap and order; covered cards
// lie face down.
Game::LevelData MakeLayout(int number, const std::vector<Place>& places);

// One waste card and a stock of the others; the last `wilds` cards of the stock are wild cards.
void SetHand(Game::LevelData& layout, int count, int wilds = 0);

// What is wrong with a layout's look: cards off the board, or so hidden that nobody finds them. Empty if
// nothing is.
std::vector<std::string> FaultsOfLook(const std::vector<Place>& places);

}  // namespace Tools

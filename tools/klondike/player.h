#pragma once

#include "game/klondike/rules/klondike_table.h"

namespace Tools {

// An ordinary player: sees the cards that lie open, overlooks a move now and then, and gives up when the
// stock has come round without one. Takes nothing back and uses no tool. True when he wins.
bool PlayAsPeopleDo(Game::KlondikeTable& table, double overlooks, Engine::Random& dice);

// How many of `games` he wins.
float WinRate(const std::vector<int>& numbers, double overlooks, int games);

}  // namespace Tools

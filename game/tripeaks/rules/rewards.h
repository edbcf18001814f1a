#pragma once

#include <array>
#include <vector>

#include "engine/basics/random.h"
#include "game/common.h"

// What a level pays, and how it is spread over the cards.
namespace Game::Rules {

// The coins for `cards` cards; together they are all of them. Some cards may go without.
std::vector<int> SpreadCoins(int coins, int cards, Random& dice);
// The same for gems.
std::vector<int> SpreadTargets(int gems, int cards, Random& dice);

// Which of `pictures` pictures of a growing pile stands for so many gems; -1: none.
int GemPicture(int gems, int pictures);

// What the star meter has to count for each of its stars.
std::array<int, 3> StarSteps(int deskCards);
// How full the meter is then; every star has a third of it.
float StarMeter(int progress, const std::array<int, 3>& steps);
// How many of them are reached.
int Stars(int progress, const std::array<int, 3>& steps);
inline constexpr int StarsPerCardLeft = 5;  // how far a card left in the stock brings the meter

// Coins for the card `fromTop` of the stock that is left at the end.
int RemainCardCoins(int fromTop, std::pair<int, int> startAndStep, bool isNumberCard);

}  // namespace Game::Rules

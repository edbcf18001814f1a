#pragma once

#include <cstdint>
#include <ostream>
#include <vector>

#include "tools/economy/races.h"

namespace Tools {

// How somebody plays.
struct Habits {
    bool isUnlucky = false;      // overlooks cards, knows no tool, and loses again and again
    bool playsKlondike = false;  // all free games, every day
    int levelsADay = 15;         // won or lost
};

struct LevelAccount {
    int level = 0, attempts = 0;
    int earned = 0, spent = 0;           // coins
    int coins = 0, gems = 0, stars = 0;  // after it
};

struct Life {
    std::vector<LevelAccount> levels;
    int days = 0;
    int gamesOnTheHouse = 0;  // for want of coins
    int lowestCoins = 0;      // in entries to the level being played, at the worst moment
    std::vector<Race> races;
};

// Somebody plays all levels, with the game's own deals, prices and payouts: no store, no ads, no quests, no
// income from buildings. Coins are spent on tools by whoever has plenty. The same seed is the same life.
Life Live(const Habits& habits, uint64_t seed);

// What all repairs and the whole story ask for.
int GemsAsked();
int StarsAsked();

void Print(const Life& life, std::ostream& out);

}  // namespace Tools

#pragma once

#include <cstdint>
#include <map>
#include <ostream>
#include <string>
#include <vector>

#include "tools/economy/races.h"

namespace Tools {

// How somebody plays.
struct Habits {
    bool isUnlucky = false;  // overlooks cards, knows no tool, and loses again and again
    int levelsADay = 15;     // won or lost
    int harvestsADay = 2;    // in the town, which grows with the story
    int klondikeADay = 0;    // as long as they are free
    int adsADay = 0;         // for coins
    bool takesQuests = false, playsPuzzles = false;
    int days = 0;  // at least; who has won all levels plays the last one again
};

// A few levels after work.
constexpr Habits HasLittleTime{.levelsADay = 3, .klondikeADay = 1, .takesQuests = true, .days = 45};

// Comes back several times a day and takes whatever the game gives away.
constexpr Habits ComesDaily{.levelsADay = 6,
                            .harvestsADay = 4,
                            .klondikeADay = 8,
                            .adsADay = 1,
                            .takesQuests = true,
                            .playsPuzzles = true,
                            .days = 45};

// Spends the evening with the game, and looks in at noon.
constexpr Habits IsEager{.levelsADay = 15,
                         .harvestsADay = 8,
                         .klondikeADay = 8,
                         .adsADay = 3,
                         .takesQuests = true,
                         .playsPuzzles = true,
                         .days = 45};

// Whole evenings, long after the last level was won, and nothing besides.
constexpr Habits CannotStop{.levelsADay = 30, .days = 20};

struct LevelAccount {
    int level = 0, day = 0, attempts = 0;
    int earned = 0, spent = 0;           // coins
    int coins = 0, gems = 0, stars = 0;  // after it
};

struct Life {
    std::vector<LevelAccount> levels;
    int days = 0;
    std::vector<int> evenings;         // coins at the end of each day
    std::map<std::string, int> purse;  // what brought coins, and what took them
    std::vector<int> skins;            // the days on which one was bought
    int gamesOnTheHouse = 0;           // for want of coins
    int lowestCoins = 0;               // in entries to the level being played, at the worst moment
    int gemsBeforePass = 0;            // when the monthly pass began
    int gemsOfPass = 0;                // from its free track, by the last new level
    std::vector<int> repairs;          // the days on which one was paid
    int gems = 0;                      // in the end, when all repairs are paid that can be
    std::vector<Race> races;
};

// Somebody plays all levels, with the game's own deals, prices and payouts, and with the free track of the
// monthly pass, without store and ads. Coins are spent on tools by whoever has plenty. The same seed is the
// same life.
Life Live(const Habits& habits, uint64_t seed);

// What a won level brings in the middle, which is the measure for what the store sells.
double CoinsALevel(const Life& life);

// Backs and faces of cards that can be bought.
int SkinsForSale();

int RepairsForSale();

// What all repairs and the whole story ask for.
int GemsAsked();
int StarsAsked();

void Print(const Life& life, std::ostream& out);

}  // namespace Tools

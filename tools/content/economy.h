#pragma once

#include <ostream>
#include <vector>

namespace Tools {

struct LevelAccount {
    int level = 0;
    double attempts = 0;  // until it is won
    double earned = 0, spent = 0;
    double coins = 0, gems = 0, stars = 0;  // after it
};

struct Account {
    std::vector<LevelAccount> levels;
    double lowestCoins = 0;                // in entries to the level being played, at the worst moment
    double gemsAsked = 0, starsAsked = 0;  // by all repairs, by the whole story
};

// A player goes through all levels on paper, with average luck: no store, no ads, no daily gifts, no income
// from buildings. `skill` is the share of wins compared with a careful player.
Account PlayOnPaper(double skill);

void Print(const Account& account, std::ostream& out);

}  // namespace Tools

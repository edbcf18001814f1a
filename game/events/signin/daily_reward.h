#pragma once

#include <vector>

#include "game/data/records/reward_type.h"

namespace Game::DailyReward {

constexpr int NDays = 7;

// Of day 1 to 7.
Rewards GetRewards(int day);

// How the seven days stand for a player who has collected on these days. Missed days cost nothing.
struct Row {
    int Collected = 0;  // from the first on
    int Today = 0;      // index of today's
};
Row RowOn(int today, const std::vector<int>& history);

}  // namespace Game::DailyReward

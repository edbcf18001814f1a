#pragma once

#include "game/rewards/collect_reward_context.h"

// The hunt for clovers: 25 stages, after which it begins anew.
namespace Game::Clover {

constexpr int NStages = 25;

// Clovers that a stage asks for, and what it pays.
int GetTotal(int stage);
Rewards GetRewards(int stage);

// Where somebody stands who has found so many.
struct Place {
    int Stage = 1, Progress = 0;
};
Place CalulateStage(int totalProgress);

// Counts them for the running hunt and pays every stage that this completes. What it paid is left to show.
std::vector<CollectReward> Add(int clovers);

}  // namespace Game::Clover

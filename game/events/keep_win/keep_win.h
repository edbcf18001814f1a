#pragma once

#include "game/modes/game_parameters.h"
#include "game/rewards/collect_reward_context.h"

// The winning run: with every level won the player takes the gift of the stop where he stands and walks on.
// Whoever loses begins anew.
namespace Game::KeepWin {

constexpr int NStops = 6;

// Those beyond the last are the last.
int StopAt(int progress);
Rewards GetGift(int progress);
const Sprite* GiftPicture(int progress);

// Counts the level for the running event. What it has brought is the player's, and left to show.
CollectReward Count(const LevelCompletedData& level);

}  // namespace Game::KeepWin

#pragma once

#include <vector>

#include "game/data/records/lottery_entity.h"

namespace Game::Lottery {

// The slot on which the wheel stops, by weight. The first when none has any.
size_t Draw(const std::vector<LotteryEntity>& slots);
// What a watched ad makes of a prize.
void Raise(LotteryEntity& slot);

}  // namespace Game::Lottery

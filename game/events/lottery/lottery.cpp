/*
 * Draws a slot by weight and raises a prize in place.
 */
#include "game/events/lottery/lottery.h"

#include "engine/basics/random.h"
#include "game/common.h"
#include "game/data/records/reward_type.h"

namespace Game::Lottery {

size_t Draw(const std::vector<LotteryEntity>& slots) {
    int64_t total = 0;
    for (const LotteryEntity& slot : slots) total += std::max(0, slot.Probability);
    if (total == 0) return 0;
    // With weights 1, 0 and 3, a draw of 1 stops at index 0 and 2 to 4 at index 2. Starting from 1
    // keeps a slot without weight from being hit.
    int64_t left = Dice().Between(1, ClampToInt(total));
    for (size_t i = 0; i < slots.size(); ++i) {
        left -= std::max(0, slots[i].Probability);
        if (left <= 0) return i;
    }
    return 0;
}

void Raise(LotteryEntity& slot) {
    constexpr int moreCoins = 3000;
    const int64_t before = slot.RewardQuantity;
    slot.RewardQuantity = ClampToInt(slot.RewardType == RewardType::Coin ? before + moreCoins : before * 2);
}

}  // namespace Game::Lottery

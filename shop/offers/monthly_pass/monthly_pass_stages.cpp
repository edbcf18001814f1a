/*
 * Keeps the fixed tables of the pass: what each stage gives on either track, what the gold pass
 * gives at the end, and how many points a stage takes. The lookups are static, count stages from 1
 * and depend on no player state. Rewards are handed out as pointers or references into static
 * data, which callers must not free.
 */
#include <algorithm>
#include <array>

#include "shop/offers/monthly_pass/monthly_pass_manager.h"

namespace Game {

using namespace RewardType;

namespace {

// The table below fills these by position. Both have the same type, so swapping them would swap
// the tracks without a compile error.
struct Stage {
    Rewards free, gold;
};

// Built on the first call and kept until the program ends, so pointers into it stay valid. Index 0
// is stage 1.
const std::array<Stage, 30>& Stages() {
    // clang-format off
    static const std::array<Stage, 30> stages{{
        {{{RedBlackWild, 1}}, {{InfinityTicket, 15}}},
        {{{RemoveThreeCards, 1}}, {{WildCard, 1}}},
        {{{FiveCards, 1}}, {{RemoveThreeCards, 1}}},
        {{{WildCard, 1}}, {{RedBlackWild, 1}}},
        {{{Gem, 1000}}, {{Coin, 8000}}},
        {{{InfinityTicket, 20}}, {{InfinityRemoveThreeCards, 30}}},
        {{{BackTool, 2}}, {{FiveCards, 2}}},
        {{{InfinityRemoveThreeCards, 15}}, {{InfinityTicket, 30}}},
        {{{Ticket, 5}}, {{Gem, 3000}}},
        {{{WildCard, 1}, {FiveCards, 1}, {BackTool, 1}}, {{WildCard, 2}, {FiveCards, 2}, {BackTool, 2}}},
        {{{InfinityDeskWild, 15}}, {{InfinityRemoveThreeCards, 30}}},
        {{{InfinityRemoveThreeCards, 15}}, {{InfinityDeskWild, 30}}},
        {{{InfinityTicket, 15}}, {{InfinityTicket, 30}}},
        {{{BackTool, 3}}, {{BackTool, 5}}},
        {{{WildCard, 1}, {FiveCards, 1}, {InfinityDeskWild, 10}}, {{WildCard, 3}, {FiveCards, 3}, {BackTool, 3}, {InfinityRemoveThreeCards, 30}}},
        {{{BackTool, 5}}, {{InfinityTicket, 60}}},
        {{{InfinityTicket, 30}}, {{InfinityDeskWild, 30}}},
        {{{InfinityDeskWild, 15}}, {{InfinityTicket, 30}}},
        {{{InfinityRemoveThreeCards, 15}}, {{InfinityRemoveThreeCards, 30}}},
        {{{WildCard, 1}, {FiveCards, 1}, {BackTool, 3}}, {{WildCard, 2}, {FiveCards, 2}, {BackTool, 5}, {InfinityTicket, 30}}},
        {{{InfinityTicket, 30}}, {{InfinityRemoveCards, 30}}},
        {{{BackTool, 5}}, {{InfinityTicket, 30}}},
        {{{InfinityRemoveThreeCards, 15}}, {{InfinityDeskWild, 30}}},
        {{{InfinityDeskWild, 15}}, {{Gem, 10000}}},
        {{{BackTool, 5}}, {{InfinityRemoveThreeCards, 30}}},
        {{{Gem, 8000}}, {{Coin, 12000}}},
        {{{InfinityRemoveCards, 30}}, {{InfinityRemoveCards, 60}}},
        {{{InfinityDeskWild, 15}}, {{InfinityDeskWild, 30}}},
        {{{InfinityRemoveThreeCards, 15}}, {{InfinityTicket, 30}}},
        {{{WildCard, 3}, {FiveCards, 3}, {BackTool, 3}, {InfinityDeskWild, 15}}, {{InfinityRemoveThreeCards, 30}, {InfinityDeskWild, 30}, {Coin, 9000}, {Gem, 8000}}},
    }};
    // clang-format on
    return stages;
}

}  // namespace

const Rewards* MonthlyPassManager::GetRewards(MonthlyPassCategory category, int stage) {
    // Stage 0 and below count as the first stage. Stage 30 gives index 29, the last one, and stage
    // 31 gives index 30 and so a null pointer, which callers have to expect.
    const size_t index = std::max(stage, 1) - 1;
    if (index >= Stages().size()) return nullptr;
    return category == MonthlyPassCategory::Gold ? &Stages()[index].gold : &Stages()[index].free;
}

// Stands outside the table, so GetRewards does not return it for any stage.
const Rewards& MonthlyPassManager::GoldPassFinalReward() {
    static const Rewards reward{{Coin, 35000}, {WildCard, 8},     {FiveCards, 8},
                                {BackTool, 8}, {RedBlackWild, 5}, {RemoveThreeCards, 5}};
    return reward;
}

// 1, 1, 2, 3 … 29 points, and from the beginning again.
int MonthlyPassManager::GetStageTotalProgress(int stage) {
    // An int, because with the unsigned size the remainder would be unsigned too and std::max
    // would not compile. Stage 1 gives 0, raised to 1; stage 30 gives 29; stage 31 gives 0 and so
    // 1 again. The thirty stages together take 1 + (1 + … + 29) = 436 points.
    const int stages = Stages().size();
    return std::max(1, (std::max(stage, 1) - 1) % stages);
}

}  // namespace Game

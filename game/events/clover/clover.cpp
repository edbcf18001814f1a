/*
 * Holds the stages of the clover hunt and turns a running total of clovers into a stage and the
 * progress within it. Only the total is stored, in the activity's record; CalulateStage derives
 * the place from it each time. Add compares the place before and after, and pays for the stages in
 * between.
 */
#include "game/events/clover/clover.h"

#include <array>
#include <numeric>

#include "framework/core/storage/save_manager.h"
#include "game/data/services/activities.h"

namespace Game::Clover {

namespace {

// One entry per stage, in the same order as the rewards below; a full round takes 3445 clovers.
constexpr std::array<int, NStages> Stages{5,   10, 20,  90,  40, 60,  90, 50,  100, 150, 60,  180, 90,
                                          150, 90, 220, 120, 60, 280, 90, 120, 450, 120, 200, 600};

size_t IndexOf(int stage) {
    // Stage 26 reads the entry of stage 1 again, and so does anything below 1.
    return stage < 1 ? 0 : static_cast<size_t>(stage - 1) % NStages;
}

}  // namespace

int GetTotal(int stage) {
    return Stages[IndexOf(stage)];
}

Rewards GetRewards(int stage) {
    using namespace RewardType;
    static const std::array<Rewards, NStages> rewards{
        {{{RemoveThreeCards, 1}},
         {{Gem, 1000}},
         {{InfinityDeskWild, 20}},
         {{Coin, 5000}},
         {{InfinityTicket, 30}},
         {{FiveCards, 1}, {BackTool, 1}},
         {{Gem, 3500}},
         {{InfinityRemoveCards, 20}},
         {{WildCard, 1}, {FiveCards, 1}},
         {{Gem, 7000}},
         {{InfinityRemoveThreeCards, 30}},
         {{Coin, 10000}},
         {{InfinityDeskWild, 40}},
         {{WildCard, 1}, {FiveCards, 1}, {BackTool, 1}, {Ticket, 2}},
         {{InfinityTicket, 60}},
         {{Gem, 12000}},
         {{WildCard, 1}, {FiveCards, 1}, {BackTool, 1}},
         {{BackTool, 5}},
         {{Gem, 15000}},
         {{InfinityTicket, 60}},
         {{FiveCards, 5}},
         {{Gem, 30000}},
         {{InfinityRemoveThreeCards, 60}},
         {{WildCard, 2}, {FiveCards, 2}, {BackTool, 2}, {Ticket, 5}},
         {{Gem, 99000}}}};
    return rewards[IndexOf(stage)];
}

Place CalulateStage(int totalProgress) {
    static const int round = std::accumulate(Stages.begin(), Stages.end(), 0);
    // Whole rounds are taken off first, 25 stages each, so the loop below ends within one round. A
    // total of 3460 leaves 15 in stage 26; 5 and 10 are then used up, which gives stage 28 with 0.
    Place place{1 + std::max(0, totalProgress) / round * NStages, std::max(0, totalProgress) % round};
    while (place.Progress >= GetTotal(place.Stage)) place.Progress -= GetTotal(place.Stage++);
    return place;
}

std::vector<CollectReward> Add(int clovers) {
    IGameActivities& activities = IGameActivities::Current();
    if (clovers < 1 || !activities.HasStart(GameActivityCategory::CollectTargetActivity)) return {};
    int& progress = activities.GetActivity(GameActivityCategory::CollectTargetActivity)->Progress;
    // Must be read before the total grows, or no stage would seem completed.
    int stage = CalulateStage(progress).Stage;
    // Added in 64 bits, so that the sum can't overflow before it is cut to the range of int.
    progress = ClampToInt(int64_t(progress) + clovers);
    std::vector<CollectReward> paid;
    // From 3 clovers, 14 more make 17: stages 1 and 2 are paid, and stage 3 stands at 2.
    for (; stage < CalulateStage(progress).Stage; ++stage) {
        paid.push_back(std::make_shared<CollectRewardContext>("Collect Clover", GetRewards(stage),
                                                              Fmt("第{0}阶段奖励", stage)));
        paid.back()->GiveReward();
    }
    SaveManager::Instance().SaveInBackground();
    return paid;
}

}  // namespace Game::Clover

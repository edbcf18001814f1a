/*
 * Settles what a finished level does to the winning run. Count reads the running activity's
 * Progress, pays the gift that stands there and moves it on, or sets it to 0 after a loss. Lookups
 * clamp progress to 0 to 5 first, so a stored value beyond the path still finds a gift.
 */
#include "game/events/keep_win/keep_win.h"

#include <algorithm>
#include <array>

#include "game/data/services/activities.h"

namespace Game::KeepWin {

int StopAt(int progress) {
    return std::clamp(progress, 0, NStops - 1);
}

Rewards GetGift(int progress) {
    using namespace RewardType;
    static const std::array<Rewards, NStops> gifts{{{{Coin, 500}},
                                                    {{BackTool, 1}},
                                                    {{Ticket, 1}},
                                                    {{WildCard, 1}},
                                                    {{Gem, 500}},
                                                    {{InfinityTicket, 15}}}};
    return gifts[static_cast<size_t>(StopAt(progress))];
}

const Sprite* GiftPicture(int progress) {
    return RewardPicture(GetGift(progress).begin()->first);
}

CollectReward Count(const LevelCompletedData& level) {
    constexpr auto event = GameActivityCategory::KeepWinActivity;
    IGameActivities& activities = IGameActivities::Current();
    if (level.Category != GameCategory::TriPeaks || level.PlayMode != PlayMode::Normal ||
        !activities.HasStart(event))
        return nullptr;
    int& progress = activities.GetActivity(event)->Progress;
    if (!level.IsSucess) {
        progress = 0;
        return nullptr;
    }
    // The gift and its title come from the progress before the step below. A win at 0 pays 500
    // coins as stage 1 and leaves 1; a win at 5 pays the last gift and stays at 5.
    auto gift = std::make_shared<CollectRewardContext>("Keep Win", GetGift(progress),
                                                       Fmt("连胜第{0}阶段奖励", StopAt(progress) + 1));
    gift->GiveReward();
    progress = StopAt(progress + 1);
    return gift;
}

}  // namespace Game::KeepWin

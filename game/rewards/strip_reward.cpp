/*
 * Remembers one level whose extra reward is still owed and offers it as a popup. Offer looks the
 * level up among the stops and acts on the first one that is a chapter reward or a reward level. A
 * chapter reward is struck off as soon as it is handled, a lottery only when the callback in its
 * request runs.
 */
#include "game/rewards/strip_reward.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/page_inputs.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"
#include "game/rewards/collect_reward_context.h"

namespace Game::StripReward {

namespace {

constexpr auto OwedAfter = "OwedStripReward";  // the level

// The boxes get finer on the way.
bool OpenBox(int chapter) {
    const auto& boxes = GameData::Instance().LevelChapterRewards;
    const auto box = boxes.find(chapter);
    if (box == boxes.end()) return false;
    const auto reward =
        std::make_shared<CollectRewardContext>("Level Chapter Reward", box->second, "关卡章节奖励");
    // Whole-number division gives two chapters the same style: 1 and 2 get 0, 3 and 4 get 1.
    reward->BoxStyle = (chapter - 1) / 2;
    PopupManager::Instance().Insert(PageId::RewardBoxCollectAnimPopup, reward);
    return true;
}

}  // namespace

void Owe(int levelNumber) {
    UserInfo& user = UserInfo::Instance();
    // The counter can only be added to here, so the difference sets it: with 12 stored, 15 adds 3
    // and 0 adds -12.
    user.AddTimes(OwedAfter, levelNumber - user.GetTimes(OwedAfter));
}

bool Offer() {
    const int level = UserInfo::Instance().GetTimes(OwedAfter);
    const auto& stops = GameData::Instance().LevelAdditional;
    const auto waiting = stops.find(level);
    if (level == 0 || waiting == stops.end()) return false;
    for (const AdditionalEntity& stop : waiting->second) {
        if (stop.Type == AdditionalType::ChapterReward) {
            Owe(0);  // the popup keeps it from now on
            return OpenBox(stop.RelationId);
        }
        if (stop.Type != AdditionalType::RewardLevel) continue;
        PopupManager::Instance().Enqueue(PageId::LotteryPopup,
                                         LotteryRequest{stop.RelationId, [] { Owe(0); }});
        return true;
    }
    return false;
}

}  // namespace Game::StripReward

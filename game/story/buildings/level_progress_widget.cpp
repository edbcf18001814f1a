/*
 * Keeps the bar of building experience and the rewards that come with its levels. Level and
 * progress are worked out anew from the total experience whenever they are needed. Adding and
 * showing are apart: AddExp books experience and rewards at once and notes the levels in gained,
 * and ShowGain later plays them one by one, waiting for each popup to close.
 */
#include "game/story/buildings/level_progress_widget.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"
#include "game/rewards/owed_rewards.h"
#include "game/story/buildings/asset_progress_reward_popup.h"

namespace Game {

COMPONENT(LevelProgressWidget)

namespace {

constexpr float FillSeconds = 0.5f;

struct Progress {
    int Level, Exp, Needed;
    // A level without an entry in AssetUpgrade is the end: the bar is full, it has no text, and a
    // tap does nothing.
    bool IsLast() const { return !GameData::Instance().AssetUpgrade.contains(Level); }
    float Share() const {
        if (IsLast()) return 1;
        return Needed > 0 ? static_cast<float>(Exp) / static_cast<float>(Needed) : 0;
    }
    std::string Text() const { return IsLast() ? "" : Fmt("{0}/{1}", Exp, Needed); }
};

Progress Now() {
    const auto [level, exp] = GameData::Instance().CalculateLevelByTotalExp(UserInfo::Instance().Exp);
    return {level, exp, GameData::Instance().GetExpByLevel(level)};
}

CollectReward RewardOf(int level) {
    const auto& steps = GameData::Instance().AssetUpgrade;
    const auto step = steps.find(level);
    return std::make_shared<CollectRewardContext>("Asset Progress Reward",
                                                  step == steps.end() ? Rewards{} : step->second.Rewards,
                                                  Fmt("Stage[{0}]", level));
}

}  // namespace

void LevelProgressWidget::Init() {
    YQButton::Init();
    AddListener([] {
        if (Now().IsLast()) return;
        const int level = Now().Level;
        PopupManager::Instance().Open(PageId::AssetProgressRewardPopup,
                                      AssetProgressData{level, false, RewardOf(level)});
    });
}

void LevelProgressWidget::Show(int level, int exp) {
    const Progress progress{level, exp, GameData::Instance().GetExpByLevel(level)};
    progressBar->SetValue(progress.Share(), false);
    progressBar->SetText(progress.Text());
    levelText->SetText(_LevelPrefix + std::to_string(level));
}

void LevelProgressWidget::Renew() {
    const Progress now = Now();
    Show(now.Level, now.Exp);
}

void LevelProgressWidget::AddExp(int exp) {
    const int before = Now().Level;
    UserInfo::Instance().AddExp(exp);
    // One entry for each level that was finished. Going from 2 to 4 notes 2 and 3, and staying
    // within a level notes none.
    for (int level = before; level < Now().Level; ++level) {
        gained.push_back({level, RewardOf(level)});
        // The same context goes to OwedRewards and later to the popup, so both speak of one reward
        // and not of two.
        OwedRewards::Instance().Owe(gained.back().Reward);
    }
}

Routine LevelProgressWidget::ShowGain() {
    const Progress now = Now();
    // Emptied before the first wait, so that levels gained meanwhile are kept for the next call.
    const auto levels = std::exchange(gained, {});
    // The time is shared by the full bars and the last partial one: two levels make three fills of
    // about 0.17 seconds.
    const float seconds = FillSeconds / static_cast<float>(levels.size() + 1);
    for (const Gained& step : levels) {
        co_await progressBar->PlayAnim(seconds, 1, 0, progressBar->GetProgressValue());
        // Starts the next level with an empty bar, so the following fill runs from 0 and not from
        // the full end.
        Show(step.Level + 1, 0);
        const AssetProgressData data{step.Level, true, step.Reward};
        PopupManager::Instance().Open(PageId::AssetProgressRewardPopup, data);
        // One popup at a time; the next level waits until this reward has been collected.
        co_await Until(
            [] { return !PopupManager::Instance().CheckPopupIsActive(PageId::AssetProgressRewardPopup); });
    }
    co_await progressBar->PlayAnim(seconds, now.Share(), 0, progressBar->GetProgressValue());
    // Reads the experience again, as now was taken before the popups and may be out of date.
    Renew();
}

}  // namespace Game

/*
 * Decides whether an event may begin, from the player's level, the network and the record of the
 * last run. Both public functions pass their own numbers to EnableStart, which checks the rest
 * only after everything else.
 */
#include "game/events/activities/event_rules.h"

#include "framework/core/platform/platform_tool.h"
#include "game/data/player/user_info.h"
#include "game/data/services/activities.h"
#include "game/data/tables/config_helper.h"

namespace Game {

namespace {

// How long an event rests: days, and levels that the player wins meanwhile.
struct Rest {
    double days;
    int levels = 0;
};

bool EnableStart(GameActivityCategory event, int startLevel, double longBreak, Rest afterFirst, Rest later) {
    const UserInfo& user = UserInfo::Instance();
    if (user.Level() < startLevel || !PlatformTool::CheckNetworkAvailable()) return false;
    // Comes before the record is read, because HasStart stops an overdue run and thereby sets the
    // EndLevel used below.
    if (IGameActivities::Current().HasStart(event)) return false;
    const ActivityParameter* last = IGameActivities::Current().GetActivity(event);
    if (!last) return true;
    const double days = GameContext::Since(last->EndTime).TotalDays();
    // Even a long break doesn't shorten this first day.
    if (days < 1) return false;
    if (GameContext::Since(user.LastQuitTime).TotalDays() >= longBreak) return true;
    const Rest& rest = last->Stage < 2 ? afterFirst : later;
    // If the first row of wins ended at level 40, the next needs 2 days and level 50.
    return days >= rest.days && user.Level() - last->EndLevel >= rest.levels;
}

}  // namespace

bool EnableStartCollectCloverActivity() {
    return EnableStart(GameActivityCategory::CollectTargetActivity,
                       ConfigHelper::Instance().UnlockCollectClover, 5, {2}, {5});
}

bool EnableStartKeepWinActivity() {
    return EnableStart(GameActivityCategory::KeepWinActivity, ConfigHelper::UnlockKeepWin, 3, {2, 10},
                       {4, 30});
}

}  // namespace Game

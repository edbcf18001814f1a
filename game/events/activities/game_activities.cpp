/*
 * Keeps one record per timed activity and decides when it begins, grows longer and ends.
 * StartActivity writes the times and CheckStatus then either ends the run or sets a timer that
 * calls Stop; HasStart does the same check on demand, so an overdue run is never reported as on.
 * Records stay in the map after their end, since the count of runs, the end time and the end level
 * are needed later. Initial loads them from the save before checking each one.
 */
#include "game/events/activities/game_activities.h"

#include "framework/core/extension_helper.h"
#include "framework/core/flow/task_manager.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_events.h"
#include "game/data/player/user_info.h"

namespace Game {

namespace {

constexpr auto LogTag = "GameActivities";

std::string ToString(const ActivityParameter& activity) {
    return Fmt("[{0}] HasStart:{1},Stage:{2},BeginTime:{3},EndTime:{4},Progress:{5},EndLevel:{6}",
               activity.Category, activity.HasStart, activity.Stage, activity.BeginTime, activity.EndTime,
               activity.Progress, activity.EndLevel);
}

void Report(const std::string& what, const ActivityParameter& activity, const std::string& remark,
            bool withProgress = false) {
    EventEntity event = CommHelper::CreateEventEntity(LogTag, EventCategory::Feedback, what,
                                                      EnumName(activity.Category), remark);
    if (withProgress) event.AddParameter("Progress", activity.Progress);
    EventLog::Instance().Info(event);
}

// Never beyond the last day that can be written down.
DateTime Later(DateTime time, int minutes) {
    const DateTime last = DateTime::Max().AddDays(-1);
    // Compares the room left instead of adding first, so the sum can't pass the limit: with 10
    // minutes left and 30 asked for, the result is the last day itself.
    return (last - time).TotalMinutes() < minutes ? last : time.AddMinutes(minutes);
}

}  // namespace

void GameActivities::Initial() {
    // Later calls do nothing, so the save is not read over live records.
    if (std::exchange(_HasInitialed, true)) return;
    Use(*this);
    LoadSave();
    SaveManager::Instance().Register(*this);
    // Runs that expired while the game was closed end here, and the others get their timers back.
    // Stop reads the player's level, so that must be loaded by now.
    for (auto& [category, activity] : activities) CheckStatus(activity);
    Log::Info(LogTag, "初始化游戏活动完成,数量:{0}", activities.size());
}

bool GameActivities::HasStart(GameActivityCategory category) {
    ActivityParameter* activity = GetActivity(category);
    if (!activity || !activity->HasStart) return false;
    // Asking can change the record: an overdue run is stopped, with its log entry and report,
    // before the answer is given.
    if (activity->EndTime <= GameContext::Now()) Stop(*activity);
    return activity->HasStart;
}

ActivityParameter* GameActivities::GetActivity(GameActivityCategory category) {
    const auto found = activities.find(category);
    return found == activities.end() ? nullptr : &found->second;
}

void GameActivities::StartActivity(GameActivityCategory category, int minutes) {
    // Asked before the record is touched, so that an overdue run is closed first and the new one
    // counts as a fresh start, not as added time.
    const bool extends = HasStart(category);
    ActivityParameter& activity = activities[category];
    if (extends) {
        // Added time counts from the old end, not from now. Stage, Progress and BeginTime stay as
        // they are.
        activity.EndTime = Later(activity.EndTime, minutes);
        Log::Info(LogTag, "[{0}]加时,增加{1}分钟,{2}", category, minutes, ToString(activity));
        Report("ActivityAddTime", activity, Fmt("第{0}次活动加时{1}分钟", activity.Stage, minutes));
    } else {
        activity.Category = category;
        activity.HasStart = true;
        // A category without a record gets one from the lookup above. Stage counts the runs, and
        // the event rules use it to tell a first run from later ones.
        ++activity.Stage;
        activity.Progress = 0;
        activity.BeginTime = GameContext::Now();
        activity.EndTime = Later(activity.BeginTime, minutes);
        Log::Info(LogTag, "[{0}]开始,{1}", category, ToString(activity));
        Report("ActivityStart", activity, Fmt("第{0}次活动", activity.Stage));
    }
    CheckStatus(activity);
}

// Ends it when its time is up, else waits for its end. Whoever has flown west, or has turned his clock back
// for winter, keeps what he has: it begins anew. A clock that was far ahead earns nothing.
void GameActivities::CheckStatus(ActivityParameter& activity) {
    if (!activity.HasStart) return;
    const DateTime now = GameContext::Now();
    if (GameContext::IsTooFarAhead(activity.BeginTime)) return Stop(activity);
    if (activity.BeginTime > now) {
        // The length is kept: a run from 15:00 to 16:00, seen at 14:00, becomes 14:00 to 15:00.
        // EndTime must be worked out before BeginTime is overwritten.
        activity.EndTime = now + (activity.EndTime - activity.BeginTime);
        activity.BeginTime = now;
    }
    if (activity.EndTime <= now) return Stop(activity);
    // The task holds a reference into the map, so a record must not be moved or erased while its
    // timer waits. The name comes from the category, the same for every run of it.
    TaskManager::Instance()->Add(TaskEntity::MultiTimes(EnumName(activity.Category) + "Timer",
                                                        activity.EndTime, nullptr,
                                                        [this, &activity] { Stop(activity); }));
}

void GameActivities::Stop(ActivityParameter& activity) {
    // The timer, HasStart and the clover page can all get here; only the first call for a run sets
    // EndLevel and reports.
    if (!std::exchange(activity.HasStart, false)) return;
    activity.EndLevel = UserInfo::Instance().Level();
    Log::Info(LogTag, "[{0}]结束,{1}", activity.Category, ToString(activity));
    Report("ActivityOver", activity, Fmt("第{0}次活动", activity.Stage), true);
}

// ---- saving

void GameActivities::LoadSave() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    if (!saved) return;
    for (const auto& [key, record] : *saved) {
        // Each record is read on its own, so a broken one is reported and the rest still load.
        try {
            const auto category = static_cast<GameActivityCategory>(ExtensionHelper::ToIntWithException(key));
            auto activity = JSon::Deserialize<ActivityParameter>(record.ToString());
            // The key decides the category, whatever the record itself says.
            activity.Category = category;
            activities[category] = activity;
        } catch (const std::exception& error) {
            EventLog::Instance().ReportException(LogTag, "加载游戏活动存档数据", error);
        }
    }
}

std::optional<ValueMap> GameActivities::GetSaveData() {
    ValueMap record;
    // Keys are the numeric values of the enum; renumbering it would attach old saves to other
    // activities.
    for (const auto& [category, activity] : activities)
        record[std::to_string(static_cast<int>(category))] = JSon::Serialize(activity);
    return record;
}

}  // namespace Game

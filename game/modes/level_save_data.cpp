/*
 * Moves the progress of a level between its struct and a map of named values. Load and Save have
 * to use the same keys. Load overwrites every field, so an object can be loaded again, and logs
 * the outcome through ToString.
 */
#include "game/modes/level_save_data.h"

#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"

namespace Game {

void LevelSaveData::Load(const ValueMap& dic) {
    using ExtensionHelper::Parse;
    Completed = Parse(dic, "Completed", false);
    // Needs Completed to be read first: a record without EverWon counts as won if it was
    // completed.
    EverWon = Parse(dic, "EverWon", Completed);
    StartTimes = Parse(dic, "StartTimes", 0);
    CurrentScore = Parse(dic, "CurrentScore", 0);
    MoveCount = Parse(dic, "MoveCount", 0);
    WatchAdTimes = Parse(dic, "WatchAdTimes", 0);
    TargetCount = Parse(dic, "TargetCount", 0);
    TargetThreshold = Parse(dic, "TargetThreshold", 0);
    TotalTime = static_cast<float>(Parse(dic, "TotalTime", 0.0));
    // Without this, ids from before the load would remain among the new ones.
    UsedTemplateIds.clear();
    // Text that is no number becomes -1 and is dropped with everything below 1: 3,x,0,7 leaves 3
    // and 7.
    for (const std::string& id : ExtensionHelper::Split(Parse(dic, "UsedTemplateIds", ""), ','))
        if (const int number = ExtensionHelper::ToInt(id, -1); number > 0) UsedTemplateIds.insert(number);
    Log::Info("LevelSaveData", ToString());
}

ValueMap LevelSaveData::Save() const {
    return {{"Completed", Completed},
            {"StartTimes", StartTimes},
            {"CurrentScore", CurrentScore},
            {"MoveCount", MoveCount},
            {"WatchAdTimes", WatchAdTimes},
            {"TargetCount", TargetCount},
            {"TargetThreshold", TargetThreshold},
            {"TotalTime", TotalTime},
            {"UsedTemplateIds", ExtensionHelper::ToStr(UsedTemplateIds)},
            {"EverWon", EverWon}};
}

std::string LevelSaveData::ToString() const {
    // The threshold is passed before the count, because the text names the total first.
    return Fmt(
        "开始次数:{0},已完成:{1},当前分数:{2},累计耗时:{3}s,步数:{4},看激励视频次数:{5},收集目标物总数:{6},"
        "已收集目标物:{7},已使用模板:{8}",
        StartTimes, Completed, CurrentScore, TotalTime, MoveCount, WatchAdTimes, TargetThreshold, TargetCount,
        ExtensionHelper::ToStr(UsedTemplateIds, ";"));
}

}  // namespace Game

/*
 * Runs one puzzle per calendar day, with the day's key, counted from the configured first day, as
 * its level number. InitialDate has to come first: it sets CurrentDate, from which Model,
 * GetLevelData and PlayOver take the day. StartPlay borrows the configuration of a main game level
 * through Model and has the cards dealt by TriPeaksNormalHandler. A win goes into HistoryRecords,
 * which then closes the day to CanPlay and feeds the scores. Records, opened days and the chosen
 * level go through the save.
 */
#include "game/tripeaks/levels/tri_peaks_daily_puzzle_handler.h"

#include <algorithm>

#include "engine/basics/random.h"
#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"

namespace Game {

using namespace ExtensionHelper;

namespace {

constexpr int Score = 1;  // of a completed day
constexpr auto LastPlayTime = "TriPeaks_DailyPuzzle_LastPlayTime", History = "TriPeaks_DailyPuzzle_History",
               OpenDays = "TriPeaks_DailyPuzzle_OpenDays", ModelDay = "TriPeaks_DailyPuzzle_ModelDay",
               ModelLevel = "TriPeaks_DailyPuzzle_ModelLevel";

// Day 1 of all keys. Saves hold keys for history, opened days and the model, so another date here
// would move them to other days.
DateTime FirstDay() {
    return ConfigHelper::Instance().DailyPuzzleLevelBeginDate;
}

// A damaged save may name days that no calendar has.
bool IsDay(int key) {
    // The upper limit is the key of the last date in the calendar, so ParseDate can turn every
    // accepted key into a date.
    return key >= 1 && key <= TriPeaksDailyPuzzleHandler::GetKey(DateTime(9999, 12, 31));
}

}  // namespace

// The first day gives 1 and the day before it 0; ParseDate is the inverse.
int TriPeaksDailyPuzzleHandler::GetKey(DateTime date) {
    return (date - FirstDay()).Days() + 1;
}

DateTime TriPeaksDailyPuzzleHandler::ParseDate(int key) {
    return FirstDay().AddDays(key - 1);
}

void TriPeaksDailyPuzzleHandler::InitialDate(DateTime date) {
    CurrentDate = date;
    isInitialized = true;
    Log::Info(LogTag(), "关卡起始日期:{0},当前日期:{1}", ToDateStr(FirstDay()), ToDateStr(date));
    if (HasCompleted(date)) return Log::Info(LogTag(), "{0}挑战任务已完成", ToDateStr(date));
    // exchange stores the new day and returns the old one for the comparison. A completed day has
    // returned above, so looking at it leaves lastPlayDate as it was.
    const bool goesOn = std::exchange(lastPlayDate, date) == date;
    Log::Info(LogTag(), goesOn ? "继续上次挑战关卡:{0}" : "当前挑战关卡:{0}", GetKey(date));
}

bool TriPeaksDailyPuzzleHandler::CanPlay(DateTime date) const {
    if (!isInitialized) {
        Log::Warn(LogTag(), "没有初始化");
        return false;
    }
    return !HasCompleted(date);
}

bool TriPeaksDailyPuzzleHandler::IsOpen(DateTime date) const {
    return date == GameContext::Today() || date == GetBackupPuzzleDate() || openDays.contains(GetKey(date));
}

// A record with score 0 still counts as completed, which is why a missing one gives -1.
int TriPeaksDailyPuzzleHandler::GetCurrentScore() const {
    const auto record = HistoryRecords.find(GetKey(CurrentDate));
    return record == HistoryRecords.end() ? -1 : record->second;
}

int TriPeaksDailyPuzzleHandler::GetCurrentMonthScore() const {
    // `next` is the first key after the month. If the puzzles begin on the 15th of a month with 31
    // days, `first` is -13 and `next` 18, so keys 1 to 17 are added up.
    const int first = GetKey(FirstDateInMonth(CurrentDate)), next = first + DaysInMonth(CurrentDate);
    int score = 0;
    for (auto day = HistoryRecords.lower_bound(first); day != HistoryRecords.end() && day->first < next;
         ++day)
        score += day->second;
    return score;
}

DateTime TriPeaksDailyPuzzleHandler::GetBackupPuzzleDate() const {
    const bool hasLeft = isInitialized && BackupLevelData && !BackupLevelData->SaveData->Completed;
    // The level number of a puzzle is its day key, so it can be turned back into the date.
    return hasLeft ? ParseDate(BackupLevelData->LevelNumber) : GameContext::Today();
}

// ---- playing

// None from beyond the player's own level. A day keeps its own while he wins other levels.
const LevelEntity& TriPeaksDailyPuzzleHandler::Model() {
    const LevelEntity* latest = GameData::Instance().GetLatestLevelConfig();
    if (!latest) throw std::runtime_error("the level table is empty");
    const int highest = latest->LevelNumber, key = GetKey(CurrentDate);
    // The choice is kept while the day is the same, since a higher `highest` would change the
    // bounds of the draw. A stored level outside 1 to `highest` is replaced.
    if (modelDay != key || modelLevel < 1 || modelLevel > highest) {
        modelDay = key;
        // Seeded with the key, so the same day and the same `highest` give the same level. For
        // `highest` 9 the bounds are 5 and 9; rounding up keeps the lower one at 1 when `highest`
        // is 1.
        modelLevel = Random(static_cast<uint64_t>(key)).Between((highest + 1) / 2, highest);
    }
    return GameData::Instance().LevelConfig.at(modelLevel);
}

LevelData TriPeaksDailyPuzzleHandler::GetLevelData() {
    const int key = GetKey(CurrentDate);
    if (const auto layout = LevelDictionary.find(key); layout != LevelDictionary.end()) return layout->second;
    // A day without a layout of its own gets a clone of the model's, so the day key can be written
    // into it without renumbering the main game's layout.
    LevelData level = TriPeaksNormalHandler::Instance().LevelDictionary.at(Model().LayoutId).Clone();
    level.LevelNumber = key;
    return level;
}

std::shared_ptr<ActiveLevel> TriPeaksDailyPuzzleHandler::StartPlay(const GameParameters& parameters) {
    const auto level = GamePlayBase::StartPlay(parameters);
    level->SetDefault();
    // 10 targets until a first day is completed, then a number drawn anew at each start.
    level->SaveData->TargetThreshold = HistoryRecords.empty() ? 10 : Dice().Between(10, 15);
    // The changes below must follow this assignment, which would overwrite them, and come before
    // Deal, which gets the finished level.
    level->Config = Model();
    level->Config.GuideTypeList.clear();
    level->Config.CompletedExtraTargetQuantity = 0;
    level->Config.TotalTargets = level->SaveData->TargetThreshold;
    TriPeaksNormalHandler::Instance().Deal(*level);
    return level;
}

void TriPeaksDailyPuzzleHandler::PlayOver(const LevelCompletedData& data) {
    GamePlayBase::PlayOver(data);
    const std::string date = ToDateStr(CurrentDate);
    if (!data.IsSucess) return Log::Info(LogTag(), "{0}挑战关卡[{1}]失败", date, data.Level.LevelNumber);
    Log::Info(LogTag(), "{0}挑战关卡[{1}]完成,挑战得分:{2}", date, data.Level.LevelNumber, Score);
    HistoryRecords[GetKey(CurrentDate)] = Score;
    // A completed day can't be played again, so its paid opening is dropped. After a failure it
    // stays.
    openDays.erase(GetKey(CurrentDate));
}

// ---- saving

ValueMap TriPeaksDailyPuzzleHandler::ConstructSaveData() const {
    ValueMap record = GamePlayBase::ConstructSaveData();
    record[LastPlayTime] = ToDateStr(lastPlayDate);
    // LoadSaveData expects day:score pairs separated by commas, so both sides must change
    // together.
    record[History] = ToStr(HistoryRecords);
    record[OpenDays] = ToStr(std::vector(openDays.begin(), openDays.end()));
    record[ModelDay] = modelDay;
    record[ModelLevel] = modelLevel;
    return record;
}

bool TriPeaksDailyPuzzleHandler::LoadSaveData(const ValueMap& dic) {
    if (!GamePlayBase::LoadSaveData(dic)) return false;
    // Without this, GetBackupPuzzleDate could hand ParseDate a number outside the calendar.
    if (BackupLevelData && !IsDay(BackupLevelData->LevelNumber)) BackupLevelData.reset();
    lastPlayDate = Parse(dic, LastPlayTime, DateTime());
    modelDay = Parse(dic, ModelDay, 0);
    modelLevel = Parse(dic, ModelLevel, 0);
    for (const std::string& entry : Split(Parse(dic, OpenDays, ""), ','))
        if (const int day = ToInt(entry, -1); IsDay(day)) openDays.insert(day);
    for (const std::string& entry : Split(Parse(dic, History, ""), ',')) {
        const auto parts = Split(entry, ':');
        // "5:1" gives day 5 with score 1. An entry without exactly two parts becomes -1, which
        // IsDay refuses, and a score of 7 is cut to 1.
        const int day = parts.size() == 2 ? ToInt(parts[0], -1) : -1;
        if (IsDay(day)) HistoryRecords[day] = std::clamp(ToInt(parts[1]), 0, Score);
    }
    return true;
}

}  // namespace Game

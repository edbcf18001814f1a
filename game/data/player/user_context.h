#pragma once

#include <map>

#include "engine/basics/record.h"
#include "framework/core/platform/game_context.h"
#include "game/common.h"

namespace Game {

// What the player did today; a new day begins with the first page opened on it.
struct TodayContext {
    DateTime Today = GameContext::Today();
    int WatchRewardAdTimes = 0;
    int CompletedLevels = 0;
    int PlayKlondikeTimes = 0;
    int FreeCoinByWatchAdTimes = 0;

    std::string ToString() const;
    RECORD(Today, WatchRewardAdTimes, CompletedLevels, PlayKlondikeTimes, FreeCoinByWatchAdTimes)
};

// What the player did this week, which begins on Sunday, and a month's history of it.
class UserContext {
public:
    using History = std::map<DateTime, int>;  // by day

    int ScoreInThisWeek = 0;
    int CompletedLevelsInThisWeek = 0;  // goes on counting when a week is over
    DateTime CalculateScoreBeginTime;
    int CompletedLevelsInCurrentSession = 0;
    History HistoryScore;
    History HistoryCompletedLevels;

    static DateTime Today() { return GameContext::Today(); }
    static bool IsResetDataInToday() { return Today().DayOfWeek() == 0; }

    void AddScore(int score);
    void GameLevelCompleted(bool isFirstPlay);
    void CheckUserContext();

    void LoadData(const std::string& data);
    std::string ToString() const;

private:
    void StartWeek(DateTime sunday);
};

}  // namespace Game

#pragma once

#include <set>

#include "framework/core/single_instance.h"
#include "game/modes/game_play_base.h"

namespace Game {

// A puzzle for every day of the calendar, and what the player has reached in them. Days are counted from the
// first puzzle on, which is 1.
class TriPeaksDailyPuzzleHandler final : public GamePlayBase,
                                         public SingleInstanceBase<TriPeaksDailyPuzzleHandler> {
public:
    GameCategory Category() const override { return GameCategory::TriPeaks; }
    PlayMode Mode() const override { return PlayMode::DailyPuzzle; }

    std::map<int, int> HistoryRecords;  // scores of the days that were completed
    DateTime CurrentDate;

    static int GetKey(DateTime date);
    static DateTime ParseDate(int key);

    // Chooses the day to show or to play.
    void InitialDate(DateTime date);
    bool CanPlay(DateTime date) const;
    bool HasCompleted(DateTime date) const { return HistoryRecords.contains(GetKey(date)); }
    // Today's day is open, and whatever was left in the middle. Others stay open once they were paid for.
    bool IsOpen(DateTime date) const;
    void Open(DateTime date) { openDays.insert(GetKey(date)); }
    int GetCurrentScore() const;  // -1: not completed
    int GetCurrentMonthScore() const;
    // The day of a puzzle that was left in the middle, or today.
    DateTime GetBackupPuzzleDate() const;

    // The level of the main game that lends the puzzle its table, its prices and its winnings.
    const LevelEntity& Model();

    bool LoadLevelData() override { return true; }
    std::shared_ptr<ActiveLevel> StartPlay(const GameParameters& parameters) override;
    void PlayOver(const LevelCompletedData& data) override;
    ValueMap ConstructSaveData() const override;
    bool LoadSaveData(const ValueMap& dic) override;

private:
    const char* LogTag() const override { return "TriPeaksDailyPuzzleHandler"; }
    LevelData GetLevelData() override;

    bool isInitialized = false;
    DateTime lastPlayDate;
    std::set<int> openDays;
    int modelDay = 0, modelLevel = 0;  // the day that has chosen its level last
};

}  // namespace Game

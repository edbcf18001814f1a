/*
 * Tests the stages of the clovers, the gifts for a run of won levels and the daily puzzle. The
 * gifts depend on a running activity and on the results of the levels before. The puzzle tests
 * load a saved state and then choose a day with InitialDate, as a new start of the program would,
 * to see what is remembered.
 */
#include <limits>

#include "engine/scene/scene.h"
#include "framework/core/flow/task_manager.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"
#include "game/events/activities/game_activities.h"
#include "game/events/clover/clover.h"
#include "game/events/keep_win/keep_win.h"
#include "game/tripeaks/levels/tri_peaks_daily_puzzle_handler.h"
#include "tests/game_data/game_test.h"

using namespace Game;

TEST(Clovers, FillStagesRoundAndRound) {
    struct Case {
        int found, stage, progress;
    };
    // The first stage takes 5, so 5 found means stage 2 with nothing in it yet. Stage 25 takes
    // 600: 3444 found leaves it at 599, and one more begins stage 26, which wants 5 like the
    // first. A negative count is taken as none.
    for (const auto& [found, stage, progress] :
         {Case{0, 1, 0}, {4, 1, 4}, {5, 2, 0}, {3444, 25, 599}, {3445, 26, 0}, {-7, 1, 0}}) {
        const Clover::Place place = Clover::CalulateStage(found);
        EXPECT_EQ(place.Stage, stage) << found;
        EXPECT_EQ(place.Progress, progress) << found;
    }
    EXPECT_EQ(Clover::GetTotal(26), 5);
    EXPECT_EQ(Clover::GetRewards(27), (Rewards{{"Gem", 1000}}));
}

class WinningRun : public GameTest {
protected:
    WinningRun() { Scene::Current().Create("Tasks").Add<TaskManager>(); }
};

TEST_F(WinningRun, PaysEveryStopAndEndsWithALostLevel) {
    GameActivities::Instance().Initial();
    // Gives the name of the first reward for one level, or an empty text if Count returns no gift.
    const auto play = [](bool won, GameCategory game = GameCategory::TriPeaks) {
        LevelCompletedData level;
        level.Category = game;
        level.IsSucess = won;
        const CollectReward gift = KeepWin::Count(level);
        return gift ? gift->Rewards.begin()->first : "";
    };
    EXPECT_EQ(play(true), "") << "no run is on";
    GameActivities::Instance().StartActivity(GameActivityCategory::KeepWinActivity, 60);
    for (const char* gift : {"Coin", "BackTool", "Ticket"}) EXPECT_EQ(play(true), gift);
    EXPECT_EQ(play(true, GameCategory::Klondike), "");
    // Count pays the gift itself; nothing else here hands out the ticket.
    EXPECT_EQ(UserInfo::Instance().GetFreeToolTimes("Ticket"), 1);
    EXPECT_EQ(play(false), "");
    EXPECT_EQ(play(true), "Coin");
    // With the Coin before them these make ten wins since the lost level, so the next one is the
    // eleventh.
    for (int level = 0; level < 9; ++level) play(true);
    EXPECT_EQ(play(true), "InfinityTicket") << "the last stop goes on giving";
}

class Puzzles : public GameTest {};

TEST_F(Puzzles, KnowTheirDaysAndSkipBadRecords) {
    auto& puzzles = TriPeaksDailyPuzzleHandler::Instance();
    const DateTime today(2024, 5, 15);
    // Keys count days from 1 January 2022, which is 1, so 1 February is 31 more.
    EXPECT_EQ(puzzles.GetKey(DateTime(2022, 1, 1)), 1);
    EXPECT_EQ(puzzles.GetKey(DateTime(2022, 2, 1)), 32);
    EXPECT_FALSE(puzzles.CanPlay(today)) << "no day was chosen yet";
    const int key = puzzles.GetKey(today);
    // In the history key - 14 is 1 May and key - 15 is 30 April. The month score counts days and
    // not points: 14 May and 1 May make 2, although 900 stands behind the latter. The malformed
    // entries between them must not stop the reading.
    puzzles.LoadSaveData(
        {{"TriPeaks_DailyPuzzle_LastPlayTime", "soon"},
         {"TriPeaks_DailyPuzzle_LevelId", std::numeric_limits<int>::max()},
         {"TriPeaks_DailyPuzzle_LevelData", ValueMap{}},
         {"TriPeaks_DailyPuzzle_History", Fmt("{0}:1,x:1,5,{1}:900,,{2}:1", key - 1, key - 14, key - 15)}});
    puzzles.InitialDate(today);
    EXPECT_TRUE(puzzles.CanPlay(today));
    EXPECT_FALSE(puzzles.CanPlay(today.AddDays(-1)));
    // Today has no entry in the history, which reads as -1.
    EXPECT_EQ(puzzles.GetCurrentScore(), -1);
    EXPECT_EQ(puzzles.GetCurrentMonthScore(), 2) << "the last one was in April";
    EXPECT_EQ(puzzles.GetBackupPuzzleDate(), today);
}

TEST_F(Puzzles, StayOpenOncePaidForUntilSolved) {
    auto& puzzles = TriPeaksDailyPuzzleHandler::Instance();
    const DateTime day = GameContext::Today().AddDays(-3);
    EXPECT_FALSE(puzzles.IsOpen(day));
    puzzles.Open(day);
    const ValueMap saved = puzzles.ConstructSaveData();
    // A separate handler, so that it can know the day only from the saved data.
    TriPeaksDailyPuzzleHandler afterRestart;
    afterRestart.LoadSaveData(saved);
    EXPECT_TRUE(afterRestart.IsOpen(day));
    EXPECT_FALSE(afterRestart.IsOpen(day.AddDays(1)));
}

TEST_F(Puzzles, StayTheSameWhileThePlayerRises) {
    for (int level = 1; level <= 60; ++level) GameData::Instance().LevelConfig[level].LevelNumber = level;
    auto& puzzles = TriPeaksDailyPuzzleHandler::Instance();
    UserInfo::Instance().SetLevel(20);
    puzzles.InitialDate(DateTime(2024, 5, 15));
    const int first = puzzles.Model().LevelNumber;
    const ValueMap saved = puzzles.ConstructSaveData();
    UserInfo::Instance().SetLevel(60);
    EXPECT_EQ(puzzles.Model().LevelNumber, first);
    puzzles.InitialDate(DateTime(2024, 5, 16));
    EXPECT_GE(puzzles.Model().LevelNumber, 30);
    // This state was saved at level 20. Loaded before InitialDate, it brings its puzzle back
    // although the player is at level 60 by now.
    puzzles.LoadSaveData(saved);
    puzzles.InitialDate(DateTime(2024, 5, 15));
    EXPECT_EQ(puzzles.Model().LevelNumber, first) << "after a new start";
}

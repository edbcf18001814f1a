/*
 * Tests timed activities, the row of daily rewards and the draw of the lottery wheel. The
 * activities run against a test clock that stands at 10:00 on 15 May 2024 until Travel moves it,
 * and their records are read from the settings as JSON texts inside a JSON text. The row and the
 * wheel get all they need as arguments and use no fixture.
 */
#include <map>

#include "engine/basics/json.h"
#include "engine/platform/settings.h"
#include "engine/scene/scene.h"
#include "framework/core/flow/task_manager.h"
#include "game/events/activities/game_activities.h"
#include "game/events/lottery/lottery.h"
#include "game/events/signin/daily_reward.h"
#include "tests/game_data/game_test.h"

using namespace Game;

namespace {

class Events : public GameTest {
protected:
    Events() { Scene::Current().Create("Tasks").Add<TaskManager>(); }
    GameActivities& activities = GameActivities::Instance();
    static constexpr auto FreePlay = GameActivityCategory::FreePlayActivity;
};

}  // namespace

TEST_F(Events, ActivitiesEndAndGrow) {
    EXPECT_FALSE(activities.HasStart(FreePlay));
    EXPECT_FALSE(activities.GetActivity(FreePlay));
    activities.StartActivity(FreePlay, 60);
    // A start during a run adds its minutes: 10:00 plus 60 and 30 gives 11:30. It belongs to the
    // same run, so Stage stays 1.
    activities.StartActivity(FreePlay, 30);
    const ActivityParameter& freePlay = *activities.GetActivity(FreePlay);
    EXPECT_EQ(freePlay.EndTime, DateTime(2024, 5, 15, 11, 30));
    EXPECT_EQ(freePlay.Stage, 1);
    Travel(DateTime(2024, 5, 15, 11, 30));
    EXPECT_FALSE(activities.HasStart(FreePlay));
    activities.StartActivity(FreePlay, 0);
    EXPECT_FALSE(freePlay.HasStart) << "no time at all";
    activities.StartActivity(FreePlay, std::numeric_limits<int>::max());
    // Extends the run begun in the line before. Stage is 3 afterwards because the start with 0
    // minutes counted as the second run and the first huge one as the third.
    activities.StartActivity(FreePlay, std::numeric_limits<int>::max());
    EXPECT_TRUE(activities.HasStart(FreePlay)) << "more time than the calendar has";
    EXPECT_EQ(freePlay.Stage, 3);
}

TEST_F(Events, ActivitiesSurviveARestartAndBadRecords) {
    const auto record = [](const char* begin, const char* end) {
        return Value(ValueMap{{"HasStart", true}, {"Stage", 2}, {"BeginTime", begin}, {"EndTime", end}});
    };
    const auto text = [&](const char* begin, const char* end) { return WriteJson(record(begin, end)); };
    // Seen from 10:00, record 1 is running, 2 ended yesterday, 4 begins tomorrow and 3 begins in
    // an hour. The others have unreadable dates, a key that is no number, or no valid JSON.
    const ValueMap saved{{"1", text("05/15/2024 09:00:00", "05/15/2024 12:00:00")},
                         {"2", text("05/14/2024 09:00:00", "05/14/2024 12:00:00")},
                         {"4", text("05/16/2024 09:00:00", "05/16/2024 12:00:00")},
                         {"3", text("05/15/2024 11:00:00", "05/15/2024 11:30:00")},
                         {"5", text("99/99/9999", "soon")},
                         {"six", text("05/15/2024 09:00:00", "05/15/2024 12:00:00")},
                         {"7", "{"}};
    Settings::Instance().SetText("Game_Full_Data", WriteJson(ValueMap{{"GameActivities", saved}}));
    activities.Initial();
    using enum GameActivityCategory;
    EXPECT_TRUE(activities.HasStart(NoAds));
    EXPECT_EQ(activities.GetActivity(NoAds)->EndTime, DateTime(2024, 5, 15, 12));
    EXPECT_FALSE(activities.HasStart(FreePlayActivity)) << "over since yesterday";
    EXPECT_FALSE(activities.HasStart(RemoveThreeCardsActivity)) << "from a clock that was ahead";
    EXPECT_TRUE(activities.HasStart(TicketDiscountActivity)) << "the clock was set back an hour";
    // The length of 30 minutes is kept and counted from now, 10:00, instead of 11:00.
    EXPECT_EQ(activities.GetActivity(TicketDiscountActivity)->EndTime, DateTime(2024, 5, 15, 10, 30));
    EXPECT_FALSE(activities.HasStart(RemoveCardsActivity)) << "no dates at all";
    EXPECT_EQ(activities.GetSaveData()->size(), 4u);
}

TEST(DailyRewardRow, FollowsTheDaysCollected) {
    struct Case {
        std::vector<int> history;
        int collected, today;
        const char* what;
    };
    // The day asked about is 100, and a gap such as 90 to 100 does not break the row. Today is an
    // index: equal to the count while the day is uncollected (2 and 2), one less once it is
    // collected (2 and 1). Seven older days begin again at 0, but seven that end today still show
    // as full.
    for (const auto& [history, collected, today, what] :
         {Case{{}, 0, 0, "a new player"},
          {{98, 99}, 2, 2, "third day"},
          {{90, 100}, 2, 1, "been here today"},
          {{1, 2, 3, 4, 5, 6, 7}, 0, 0, "a new week"},
          {{1, 2, 3, 4, 5, 6, 100}, 7, 6, "the gift"},
          {{100, 105}, 2, 1, "the clock was moved forth and back"}}) {
        const DailyReward::Row row = DailyReward::RowOn(100, history);
        EXPECT_EQ(row.Collected, collected) << what;
        EXPECT_EQ(row.Today, today) << what;
    }
}

TEST(Wheel, KeepsTheOddsOfItsTable) {
    const std::vector<LotteryEntity> slots{
        {1, "Coin", 10, 500}, {1, "Gem", 0, 1}, {1, "Ticket", 30, 2}, {1, "Coin", 60, 1000}};
    constexpr int draws = 20000;
    std::map<size_t, double> shares;
    for (int i = 0; i < draws; ++i) shares[Lottery::Draw(slots)] += 1.0 / draws;
    // For the slot of 60 percent the standard deviation over 20000 draws is about 0.0035, so 0.02
    // leaves ample room for chance.
    for (size_t i = 0; i < slots.size(); ++i) EXPECT_NEAR(shares[i], slots[i].Probability / 100.0, 0.02) << i;
    // The tolerance above would let a few draws of this slot pass, so zero is checked exactly.
    EXPECT_FALSE(shares[1] > 0);
    // Without a chance anywhere the first slot is taken.
    EXPECT_EQ(Lottery::Draw({{1, "Coin", 0, 5}, {1, "Gem", 0, 5}}), 0u);
}

/*
 * Tests the daily quests from being dealt to being paid, across restarts and midnight, and the
 * rule for when the clover event may start again. Quests stand in two chains, one of levels and
 * one of streaks, with one active in each. A won level moves them on, CollectRewards pays,
 * AfterCollectReward removes the paid quest, and ActiveDailyQuest fills the free place. Level,
 * clock and saved state are set before the manager is started, because the start depends on them.
 */
#include "engine/basics/json.h"
#include "engine/platform/settings.h"
#include "engine/scene/scene.h"
#include "framework/core/flow/task_manager.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/events/activities/event_rules.h"
#include "game/events/activities/game_activities.h"
#include "game/events/quests/quests_manager.h"
#include "tests/game_data/game_test.h"

using namespace Game;

namespace {

class Quests : public GameTest {
protected:
    Quests() { Scene::Current().Create("Tasks").Add<TaskManager>(); }
    // Puts the saved state where Initial reads it. With nothing saved the manager deals the quests
    // of the day.
    void Start(const ValueMap& saved = {}) {
        Settings::Instance().SetText("Game_Full_Data", WriteJson(ValueMap{{"QuestsManager", saved}}));
        quests.Initial({});
    }
    static LevelCompletedData Win() {
        LevelCompletedData level;
        level.IsFirstCompleted = true;
        // 12 hearts and 9 diamonds make 21 red cards, one more than the quest of 20 needs; the
        // clubs do not count.
        level.EliminateDeskCards = {{CardSuit::Heart, 12}, {CardSuit::Diamond, 9}, {CardSuit::Club, 5}};
        level.CompleteStreaks = 2;
        return level;
    }
    QuestsManager& quests = QuestsManager::Instance();
    UserInfo& user = UserInfo::Instance();
};

}  // namespace

TEST_F(Quests, GoOneAfterTheOtherInTwoChains) {
    user.SetLevel(26);
    // This is the manager's own Start, not the one of the fixture. Level 26 is too low for quests,
    // 30 below is enough.
    quests.Start();
    EXPECT_FALSE(quests.AddProgress(TriggerId::Login, 1)) << "not started";
    user.SetLevel(30);
    Start();
    ASSERT_EQ(quests.Quests.size(), 11u);
    // The first call fills both chains, which leaves nothing for a second one to open.
    EXPECT_TRUE(quests.ActiveDailyQuest());
    EXPECT_FALSE(quests.ActiveDailyQuest()) << "both chains are busy";
    const Quest red = quests.ActiveOfLevels();
    EXPECT_EQ(red->Id, 10);
    EXPECT_EQ(quests.ActiveOfStreaks()->Id, 20);

    quests.Context.HasPopup = true;
    EXPECT_TRUE(quests.AddLevel(Win())) << "21 of 20 red cards";
    EXPECT_FALSE(quests.AddLevel(Win())) << "nothing new is done";
    // The streaks went on growing, 2 + 2 = 4, although the second call reported nothing newly
    // done.
    EXPECT_EQ(quests.ActiveOfStreaks()->StageDetail.CurrentValue, 4);

    Travel(DateTime(2024, 5, 15, 13));
    EXPECT_FALSE(red->IsOver()) << "its reward waits";
    EXPECT_EQ(quests.CollectRewards(*red), (Rewards{{"Coin", 1000}}));
    EXPECT_TRUE(quests.CollectRewards(*red).empty()) << "paid once";
    quests.AfterCollectReward(red);
    EXPECT_FALSE(quests.Find(10));
    // Opens quest 11 in the place that the paid one has left.
    quests.ActiveDailyQuest();
    EXPECT_EQ(quests.ActiveOfLevels()->Id, 11);
}

TEST_F(Quests, SurviveARestartAndBadRecords) {
    const auto quest = [](int id, const char* type) {
        return ValueMap{{"Id", id},
                        {"QuestType", type},
                        {"TrigerId", TriggerId::Login},
                        {"StageDetail", ValueMap{{"TotalStage", 3}, {"Benchmark", 2}, {"CurrentValue", 1}}}};
    };
    ValueMap broken = quest(11, "Daily"), strange = quest(3, "Common");
    broken["StageDetail"] = "none";
    strange["StageDetail"] =
        ValueMap{{"TotalStage", 3}, {"UseDefaultFormula", false}, {"MethodName", "Quit"}};
    // LastTime is today, so the saved quests are taken and no new ones dealt. One of the four
    // records has a text for its StageDetail and is dropped.
    Start({{"LastTime", "2024-05-15 08:00:00"},
           {"HasPopup", true},
           {"Quests", WriteJson(ValueList{quest(10, "Daily"), broken, quest(1, "Common"), strange})}});
    EXPECT_EQ(quests.Quests.size(), 3u) << "all but the broken one";
    EXPECT_TRUE(quests.Context.HasPopup);
    // The saved value 1 plus 1 reaches the benchmark of 2, so quest 1 gains a stage. Quest 3 asks
    // for an unknown method and stays where it is.
    EXPECT_TRUE(quests.AddProgress(TriggerId::Login, 1));
    EXPECT_EQ(quests.Find(1)->StageDetail.CurrentStage, 1);
    EXPECT_EQ(quests.Find(3)->StageDetail.CurrentStage, 0) << "nobody knows what it asks for";
    const auto saved = quests.GetSaveData();
    EXPECT_NE(saved->at("Quests").ToString().find("\"QuestType\":\"Common\""), std::string::npos);
}

TEST_F(Quests, StartAnewWithTheDay) {
    // The state is from the day before, so its popup flag goes too, and the unreadable list must
    // not keep new quests from being dealt.
    Start({{"LastTime", "2024-05-14 08:00:00"}, {"HasPopup", true}, {"Quests", "{"}});
    EXPECT_EQ(quests.Quests.size(), 11u);
    EXPECT_FALSE(quests.Context.HasPopup);
}

TEST_F(Quests, MidnightTakesNothingThatWasEarned) {
    user.SetLevel(30);
    Start();
    quests.AddLevel(Win());
    const Quest done = quests.ActiveOfLevels(), begun = quests.ActiveOfStreaks();
    ASSERT_TRUE(done->CanCollect());
    Travel(DateTime(2024, 5, 16, 0, 1));
    EXPECT_TRUE(quests.ActiveDailyQuest()) << "a new day";
    EXPECT_EQ(quests.ActiveOfLevels(), done) << "owed, and first to be collected";
    EXPECT_NE(quests.ActiveOfStreaks(), begun);
    EXPECT_EQ(quests.ActiveOfStreaks()->StageDetail.CurrentValue, 0);
    EXPECT_EQ(quests.CollectRewards(*done), (Rewards{{"Coin", 1000}}));
    quests.AfterCollectReward(done);
    // Removal has to go by the quest itself; going by the number would take today's quest along
    // with the paid one.
    EXPECT_EQ(quests.Quests.size(), 11u) << "today's has the same number, and is still to come";
}

TEST_F(Quests, StayWhenTheDayComesTwice) {
    user.SetLevel(30);
    Start();
    quests.AddLevel(Win());
    const auto today = quests.Quests;
    // The clock now stands on the day before the one the quests were dealt for. A new deal needs a
    // later day, not just a different one.
    Travel(DateTime(2024, 5, 14, 23));  // flown west
    quests.CheckDay();
    EXPECT_EQ(quests.Quests, today);
}

TEST_F(Quests, KnowWhenTheLastOneRanOut) {
    const auto last = [](int id, int stagesDone) {
        return ValueMap{{"Id", id},
                        {"QuestType", "Daily"},
                        {"EndTime", "05/15/2024 09:30:00"},
                        {"StageDetail", ValueMap{{"TotalStage", 1}, {"CurrentStage", stagesDone}}}};
    };
    // Both ended at 9:30, half an hour ago. Quest 14 has 0 of 1 stages and is removed; quest 25
    // has 1 of 1 and stays for its reward.
    Start({{"LastTime", "2024-05-15 08:00:00"}, {"Quests", WriteJson(ValueList{last(14, 0), last(25, 1)})}});
    EXPECT_TRUE(quests.Context.LevelsRanOut);
    EXPECT_FALSE(quests.Context.StreaksRanOut) << "done, and waits to be collected";
    EXPECT_EQ(quests.Quests.size(), 1u);
    Travel(DateTime(2024, 5, 16));
    quests.CheckDay();
    EXPECT_FALSE(quests.Context.LevelsRanOut);
}

TEST(TodayQuests, DependOnTheDayAndThePlayer) {
    // Day and flag both differ between the two lists, so a difference below cannot be put down to
    // one of them alone.
    const auto odd = SelectTodayQuest(DateTime(2024, 5, 31), false),
               even = SelectTodayQuest(DateTime(2024, 5, 30), true);
    EXPECT_EQ(odd[6]->StageDetail.Reward, (Rewards{{"Ticket", 5}}));
    EXPECT_EQ(even[6]->StageDetail.Reward, (Rewards{{"InfinityDeskWild", 20}}));
    EXPECT_EQ(odd[0]->StageDetail.Benchmark, 20);
    EXPECT_EQ(even[0]->StageDetail.Benchmark, 60);
    EXPECT_EQ(odd[10]->StageDetail.Benchmark, even[10]->StageDetail.Benchmark);
}

TEST_F(Quests, CloversGrowAfterARest) {
    struct Case {
        int level, runs;
        double daysSinceEnd, daysAway;
        bool starts;
        const char* what;
    };
    ConfigHelper::Instance().UnlockCollectClover = 20;
    GameActivities::Instance().Initial();
    constexpr auto event = GameActivityCategory::CollectTargetActivity;
    EXPECT_FALSE(EnableStartCollectCloverActivity()) << "too early";
    user.SetLevel(20);
    EXPECT_TRUE(EnableStartCollectCloverActivity()) << "never seen";
    GameActivities::Instance().StartActivity(event, 60);
    EXPECT_FALSE(EnableStartCollectCloverActivity()) << "it runs";
    ActivityParameter& last = *GameActivities::Instance().GetActivity(event);
    // Ends the run by hand. The reference leads to the manager's own record, so the rows below can
    // set Stage and EndTime directly.
    last.HasStart = false;
    // Each row sets all four inputs, so none leans on the one before. After one run 2 days of rest
    // are enough; after two runs 2 are too few and 5 enough. Having been away for 6 days shortens
    // the wait, so that 1.5 days will do but 0.5 will not.
    for (const auto& [level, runs, daysSinceEnd, daysAway, starts, what] :
         {Case{20, 1, 1.5, 0, false, "too soon"},
          {20, 1, 2, 0, true, "rested"},
          {20, 2, 2, 0, false, "longer from now on"},
          {20, 2, 5, 0, true, "rested long"},
          {20, 2, 1.5, 6, true, "back after a break"},
          {20, 2, 0.5, 6, false, "ended just now"},
          {20, 2, -300, 0, true, "its end was written by a clock that was ahead"},
          {19, 2, 9, 9, false, "lost levels"}}) {
        user.SetLevel(level);
        last.Stage = runs;
        // Days become minutes, 1.5 * 1440 = 2160 back from now; the row with -300 gives an end 300
        // days ahead, which must not block a start.
        last.EndTime = GameContext::Now().AddMinutes(-daysSinceEnd * 1440);
        user.LastQuitTime = GameContext::Now().AddMinutes(-daysAway * 1440);
        EXPECT_EQ(EnableStartCollectCloverActivity(), starts) << what;
    }
    user.SetLevel(5000);
    EXPECT_FALSE(EnableStartKeepWinActivity());
}

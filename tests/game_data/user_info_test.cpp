/*
 * Checks how a player's record is filled, written and read back: with no save, after a restart,
 * from damaged values and across changes of day and week. A test either fills a UserInfo through
 * its methods or hands ParseData a map in the saved form, then looks at the getters, at TodayData
 * and at the weekly figures in Context. Expected dates take Wednesday, 15 May 2024 as today until
 * a test calls Travel.
 */
#include "game/data/player/user_info.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/comm_outside.h"
#include "game/data/records/guide_type.h"

#include <climits>

#include "engine/basics/json.h"
#include "engine/platform/settings.h"
#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "tests/game_data/game_test.h"

using namespace Game;
using namespace Pellam::ExtensionHelper;
using PlayerRecord = GameTest;

// A null save makes ParseData answer false, yet the record is usable afterwards: the launch counts
// as number 1 and today stands as FirstOpenDate.
TEST_F(PlayerRecord, FirstLaunch) {
    UserInfo user;
    EXPECT_FALSE(user.ParseData(nullptr));
    EXPECT_EQ(user.OpenGameTimes, 1);
    EXPECT_TRUE(user.IsFirstTimeOpen());
    EXPECT_EQ(user.Level(), 1);
    EXPECT_EQ(user.Coins(), 0);
    EXPECT_EQ(user.FirstOpenDate, DateTime(2024, 5, 15));
}

TEST_F(PlayerRecord, ComesBackAfterARestart) {
    UserInfo user;
    user.SetLevel(12);
    user.SetCoins(2500);
    user.AddScore(7);
    user.AddGems(30);
    user.IsSoundOn = false;
    user.AddFreeTool("WildCard", 2);
    // Tool counts may fall below zero, so -3 has to survive the way through the save just as 2
    // does.
    user.AddFreeTool("BackTool", -3);
    user.AddTimes("OpenStore", 4);
    user.AfterGuid(GuideType::PlayGame);
    user.Purchase("combi_offer_1", *Decimal::Parse("4.99"));
    // The second purchase of the same offer adds to Costs again: 4.99 + 4.99 must read exactly
    // "9.98" below, which holds because the sum is kept as a decimal.
    user.Purchase("combi_offer_1", *Decimal::Parse("4.99"));
    user.CollectDailyRewardHistory = {8901, 8902};
    user.Context.AddScore(350);
    user.Context.GameLevelCompleted(true);
    // Only the call with true counts as a level, which is why the context text below shows 1 level
    // beside the score of 350.
    user.Context.GameLevelCompleted(false);
    user.TodayData.WatchRewardAdTimes = 3;
    user.SetFacebookInfo("123", "t0ken");
    SaveManager now;
    now.Register(user);
    now.Save();

    // A second SaveManager and an empty UserInfo play the part of the restarted game, so whatever
    // they know comes from what the first pair stored.
    SaveManager later;
    UserInfo again;
    EXPECT_TRUE(again.ParseData(later.LoadSave(again)));
    auto expected = *user.GetSaveData(), found = *again.GetSaveData();
    // Reading a save counts one more launch, from 1 to 2. This is the one difference allowed
    // between the two records.
    expected["OpenGameTimes"] = 2;
    EXPECT_EQ(WriteJson(found), WriteJson(expected));
    // Pins the number of saved fields. A field added to or dropped from GetSaveData changes it,
    // even when both records still agree.
    EXPECT_EQ(found.size(), 38u);
    EXPECT_EQ(again.Token, "t0ken");
    EXPECT_EQ(again.Costs.ToString(), "9.98");
    EXPECT_EQ(again.TodayData.WatchRewardAdTimes, 3);
    EXPECT_EQ(again.Context.ToString(), "350,1,2024-05-12,2024-05-15:350,2024-05-15:1");

    // The token comes back after the restart, but its plain text must show up neither in the
    // stored save nor on the console.
    EXPECT_EQ(Settings::Instance().GetText("Game_Full_Data").find("t0ken"), std::string::npos);
    EXPECT_FALSE(console.Holds("t0ken"));
}

TEST_F(PlayerRecord, DamagedPieceCostsOnlyItself) {
    UserInfo user;
    // Damaged entries stand beside a good one, CountryCode. Numbers out of range go to the nearest
    // limit, as Level -4 to 1 and Coins to INT_MAX, while "maybe" leaves IsMusicOn at true.
    const ValueMap saved = {
        {"Level", -4},
        {"Coins", 99'999'999'999},
        {"Gems", "-5"},
        {"SerialNo", -3},
        {"OpenGameTimes", "5"},
        {"IsMusicOn", "maybe"},
        {"FreeToolTimes", "WildCard:2,bad,FiveCards:1:9,BackTool:two,DeskWild:99999999999"},
        {"CollectDailyRewardHistory", "8901,x,8901,8902"},
        {"GuidHistory", "108,abc,-2,108,121"},
        {"TodayData", "{broken"},
        {"GameContext", "120,3,2024-03-03"},
        {"CountryCode", "NL"},
    };
    EXPECT_TRUE(user.ParseData(&saved));
    EXPECT_EQ(user.Level(), 1);
    EXPECT_EQ(user.Coins(), INT_MAX);
    EXPECT_EQ(user.Gems(), 0);
    EXPECT_EQ(user.SerialNo, 0);
    // The text "5" is taken as a number, and this launch makes it 6.
    EXPECT_EQ(user.OpenGameTimes, 6);
    EXPECT_TRUE(user.IsMusicOn);
    // "bad" has no count, "FiveCards:1:9" has a part too many and "two" is no number, so those
    // pieces drop out. The count that is too large for an int stops at 2147483647.
    EXPECT_EQ(ToStr(user.FreeToolTimes()), "WildCard:2,DeskWild:2147483647");
    // "x" is skipped and the second 8901 adds nothing, since a day is listed once. GuidHistory
    // below treats 108 the same way.
    EXPECT_EQ(user.CollectDailyRewardHistory, (std::vector{8901, 8902}));
    EXPECT_EQ(user.GuidHistory, (std::vector{GuideType::PlayGame, GuideType::ClickStoryButton}));
    EXPECT_EQ(user.TodayData.Today, DateTime(2024, 5, 15));
    // Three parts are too few for a context. The text is refused as a whole and reported on the
    // console.
    EXPECT_TRUE(console.Holds("无法识别的游戏存档数据:120,3,2024-03-03"));
    EXPECT_EQ(user.CountryCode, "NL");
}

TEST_F(PlayerRecord, OddCountsMakeNobodyNewAndNothingFree) {
    // INT_MAX is here because one more launch must not wrap round to a negative count, and the
    // other three because an unreadable count must not pass for a first launch.
    for (const Value& times : {Value("x"), Value(-5), Value(99'999'999'999), Value(INT_MAX)}) {
        UserInfo user;
        const ValueMap saved = {{"OpenGameTimes", times},
                                {"GameContext", "1,2147483647,2024-05-12,"},
                                {"TodayData", R"({"Today":"05/15/2024","WatchRewardAdTimes":-9})"}};
        user.ParseData(&saved);
        EXPECT_FALSE(user.IsFirstTimeOpen()) << times.ToString();
        EXPECT_EQ(user.TodayData.WatchRewardAdTimes, 0);
        // The saved week is still running, so the level count is kept at INT_MAX, and one more win
        // has to leave it there.
        user.Context.GameLevelCompleted(true);
        EXPECT_EQ(user.Context.CompletedLevelsInThisWeek, INT_MAX);
    }
}

TEST_F(PlayerRecord, ForgetsDaysThatAreStillToCome) {
    UserInfo user;
    // Both dates lie months after today. Figures from a day to come are dropped, and the week
    // starts afresh on the last Sunday, 12 May.
    const ValueMap saved = {{"GameContext", "7,3,2025-01-05,"},
                            {"TodayData", R"({"Today":"01/08/2025","PlayKlondikeTimes":5})"}};
    user.ParseData(&saved);
    EXPECT_EQ(user.TodayData.PlayKlondikeTimes, 0);
    EXPECT_EQ(user.Context.ScoreInThisWeek, 0);
    EXPECT_EQ(user.Context.CalculateScoreBeginTime, DateTime(2024, 5, 12));
}

TEST_F(PlayerRecord, BlacklistTakesPurchasesAway) {
    UserInfo user;
    const ValueMap saved = {
        {"InBlacklist", true}, {"PurchasedHistory", "a,b"}, {"Costs", "4.99"}, {"RemoveAds", true}};
    // The flag outweighs the rest of the same save: two purchases, their cost and RemoveAds are
    // there, and still nothing counts as bought.
    user.ParseData(&saved);
    EXPECT_TRUE(user.PurchasedHistory().empty());
    EXPECT_FALSE(user.Purchased());
    EXPECT_FALSE(user.RemoveAds);
}

TEST_F(PlayerRecord, BalancesStopAtTheirLimits) {
    struct Case {
        int balance, add, result;
    };
    // Coins, gems and score share one rule: the result stays between 0 and INT_MAX. INT_MAX - 1
    // plus 5 would overflow as a plain int sum, so the limit has to be applied without one.
    for (const auto& [balance, add, result] :
         {Case{100, -300, 0}, {100, -100, 0}, {INT_MAX - 1, 5, INT_MAX}, {0, INT_MIN, 0}, {100, 23, 123}}) {
        UserInfo user;
        user.SetCoins(balance);
        user.AddCoins(add);
        EXPECT_EQ(user.Coins(), result) << balance << " and " << add;
        user.SetGems(balance);
        user.AddGems(add);
        EXPECT_EQ(user.Gems(), result) << balance << " and " << add;
        user.SetScore(balance);
        user.AddScore(add);
        EXPECT_EQ(user.Score(), result) << balance << " and " << add;
    }
}

TEST_F(PlayerRecord, CountsToolsAndTimes) {
    UserInfo user;
    std::string told;
    // Keeps the first argument of the message, which names the tool whose count has changed.
    MessageHub::Instance().AddListener(
        MessageId::FreeToolTimesChanged,
        MessageHub::Callback([&](const Args& data) { told = Arg<std::string>(data, 0); }));
    user.AddFreeTool("WildCard", 1);
    EXPECT_TRUE(user.HasFreeTool());
    // 1 - 3 gives -2: a tool can be owed, unlike coins, and a count below zero does not make
    // HasFreeTool true.
    user.AddFreeTool("WildCard", -3);
    EXPECT_EQ(user.GetFreeToolTimes("WildCard"), -2);
    EXPECT_EQ(told, "WildCard");
    EXPECT_FALSE(user.HasFreeTool());
    user.SetCoins(40);
    // "Coin" is no tool with a count of its own; asking for it gives the coin balance.
    EXPECT_EQ(user.GetFreeToolTimes("Coin"), 40);

    user.AddTimes("OpenStore", -1);
    EXPECT_EQ(user.GetTimes("OpenStore"), 0);
    user.AddTimes("OpenStore", 1);
    // Times stop at 0, so 1 - 5 leaves 0 and not -4.
    user.AddTimes("OpenStore", -5);
    EXPECT_EQ(user.GetTimes("OpenStore"), 0);
}

TEST_F(PlayerRecord, NamesThePlayer) {
    UserInfo user;
    user.UserId = "12345";
    // Without a Facebook id the name is "ID" and at most the last eight characters of UserId:
    // 12345 is shown whole, while abcdefghijkl is cut to efghijkl.
    EXPECT_EQ(user.Name(), "ID12345");
    user.UserId = "abcdefghijkl";
    user.SetFacebookInfo("77", "");
    EXPECT_EQ(user.Name(), "77");
    user.ClearFacebookInfo();
    EXPECT_EQ(user.Name(), "IDefghijkl");
}

TEST_F(PlayerRecord, WeekBeginsOnSunday) {
    struct Case {
        DateTime today, begun, begins;
        int score;
    };
    const DateTime sunday(2024, 5, 12), wednesday(2024, 5, 15), nextSunday(2024, 5, 19);
    // Saturday, 11 May belongs to the week before, so its score is gone by Wednesday. A week begun
    // on 12 May ends when 19 May comes, and one begun today keeps its 50 points.
    for (const auto& [today, begun, begins, score] : {
             Case{wednesday, sunday, sunday, 50},
             {wednesday, DateTime(2024, 5, 11), sunday, 0},
             {nextSunday, sunday, nextSunday, 0},
             {nextSunday, nextSunday, nextSunday, 50},
         }) {
        Travel(today);
        UserContext week;
        week.ScoreInThisWeek = 50;
        week.CompletedLevelsInThisWeek = 4;
        week.CalculateScoreBeginTime = begun;
        week.CheckUserContext();
        EXPECT_EQ(week.CalculateScoreBeginTime, begins) << today.ToString();
        EXPECT_EQ(week.ScoreInThisWeek, score) << today.ToString();
        // Only the score starts again with a new week; the level count stays at 4 in all four
        // cases.
        EXPECT_EQ(week.CompletedLevelsInThisWeek, 4);
    }
}

TEST_F(PlayerRecord, WeekForgetsOldDays) {
    UserContext week;
    // Entries reach back 30 days: 15 April is just kept and 14 April, 31 days ago, is dropped. The
    // negative score and the "x" go too. The last comma of the result stands before an empty list
    // of levels.
    week.LoadData("120,3,2024-05-12,2024-04-14:5|2024-04-15:6|2024-05-13:-1|2024-05-14:x|2024-05-15:7");
    EXPECT_EQ(week.ToString(), "120,3,2024-05-12,2024-04-15:6|2024-05-15:7,");
}

TEST_F(PlayerRecord, DayBeginsWithTheNextLaunch) {
    for (const int daysLater : {0, 1}) {
        Travel(DateTime(2024, 5, 15, 23));
        UserInfo user;
        user.TodayData.CompletedLevels = 9;
        const ValueMap saved = *user.GetSaveData();
        // The saved evening is read half an hour later or a day and half an hour later. What
        // counts is the calendar date, so the 9 levels last only in the first case.
        Travel(DateTime(2024, 5, 15 + daysLater, 23, 30));
        UserInfo next;
        next.ParseData(&saved);
        EXPECT_EQ(next.TodayData.CompletedLevels, daysLater ? 0 : 9);
    }
}

TEST_F(PlayerRecord, SundaysAndCloudKeys) {
    EXPECT_EQ(CommHelper::GetSunDay(-1), DateTime(2024, 5, 12));
    Travel(DateTime(2024, 5, 19, 12));
    // On a Sunday, -1 goes back a full week to 12 May while 0 is the day itself, with the noon
    // hour taken off.
    EXPECT_EQ(CommHelper::GetSunDay(-1), DateTime(2024, 5, 12));
    EXPECT_EQ(CommHelper::GetSunDay(0), DateTime(2024, 5, 19));
    // Only the Facebook key gets a prefix; the other account type uses its id unchanged.
    EXPECT_EQ(CommHelper::Getkey(AccountType::Facebook, "123"), "fb_123");
    EXPECT_EQ(CommHelper::Getkey(AccountType::Goolge, "123"), "123");
}

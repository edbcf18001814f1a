/*
 * Tests the rounds of the group leaderboard, the names and pictures that strangers send, and the
 * gifts of the mailbox. The rules of rounds are called directly with fixed dates and boards, while
 * the managers are put into a state through their Context, given one call and then asked for their
 * new state. Player, configuration, network time and scene are shared by the whole program, so
 * several tests put back what they changed. Managers that listen for logins are kept alive beyond
 * their test.
 */
#include <algorithm>
#include <list>

#include "engine/graphics/pixels.h"
#include "engine/scene/scene.h"
#include "framework/core/flow/task_manager.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/network_time.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "online/cloud/social/head_picture.h"
#include "online/leaderboards/board_text.h"
#include "online/leaderboards/group_leaderboard_manager.h"
#include "online/mailbox/system_message_manager.h"
#include "online/service/round_people.h"
#include "tests/game_data/game_test.h"

namespace Game {

// ---- the rules of rounds

TEST(Rounds, RestBetweenEachOther) {
    const DateTime wednesday(2024, 5, 15, 22);
    struct Case {
        int days;
        bool mayBegin;
    };
    // A round that ended on Wednesday keeps Thursday free and lets the next begin on Friday. From
    // Thursday to Friday a single day is enough, but the same Friday is still too early.
    for (const auto [days, mayBegin] : {Case{0, false}, {1, false}, {2, true}, {3, true}})
        EXPECT_EQ(GroupRules::HasRested(wednesday, wednesday.AddDays(days)), mayBegin) << days;
    EXPECT_TRUE(GroupRules::HasRested(wednesday.AddDays(1), wednesday.AddDays(2)))
        << "at the end of the week";
    EXPECT_FALSE(GroupRules::HasRested(wednesday.AddDays(2), wednesday.AddDays(2)));
}

// The code is no plain count: with the flag set, 1 becomes 0 while 3 stays 3, and without it 1
// stays 1 while 3 becomes 4. No round at all is "-1".
TEST(Rounds, AreCountedForTheCloud) {
    EXPECT_EQ(GroupRules::StatusCode(0, false), "-1");
    EXPECT_EQ(GroupRules::StatusCode(1, true), "0");
    EXPECT_EQ(GroupRules::StatusCode(1, false), "1");
    EXPECT_EQ(GroupRules::StatusCode(3, true), "3");
    EXPECT_EQ(GroupRules::StatusCode(3, false), "4");
}

// "a" and "me" both have 5 stars, and "a" stood first, so it stays ahead. Equal scores don't share
// a rank: "me" gets 3.
TEST(Rounds, KeepTheOrderOfTies) {
    GroupBoard board(3);
    board[0] = {.Id = "a", .Name = "", .Image = "", .Score = 5};
    board[1] = {.Id = "b", .Name = "", .Image = "", .Score = 9};
    board[2] = {.Id = "me", .Name = "", .Image = "", .Score = 5};
    GroupRules::Order(board);
    EXPECT_EQ(board[0].Id, "b");
    EXPECT_EQ(board[1].Id, "a");
    EXPECT_EQ(board[2].Rank, 3);
}

TEST(Rounds, LetNobodyLoseStars) {
    GroupBoard board;
    GroupRules::AddVirtualUser(board, GroupRules::VirtualUserCount, {"one", "two"});
    // Advance is called in half hours and beyond the 12 it is given, so that neither small steps
    // nor the time after the end may take stars away.
    for (double hour = 0; hour <= 14; hour += 0.5) {
        const GroupBoard before = board;
        GroupRules::Advance(board, hour, 12);
        for (size_t i = 0; i < board.size(); ++i) EXPECT_GE(board[i].Score, before[i].Score) << hour;
    }
    EXPECT_GE(std::ranges::max(board, {}, &GroupLeaderBoardEntity::Score).Score, 36 * 6 - 30);

    const DateTime begin(2026, 1, 5, 18, 0, 0, DateTimeKind::Utc);
    for (const char* person : {"seed_01", "seed_10", "seed_19"}) {
        int before = 0;
        for (int hour = 0; hour < 48; ++hour) {
            const int now = Cloud::RoundPeople::Stars(person, begin, begin.AddHours(hour));
            EXPECT_GE(now, before) << person << " after " << hour << " hours";
            // Stars may still grow up to hour 36; from hour 37 on each value must equal the one
            // before.
            EXPECT_TRUE(hour <= 36 || now == before) << person << " plays on";
            before = now;
        }
    }
}

// ---- the manager, without a cloud

class RoundWithoutCloud : public GameTest {};

TEST_F(RoundWithoutCloud, RestsAndPaysNothing) {
    GroupLeaderboardManager& rounds = *new GroupLeaderboardManager;  // it goes on listening for logins
    // Only the "5" is taken over: "-1" and the empty text leave the count alone, and so does the
    // "9" further down, once a round has started.
    rounds.Synachronize("5");
    rounds.Synachronize("-1");
    rounds.Synachronize("");
    EXPECT_EQ(rounds.Context.StartTimes, 5);
    rounds.Initial({.TotalUsers = 30, .RenewInterval = 10, .LevelInterval = 2});
    EXPECT_TRUE(rounds.HasStart());
    EXPECT_FALSE(rounds.IsRunning());
    EXPECT_EQ(rounds.CollectReward(), nullptr);
    rounds.Synachronize("9");
    EXPECT_EQ(rounds.Context.StartTimes, 5) << "not while it runs";
}

TEST_F(RoundWithoutCloud, BeginsAtItsLevelAndDate) {
    ConfigHelper& config = ConfigHelper::Instance();
    config.GroupLeaderboardStartLevel = 20;
    struct Case {
        int level;
        double daysToGo;
        bool begins;
    };
    // A list leaves its elements where they are when it grows, which a vector would not, so
    // whoever listens through a manager's address still finds it after the next emplace_back.
    static std::list<GroupLeaderboardManager> listening;  // for logins, to the end of the program
    for (const auto [level, daysToGo, begins] : {Case{19, 0, false}, {20, 1, false}, {20, 0, true}}) {
        GroupLeaderboardManager& rounds = listening.emplace_back();
        UserInfo::Instance().SetLevel(level);
        config.DisplayLeaderboardDate = GameContext::UtcNow().AddDays(daysToGo);
        rounds.Start();
        EXPECT_EQ(rounds.HasStart(), begins) << level;
    }
}

TEST_F(RoundWithoutCloud, ComesBackAfterSomeLevelsWhileThereAreAny) {
    GameContext::KnowInternetTime = true;
    for (const int level : {1, 2, 3, 4}) GameData::Instance().LevelConfig[level] = {};
    struct Case {
        int lastOver, level;
        bool begins;
    };
    static std::list<GroupLeaderboardManager> listening;  // for logins, to the end of the program
    // With an interval of 2, a round over at level 1 lets the next begin at 3 but not at 2. At
    // level 4, the last in the table, no further level could be played, so it begins without
    // waiting.
    for (const auto [lastOver, level, begins] : {Case{1, 2, false}, {1, 3, true}, {4, 4, true}}) {
        GroupLeaderboardManager& rounds = listening.emplace_back();
        rounds.Context.Status = GroupLeaderBoardStatus::Over;
        rounds.Context.LastOverLevel = lastOver;
        UserInfo::Instance().SetLevel(level);
        rounds.Initial({.TotalUsers = 30, .RenewInterval = 10, .LevelInterval = 2});
        EXPECT_EQ(rounds.HasStart(), begins) << "at level " << level;
    }
    GameData::Instance().LevelConfig.clear();
    GameContext::KnowInternetTime = false;
}

TEST_F(RoundWithoutCloud, BeginsAnewAfterAClockThatWasAhead) {
    GameContext::KnowInternetTime = true;
    Engine::Scene::Current().Create("Tasks").Add<TaskManager>();
    using enum GroupLeaderBoardStatus;
    static std::list<GroupLeaderboardManager> listening;
    for (const auto status : {Started, Completed, Over}) {
        GroupLeaderboardManager& rounds = listening.emplace_back();
        rounds.Context.Status = status;
        // A begin 300 days ahead can't be true, so whatever the status was, the round must start
        // afresh from now. The new begin is compared with a second reading of the clock without
        // tolerance, which needs a clock that doesn't move in between.
        rounds.Context.BeginTime = GameContext::Now().AddDays(300);
        rounds.Context.EndTime = rounds.Context.BeginTime.AddHours(36);
        rounds.Initial({.TotalUsers = 30, .RenewInterval = 10, .LevelInterval = 2});
        rounds.CheckStatus();
        EXPECT_EQ(rounds.Context.Status, Started) << EnumName(status);
        EXPECT_EQ(rounds.Context.BeginTime, GameContext::Now());
    }
    TaskManager::Instance()->Remove("GroupLeaderboardManager");
    GameContext::KnowInternetTime = false;
}

TEST_F(RoundWithoutCloud, EndsByTheClockOfOthers) {
    // Answers within the call itself, so the status can be checked as soon as CheckEnd returns.
    struct : INetworkTime {
        std::optional<DateTime> time;
        void GetInternetTime(TimeAnswer answer) override { answer(time); }
    } network;
    INetworkTime::Use(network);
    Engine::Scene::Current().Create("Tasks").Add<TaskManager>();
    GroupLeaderboardManager rounds;
    const DateTime end = rounds.Context.EndTime = GameContext::Now();
    using enum GroupLeaderBoardStatus;
    struct Case {
        std::optional<DateTime> time;
        GroupLeaderBoardStatus status;
    };
    // Without an answer the status stays Completed. One second before the end the round goes back
    // to Started, and at the very second of the end the reward is due.
    for (const auto& [time, status] :
         {Case{{}, Completed}, {end.AddSeconds(-1), Started}, {end, WaitReward}}) {
        rounds.Context.Status = Completed;
        network.time = time;
        rounds.CheckEnd();
        EXPECT_EQ(rounds.Context.Status, status);
    }
    // The local network dies with this test, so one that lasts as long as the program takes its
    // place.
    static INetworkTime none;
    INetworkTime::Use(none);
    TaskManager::Instance()->Remove("GroupLeaderboardManager");
}

TEST_F(RoundWithoutCloud, KnowsThePlayerByHisNewKey) {
    GroupLeaderboardManager rounds;
    UserInfo& user = UserInfo::Instance();
    user.UserId = "computer";
    // The same manager goes through logging in, changing accounts and logging out. Each time there
    // must be one entry under the present key, not a second beside the old one.
    for (const char* account : {"", "1", "2", ""}) {
        user.FacebookId = account;
        ASSERT_EQ(rounds.GetData().size(), 1u) << account;
        EXPECT_EQ(rounds.GetData().front().Id, UserInfoEx::GetKey(user));
    }
}

// ---- what strangers send

TEST(Strangers, AreShownInOneShortLine) {
    EXPECT_EQ(ShownName("Ann", 25), "Ann");
    EXPECT_EQ(ShownName(std::string(30, 'x'), 25).size(), 25u);
    EXPECT_EQ(ShownName("a\nb\tc", 25), "a b c");
    EXPECT_EQ(ShownName("<color=#FF0000>me", 25).find('<'), std::string::npos);
    EXPECT_EQ(ShownName("日本語", 2), "日本");
    // Each picture counts for more than one, or both would fit into 3. The second is left out
    // whole, not cut within its bytes.
    EXPECT_EQ(ShownName("🎴🎴", 3), "🎴") << "never half a letter";
}

TEST(Strangers, SendPicturesOrNothing) {
    const auto png = EncodePng(Pixels(900, 300));
    const std::string small = HeadPicture({png.begin(), png.end()});
    const Pixels kept = DecodePicture({reinterpret_cast<const uint8_t*>(small.data()), small.size()});
    EXPECT_EQ(kept.width, 200);
    EXPECT_EQ(kept.height, 200);
    const auto gigantic = EncodePng(Pixels(5000, 2));
    // Refused are an empty file, a web page, a picture cut off after 60 bytes and one 5000 pixels
    // wide.
    for (const std::string& file :
         {std::string(), std::string("<html>"), std::string(png.begin(), png.begin() + 60),
          std::string(gigantic.begin(), gigantic.end())})
        EXPECT_ANY_THROW(HeadPicture(file)) << file.size();
}

// ---- the mailbox

class Mailbox : public GameTest {
protected:
    // The defaults describe a player in need, so that each case names just what it changes. A
    // negative daysSincePurchase means no purchase, and the date then stays unset.
    struct Player {
        int opens = 10, level = 5, coins = 100;
        double daysSinceGift = 4;
        int daysSincePurchase = -1;
    };
    // What waits for him after a start.
    static int GiftFor(const Player& player) {
        ConfigHelper::Instance().EnableLocalSystemReward = true;
        UserInfo& user = UserInfo::Instance();
        user.OpenGameTimes = player.opens;
        user.SetLevel(player.level);
        user.SetCoins(player.coins);
        user.LastPurchaseDate.reset();
        if (player.daysSincePurchase >= 0)
            user.LastPurchaseDate = GameContext::Today().AddDays(-player.daysSincePurchase);
        static SystemMessageManager* mailbox = nullptr;  // the save store keeps every one
        mailbox = new SystemMessageManager;
        mailbox->Context.HasLoadSaveData = true;
        mailbox->Context.LatestRewardTime = GameContext::Now().AddDays(-player.daysSinceGift);
        mailbox->Start();
        return mailbox->NumberOfRewards() == 0 ? 0 : mailbox->Context.Rewards.front().RewardQuantity;
    }
};

TEST_F(Mailbox, HelpsThoseInNeed) {
    EXPECT_EQ(GiftFor({.opens = 1}), 50);
    EXPECT_EQ(GiftFor({.opens = 4, .daysSinceGift = 1.1}), 200);
    // A purchase 29 days ago still brings 300 after 1.1 days. One of 30 days ago no longer counts,
    // and for players without a recent purchase 2.5 days are too short a wait while 3 are enough.
    EXPECT_EQ(GiftFor({.daysSinceGift = 1.1, .daysSincePurchase = 29}), 300);
    EXPECT_EQ(GiftFor({.daysSinceGift = 2.5, .daysSincePurchase = 30}), 0);
    EXPECT_EQ(GiftFor({.daysSinceGift = 3}), 600);
    EXPECT_EQ(GiftFor({.daysSinceGift = -300}), 600) << "the clock was ahead";
    EXPECT_EQ(GiftFor({.coins = 101}), 0);
    EXPECT_EQ(GiftFor({.level = 4}), 0);
    EXPECT_EQ(GiftFor({.opens = 4, .daysSinceGift = 0.9}), 0);
}

TEST_F(Mailbox, GivesEachGiftOnce) {
    SystemMessageManager mailbox;
    mailbox.Context.Rewards.resize(2);
    mailbox.Context.Rewards[0].Id = "a";
    mailbox.Context.Rewards[1].Id = "b";
    // The argument lies in the very list that CollectReward shortens, so the method must be done
    // with it before erasing it. The id stays known afterwards.
    mailbox.CollectReward(mailbox.Context.Rewards[0]);
    EXPECT_EQ(mailbox.Context.Rewards.size(), 1u);
    EXPECT_TRUE(mailbox.Context.ExistReward("a"));
    EXPECT_FALSE(mailbox.Context.ExistReward("c"));
}

}  // namespace Game

/*
 * Exercises helpers for dates, events, rewards, ads, the store, new players, quitting, music and
 * counting labels. Most tests set fields on the shared UserInfo or ConfigHelper, call a helper and
 * look at what it left behind. Events sent on the way are gathered by a listener that the fixture
 * adds. The ad and activity services are stubs that record what they were asked, so a test answers
 * an ad itself, through the callback the stub has kept.
 */
#include "engine/motion/routine.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "engine/widgets/text.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/event_log.h"
#include "framework/ui/sound_manager.h"
#include "framework/ui/widgets/fps_script.h"
#include "framework/ui/yq_text.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/comm_outside.h"
#include "game/data/extension_method.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/activities.h"
#include "game/data/services/ads.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "tests/game_data/game_test.h"

using namespace Game;

namespace {

class Facade : public GameTest {
protected:
    Facade() {
        EventLog::Instance().OnEvent.push_back([this](const EventEntity& event) { events.push_back(event); });
    }

    UserInfo& user = UserInfo::Instance();
    ConfigHelper& config = ConfigHelper::Instance();
    std::vector<EventEntity> events;
};

// Nothing closes the ad by itself. The parameter is kept so that a test can call AfterAdClose with
// a reward or without one, and as often as it likes.
struct Ads final : IMobileAdsHelper {
    bool EnableShowRewardedAd() override { return ready; }
    void ShowRewardedAd(const AdInputParameter& parameter) override { shown = parameter; }
    bool ready = true;
    AdInputParameter shown;
};

struct Activities final : IGameActivities {
    void StartActivity(GameActivityCategory category, int minutes) override { started = {category, minutes}; }
    std::pair<GameActivityCategory, int> started;
};

}  // namespace

TEST_F(Facade, DaysAreCountedFrom2000) {
    using ExtensionMethod::ToInt;
    // The time of day doesn't count: a minute before midnight is still day 0.
    EXPECT_EQ(ToInt(DateTime(2000, 1, 1, 23, 59)), 0);
    // 22 years of 365 days make 8030, and the leap days of 2000, 2004, 2008, 2012, 2016 and 2020
    // bring it to 8036.
    EXPECT_EQ(ToInt(DateTime(2022, 1, 1)), 8036);
    EXPECT_EQ(ToInt(DateTime(1999, 12, 31)), -1);
    EXPECT_EQ(ExtensionMethod::ToDate(8036), DateTime(2022, 1, 1));
}

TEST_F(Facade, EventsTellTheMeasuredFrameRate) {
    Scene::Current().Root().Add<FPSScript>().FPS = 42;
    GameTime::Advance(0.1);
    const EventEntity event = CommHelper::CreateEventEntity("", EventCategory::OpenApp, "", "", "");
    EXPECT_EQ(event.Parameters().at("FPS").ToString(), "42");
}

TEST_F(Facade, GivesRewards) {
    Activities activities;
    IGameActivities::Use(activities);
    // Amounts of zero or less give nothing, so WildCard is absent from the free tools. Theme and
    // Star don't become tools either, and Star leaves the score alone. InfinityTicket isn't stored
    // but starts the free play activity, its amount being the minutes.
    ExtensionMethod::GiveReward({{"Coin", 0},
                                 {"Gem", 5},
                                 {"Theme", 1},
                                 {"Star", 3},
                                 {"Ticket", 2},
                                 {"WildCard", -1},
                                 {"InfinityTicket", 30}});
    EXPECT_EQ(user.Coins(), 0);
    EXPECT_EQ(user.Gems(), 5);
    EXPECT_EQ(user.Score(), 0);
    EXPECT_EQ(ExtensionHelper::ToStr(user.FreeToolTimes()), "Ticket:2");
    EXPECT_EQ(activities.started, std::pair(GameActivityCategory::FreePlayActivity, 30));

    IAP::ProductEntity product;
    product.Tools = {{"WildCard", 2}, {"Coin", 100}};
    EXPECT_EQ(ExtensionMethod::GetRewards(product), (Rewards{{"WildCard", 2}, {"Coin", 100}}));
    // The product's own coins replace those among its tools and are not added to them: 500, not
    // 600.
    product.Coins = 500;
    EXPECT_EQ(ExtensionMethod::GetRewards(product), (Rewards{{"WildCard", 2}, {"Coin", 500}}));
}

TEST_F(Facade, RewardedAdsHaveADailyLimit) {
    EXPECT_FALSE(CommHelper::EnabledShowRewardAd()) << "no ads without an ad service";
    Ads ads;
    IMobileAdsHelper::Use(ads);
    // One short of the limit of 50, so that a single rewarded view uses up the day.
    user.TodayData.WatchRewardAdTimes = 49;
    EXPECT_TRUE(CommHelper::EnabledShowRewardAd());
    std::string earned = "unanswered";
    const auto answer = [&](const std::optional<RewardInfo>& reward) {
        earned = reward ? reward->RewardType : "";
    };
    EXPECT_TRUE(CommHelper::WatchRewardAd("Home", answer));
    EXPECT_EQ(ads.shown.RewardQuantity, 1000);
    ads.shown.AfterAdClose(std::nullopt);
    EXPECT_EQ(earned, "");
    EXPECT_TRUE(CommHelper::EnabledShowRewardAd()) << "an ad closed early doesn't count";
    ads.shown.AfterAdClose(RewardInfo{"Coin", 1000});
    EXPECT_EQ(earned, "Coin");
    EXPECT_FALSE(CommHelper::EnabledShowRewardAd());

    // With the count back at zero the daily limit can't be the reason any more. What refuses now
    // is the interval: 59 seconds have passed of 60.
    user.TodayData.WatchRewardAdTimes = 0;
    config.ShowRewardedAdInterval = 60;
    user.LastShowRewardAdTime = GameContext::Now().AddSeconds(-59);
    EXPECT_FALSE(CommHelper::EnabledShowRewardAd());
    // The stub's last callback is called again for each view. The sixteenth sends no event, since
    // the last one stays that of the fifteenth.
    for (int view = 1; view <= 16; ++view) ads.shown.AfterAdClose(RewardInfo{"Coin", 1000});
    EXPECT_EQ(events.size(), 6u) << "milestones";
    EXPECT_EQ(events.back().SubCategory, "RewardedVideo15");
}

TEST_F(Facade, ExtrasForAdsAreNotOfferedToThosePayingNorAllDay) {
    Ads ads;
    IMobileAdsHelper::Use(ads);
    EXPECT_TRUE(UserInfoEx::ShouldWatchAd(user));
    user.TodayData.WatchRewardAdTimes = 15;
    EXPECT_FALSE(UserInfoEx::ShouldWatchAd(user));
    // Back to zero, so that the purchase alone explains the second refusal.
    user.TodayData.WatchRewardAdTimes = 0;
    user.Purchase("gems", *Decimal::Parse("0.99"));
    EXPECT_FALSE(UserInfoEx::ShouldWatchAd(user));
}

TEST_F(Facade, StoreThatCannotOpenAnswersAtOnce) {
    // A blacklisted player gets no store. The callback still has to come, as cancelled and before
    // OpenStore() returns, and the visit isn't counted.
    user.AddBlacklist();
    bool wasCancelled = false;
    CommHelper::OpenStore(true, [&](bool cancelled, const PageData&) { wasCancelled = cancelled; });
    EXPECT_TRUE(wasCancelled);
    EXPECT_EQ(user.GetTimes("OpenStore"), 0);
}

TEST_F(Facade, NewPlayerGetsWhatIsMissing) {
    // The first opening brings the starting coins, a name, and the Facebook picture where there is
    // no other.
    user.OpenGameTimes = 1;
    user.FacebookHeadImage = "https://example.com/me.jpg";
    UserInfoEx::SetUserDefaultInfo(user);
    EXPECT_EQ(user.Coins(), 20000);
    EXPECT_FALSE(user.UserName.empty());
    EXPECT_EQ(user.HeadImage, "https://example.com/me.jpg");

    // From the second opening on, coins are left alone, even when the player has almost none.
    user.OpenGameTimes = 2;
    user.SetCoins(5);
    UserInfoEx::SetUserDefaultInfo(user);
    EXPECT_EQ(user.Coins(), 5);

    user.UserId = "u1";
    EXPECT_EQ(UserInfoEx::GetKey(user), "u1");
    // A Facebook id goes before the user id, with a prefix that tells the two kinds of key apart.
    user.FacebookId = "123";
    EXPECT_EQ(UserInfoEx::GetKey(user), "fb_123");
}

TEST_F(Facade, QuitsOnce) {
    // PlayTime is given in minutes, so 90 seconds become 1.5.
    user.OpenTime = GameContext::Now().AddSeconds(-90);
    CommHelper::QuitApp();
    CommHelper::QuitApp();
    // The second call must add no event. ASSERT stops the test here, as reading events[0] from an
    // empty list would be undefined.
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0].Parameters().at("PlayTime"), Value(1.5));
    EXPECT_FALSE(GameContext::IsPlaying);
}

TEST_F(Facade, HomeMusicWaitsForThePlayersReturn) {
    auto& sounds = Scene::Current().Create("Sounds").Add<SoundManager>();
    const auto on = [] { return true; };
    // Fills SoundList, which the sound manager is given on the next line.
    config.Initial();
    sounds.Initial(config.SoundList, nullptr, on, on);
    // Every sound has a child node of its own, so the names of the children tell what is there, in
    // order and each followed by a space.
    const auto playing = [&] {
        std::string ids;
        for (const auto& source : sounds.GetNode().Children()) ids += source->name + " ";
        return ids;
    };
    // Kept to compare addresses later: the home music stays as a node behind the game's music, and
    // coming back must find this same node.
    const Node* home = sounds.GetNode().Children()[0].get();
    CommHelper::ChangeBackgroundMusic();
    EXPECT_EQ(playing(), "sound_bkg_home ") << "it plays already";
    CommHelper::ChangeBackgroundMusicById("bkg_game_1");
    EXPECT_EQ(playing(), "sound_bkg_home sound_bkg_game_1 ");
    CommHelper::ChangeBackgroundMusicById("bkg_home");
    EXPECT_EQ(playing(), "sound_bkg_home ");
    EXPECT_EQ(sounds.GetNode().Children()[0].get(), home) << "resumed, not started again";
    CommHelper::StopBackgroundMusic();
    EXPECT_EQ(playing(), "");
    CommHelper::ChangeBackgroundMusic();
    EXPECT_EQ(playing(), "sound_bkg_home ");
}

TEST_F(Facade, NumbersCountUpToTheirGoal) {
    struct Case {
        int from, to;
        float duration;
        const char *first, *halfway, *last;
    };
    // A start of -1 means counting on from what the label shows, here 20, so halfway to 50 is 35.
    // Equal numbers leave the text as it was, a duration of zero goes straight to the goal, and 4
    // to 5 has no number in between.
    for (const auto& [from, to, duration, first, halfway, last] : {
             Case{100, 200, 1, "+101", "+150", "+200"},
             {200, 100, 1, "+199", "+150", "+100"},
             {-1, 50, 1, "+21", "+35", "+50"},
             {4, 5, 1, "+5", "+5", "+5"},
             {5, 5, 1, "+20", "+20", "+20"},
             {0, 90, 0, "+90", "+90", "+90"},
         }) {
        auto& label = Scene::Current().Create("Label").Add<YQText>();
        label.GetNode().GetOrAdd<Engine::Text>();
        label.SetText("+20");
        bool done = false;
        const auto count = Routines::Start(
            ExtensionMethod::DisplayToolNumAnim(&label, from, to, 0, duration, "+", [&] { done = true; }),
            nullptr, nullptr);
        // Both the clock and the game time move before the scene steps, so the routine finds the
        // new time whichever of them it reads.
        const auto pass = [&](double seconds) {
            clock.Advance(seconds);
            GameTime::Advance(seconds);
            Scene::Current().Step();
            return label.Text();
        };
        pass(0);
        // No time has passed yet, but the count has already taken one step towards its goal, up or
        // down.
        EXPECT_EQ(pass(0), first) << from << " to " << to;
        EXPECT_EQ(pass(0.5), halfway) << from << " to " << to;
        EXPECT_EQ(pass(0.5), last) << from << " to " << to;
        // The callback is due in every case, also when there was nothing to count.
        EXPECT_TRUE(done && count.Ended());
    }
}

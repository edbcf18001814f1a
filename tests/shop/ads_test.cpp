/*
 * Checks which rewarded ads the helper asks for, when it offers one, and that a request to show
 * one is answered once. The fixture gives the helper an AdMob network built on a fake kit. Every
 * ad the kit makes lands in `made`, in order of creation, and the tests play the platform by
 * firing that ad's callbacks. Pass moves the clocks by hand, so timeouts of minutes need no real
 * waiting.
 */
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "framework/core/flow/thread_manager.h"
#include "shop/ads_purchases/ads/admob_network.h"
#include "shop/ads_purchases/ads/mobile_ads_helper.h"
#include "tests/game_data/game_test.h"

using namespace Game;
using namespace Pellam::Ads;

namespace {

struct FakeAd final : FullScreenAd {
    explicit FakeAd(std::string unitId) : unitId(std::move(unitId)) {}
    void Load() override {}
    bool IsLoaded() const override { return loaded; }
    void Show() override { shown = true; }
    void Answer(bool works) {
        // `loaded` is set before the callback, so that whoever asks IsLoaded from inside it gets
        // the new state.
        loaded = works;
        works ? Callbacks.Loaded() : Callbacks.FailedToLoad("none");
    }
    const std::string unitId;
    bool loaded = false, shown = false;
};

// Its ads do what the test tells them.
struct FakeKit final : AdKit {
    explicit FakeKit(std::vector<std::shared_ptr<FakeAd>>& made) : made(made) {}
    void Start(std::function<void()> completed) override { completed(); }
    std::shared_ptr<FullScreenAd> MakeFullScreen(AdType, const std::string& adUnitId) override {
        return made.emplace_back(std::make_shared<FakeAd>(adUnitId));
    }
    std::shared_ptr<BannerView> MakeBanner(const std::string&) override { return nullptr; }
    std::vector<std::shared_ptr<FakeAd>>& made;
};

class AdsTest : public GameTest {
protected:
    AdsTest() {
        ThreadManager::Instance();
        std::vector<std::unique_ptr<IAd>> networks;
        networks.push_back(std::make_unique<AdmobNetwork>(std::make_unique<FakeKit>(made)));
        ads.Initial(std::move(networks), {.RewardedAdUnits = {"a", "b"}});
    }

    // Clock, game time and scene move together in steps of a tenth of a second, because one big
    // jump would give the scene just a single step to act in.
    void Pass(double seconds) {
        for (; seconds > 0; seconds -= 0.1) {
            clock.Advance(0.1);
            GameTime::Advance(0.1);
            Scene::Current().Step();
        }
    }
    std::string Units(size_t from) const {
        std::string units;
        for (size_t i = from; i < made.size(); ++i) units += made[i]->unitId;
        return units;
    }
    // Shows the first ad; `answers` becomes what its request is told.
    FakeAd& Show() {
        made[0]->Answer(true);
        ads.ShowRewardedAd({"Test", "Coin", 500, [this](const std::optional<RewardInfo>& reward) {
                                // A missing reward is recorded as 0, which can't be mistaken for
                                // the 500 that Show asks for.
                                answers.push_back(reward ? reward->RewardQuantity : 0);
                            }});
        return *made[0];
    }

    std::vector<std::shared_ptr<FakeAd>> made;
    MobileAdsHelper& ads = MobileAdsHelper::Instance();
    std::vector<int> answers;
};

}  // namespace

TEST_F(AdsTest, AskingLoadsWhatIsMissing) {
    EXPECT_EQ(Units(0), "ab");
    EXPECT_FALSE(ads.EnableShowRewardedAd());
    EXPECT_EQ(made.size(), 2u) << "both still load";
    made[0]->Answer(false);
    EXPECT_FALSE(ads.EnableShowRewardedAd());
    EXPECT_EQ(Units(2), "a") << "the one that failed";
    made[1]->Answer(true);
    EXPECT_TRUE(ads.EnableShowRewardedAd());
    // made[2], the second "a", never gets an answer. After 61 seconds it no longer counts as
    // loading, so "a" is asked for again beside the emptied "b".
    Pass(61);
    made[1]->loaded = false;
    EXPECT_FALSE(ads.EnableShowRewardedAd());
    EXPECT_EQ(Units(3), "ab") << "a minute is enough";
}

TEST_F(AdsTest, OneAnswerForEveryRequest) {
    FakeAd& ad = Show();
    ad.Callbacks.Opening();
    ad.Callbacks.EarnedReward();
    ad.Callbacks.Closed();
    // The second Closed must bring neither another answer nor another load.
    ad.Callbacks.Closed();
    Pass(2);
    EXPECT_EQ(answers, std::vector{500});
    EXPECT_EQ(Units(2), "a") << "the next one loads";
}

TEST_F(AdsTest, ClosedEarlyEarnsNothing) {
    FakeAd& ad = Show();
    ad.Callbacks.Opening();
    ad.Callbacks.Closed();
    Pass(2);
    EXPECT_EQ(answers, std::vector{0});
}

TEST_F(AdsTest, SilentAdsKeepNobodyWaiting) {
    FakeAd& ad = Show();
    Pass(11);
    EXPECT_EQ(answers, std::vector{0});
    // The request was already answered with 0 during the 11 silent seconds, so this full round of
    // callbacks must add nothing to `answers`.
    ad.Callbacks.Opening();
    ad.Callbacks.EarnedReward();
    ad.Callbacks.Closed();
    Pass(2);
    EXPECT_EQ(answers, std::vector{0}) << "too late";
    made.back()->Answer(true);
    EXPECT_FALSE(ads.EnableShowRewardedAd()) << "the next one is not to be trusted yet";
    Pass(300);
    EXPECT_TRUE(ads.EnableShowRewardedAd());
}

TEST_F(AdsTest, WithoutAdsRewardsStayOnOffer) {
    made[0]->Answer(true);
    ads.RemoveAds();
    EXPECT_FALSE(ads.EnableShowInterstitialAd());
    EXPECT_TRUE(ads.EnableShowRewardedAd());
}

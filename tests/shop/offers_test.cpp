/*
 * Checks three kinds of shop offers: a piggy bank that fills with wins, a monthly pass with a free
 * and a gold track, and gift packages. Products go into GameData before the offer that sells them
 * starts. Purchases reach the managers as broadcasts on the MessageHub, Travel moves the calendar,
 * and calling Start again lets an offer look at its conditions anew. The managers are singletons,
 * so the tests look at the same objects that the broadcasts change.
 */
#include "engine/basics/json.h"
#include "engine/platform/settings.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/rewards/owed_rewards.h"
#include "shop/offers/monthly_pass/monthly_pass_manager.h"
#include "shop/offers/packages/gift_package_manager.h"
#include "shop/offers/piggy_bank/piggy_bank_manager.h"
#include "tests/game_data/game_test.h"

using namespace Game;

namespace {

// The caller shares the product with ProductList, so a test that changes it afterwards, such as
// setting Coins to 0, changes what the store sells. `price` must be text that Decimal can parse,
// because the result is dereferenced at once.
Product Sell(const char* id, const char* price, int coins) {
    const auto product = std::make_shared<IAP::ProductEntity>();
    product->ProductId = product->SkuId = id;
    product->Price = *Decimal::Parse(price);
    product->Coins = coins;
    GameData::Instance().ProductList.push_back(product);
    return product;
}

// By default this is a TriPeaks level won for the first time, the kind of result that fills the
// pig.
LevelCompletedData Result(bool won, bool first = true, GameCategory category = GameCategory::TriPeaks) {
    LevelCompletedData result;
    result.Category = category;
    result.IsSucess = won;
    result.IsFirstCompleted = first;
    return result;
}

class PigTest : public GameTest {
protected:
    PigTest() {
        Sell("piggy_bank", "4.99", 36000);
        UserInfo::Instance().SetLevel(40);
        // These hundred levels are all there are, which matters for a return that would fall
        // beyond them.
        for (int level = 1; level <= 100; ++level) GameData::Instance().LevelConfig[level] = {};
        Start();
    }
    void Start() {
        pig.Initial(
            {.ProductId = "piggy_bank", .LevelInterval = 50, .MaxCoins = 41000, .CoinIncreaseUnit = 2000});
    }
    PiggyBankManager& pig = PiggyBankManager::Instance();
};

class PassTest : public GameTest {
protected:
    PassTest() {
        Sell("gold_pass", "9.99", 0);
        ConfigHelper::Instance().MonthlyPassPointsPerWin = 2;
    }
    void Start() { pass.Initial({.ProductId = "gold_pass"}); }
    MonthlyPassManager& pass = MonthlyPassManager::Instance();
};

}  // namespace

TEST_F(PigTest, FillsWithNewLevelsOnly) {
    struct Case {
        LevelCompletedData result;
        int coins;
        bool full;
    };
    // The cases run on one pig and build on each other: the product's 36000 grows by 2000 to 38000
    // and then 40000, and the next step is cut from 42000 to the limit of 41000. A lost level, a
    // repeated one and one of Klondike leave it as it was.
    for (const auto& [result, coins, full] : {Case{Result(true), 38000, false},
                                              {Result(false), 38000, false},
                                              {Result(true, false), 38000, false},
                                              {Result(true, true, GameCategory::Klondike), 38000, false},
                                              {Result(true), 40000, false},
                                              {Result(true), 41000, true},
                                              {Result(true), 41000, true}}) {
        pig.AddLevel(result);
        EXPECT_EQ(pig.Context.CurrentCoin, coins);
        EXPECT_EQ(pig.Context.HasMaxedOut, full);
        EXPECT_EQ(pig.GetProduct()->Coins, coins) << "it sells what it shows";
    }
}

TEST_F(PigTest, ComesBackEmptyEnoughAfterItWasBought) {
    for (int i = 0; i < 5; ++i) pig.AddLevel(Result(true));
    pig.Context.HasPopup = true;
    MessageHub::Instance().Broadcast(MessageId::Purchase, {*pig.GetProduct()});
    EXPECT_EQ(pig.GetProduct(), nullptr);
    // Bought at level 40 with an interval of 50, the pig is due again at 90, so 89 is one level
    // too early.
    UserInfo::Instance().SetLevel(89);
    Start();
    EXPECT_FALSE(pig.HasStart());
    UserInfo::Instance().SetLevel(90);
    Start();
    ASSERT_TRUE(pig.HasStart());
    pig.AddLevel(Result(true));
    EXPECT_EQ(pig.Context.CurrentCoin, 38000);
    EXPECT_FALSE(pig.Context.HasPopup) << "it may offer itself again";
}

TEST_F(PigTest, WaitsForNoLevelThatDoesNotExist) {
    UserInfo::Instance().SetLevel(100);
    MessageHub::Instance().Broadcast(MessageId::Purchase, {*pig.GetProduct()});
    EXPECT_FALSE(pig.HasStart());
    // 100 + 50 would be level 150, which isn't configured, so the next Start brings the pig back
    // at once.
    Start();
    EXPECT_TRUE(pig.HasStart());
}

TEST_F(PigTest, BragsOnlyOfARealBonus) {
    const Product deal = Sell("deal_offer_1", "10", 10000);
    struct Case {
        int coins;
        const char* price;
        int bonus;
    };
    // The pig is measured against the deal's 10000 coins for the same money: 12100 are 21 percent
    // more. A lead of 20 percent still shows 0, and so does a price of 0 or a pig with fewer coins
    // than the deal.
    for (const auto& [coins, price, bonus] :
         {Case{12000, "10", 0}, {12100, "10", 21}, {20000, "10", 100}, {20000, "0", 0}, {5000, "10", 0}}) {
        pig.Context.CurrentCoin = coins;
        pig.Context.Product->Price = *Decimal::Parse(price);
        EXPECT_EQ(pig.GetPigyyDiscount(), bonus) << coins;
    }
    deal->Coins = 0;
    EXPECT_EQ(pig.GetPigyyDiscount(), 0);
}

TEST_F(PassTest, CountsStages) {
    using Progress = MonthlyPassManager::Progress;
    // The first number is the stage being worked on, the second the points already in it. Stages 1
    // and 2 take 1 point each and stage 3 takes 2, so 3 points mean stage 3 with 1 done. Stage 30
    // takes 29, and with 436 points the count moves on to 31, past the last stage.
    for (const auto& [points, stage] : {std::pair{0, Progress{1, 0}},
                                        {1, {2, 0}},
                                        {2, {3, 0}},
                                        {3, {3, 1}},
                                        {435, {30, 28}},
                                        {436, {31, 0}}})
        EXPECT_EQ(MonthlyPassManager::CalulateStage(points), stage) << points;
    int all = 0;
    for (int stage = 1; stage <= 30; ++stage) all += MonthlyPassManager::GetStageTotalProgress(stage);
    EXPECT_EQ(all, 436);
    EXPECT_EQ(pass.GetRewardInfo(MonthlyPassCategory::Free).size(), 30u);
    EXPECT_EQ(pass.GetRewardInfo(MonthlyPassCategory::Gold).size(), 31u);
}

TEST_F(PassTest, PaysEachStageOnceAndGoldOnlyToBuyers) {
    Start();
    pass.AddLevel(Result(true));
    pass.AddLevel(Result(false));
    pass.AddLevel(Result(true, false, GameCategory::Klondike));  // 4 points: three stages
    using enum MonthlyPassCategory;
    // Reward indexes start at 0, so three finished stages open 0, 1 and 2, while 3 stays closed.
    EXPECT_TRUE(pass.CanCollect(Free, 1));
    EXPECT_TRUE(pass.CanCollect(Free, 2));
    EXPECT_FALSE(pass.CanCollect(Free, 3));
    EXPECT_FALSE(pass.CanCollect(Gold, 0));
    pass.SetCollectedStageInfo(Free, 1);
    EXPECT_FALSE(pass.CanCollect(Free, 1));
    // A purchase time from this month is enough to open the gold track, without any purchase
    // message.
    pass.Synachronize(GameContext::Now());
    EXPECT_TRUE(pass.CanCollect(Gold, 0));
    EXPECT_FALSE(pass.CanCollect(Gold, 30));
    // With the 4 points from before this makes 436, the sum of all thirty stages.
    pass.AddProgress(432);
    EXPECT_TRUE(pass.CanCollect(Gold, 30)) << "the last reward comes with the last stage";
}

TEST_F(PassTest, EndsWithItsMonth) {
    Start();
    pass.Synachronize(DateTime(2024, 5, 1));
    pass.Synachronize({});
    EXPECT_TRUE(pass.Context.HasPurchased) << "an older copy takes nothing away";
    pass.AddLevel(Result(true));
    Travel(DateTime(2024, 5, 31, 23, 59, 59));
    EXPECT_TRUE(pass.HasStart());
    Travel(DateTime(2024, 6, 1));
    EXPECT_FALSE(pass.HasStart());
    // After the month's end a win counts for nothing, but the old 2 points stay until the next
    // Start clears them.
    pass.AddLevel(Result(true));
    EXPECT_EQ(pass.Context.TotlaProgress, 2);
    Start();
    EXPECT_EQ(pass.Context.TotlaProgress, 0);
    EXPECT_FALSE(pass.Context.HasPurchased);
    Travel(DateTime(2024, 5, 20));  // a clock that is behind
    pass.AddProgress(5);
    // The date now lies before the month the pass began in. That must not be taken for a new
    // month, or the 5 points would be wiped.
    pass.CheckResetContextInfo();
    EXPECT_EQ(pass.Context.TotlaProgress, 5);
}

TEST_F(PassTest, IsTheSameInAMonthThatComesTwice) {
    using enum MonthlyPassCategory;
    // With the internet time known, the clock is believed, which lets the last part of this test
    // reset the pass for an earlier month.
    GameContext::KnowInternetTime = true;
    Travel(DateTime(2024, 6, 1, 1));
    Start();
    MessageHub::Instance().Broadcast(MessageId::Purchase, {*pass.Context.Product});
    pass.AddProgress(2);
    pass.SetCollectedStageInfo(Free, 0);
    // The pass began on June 1 at 01:00. The first flight puts the date back to May 31, 18:00,
    // just seven hours earlier, and then June comes a second time. Neither may reset the pass or
    // offer a collected reward again.
    for (const DateTime flight : {DateTime(2024, 5, 31, 18), DateTime(2024, 6, 1, 2)}) {
        Travel(flight);
        MessageHub::Instance().Broadcast(MessageId::GetInternetTimeScucess, {});
        EXPECT_TRUE(pass.HasCollected(Free, 0));
        EXPECT_TRUE(pass.CanCollect(Gold, 0));
        EXPECT_EQ(pass.Context.EndTime, DateTime(2024, 6, 30, 23, 59, 59));
    }
    Travel(DateTime(2024, 5, 20));  // the clock had been wrong
    pass.CheckResetContextInfo();
    EXPECT_FALSE(pass.HasCollected(Free, 0));
    // The flag is static, so it is put back for the tests that follow.
    GameContext::KnowInternetTime = false;
}

TEST_F(PassTest, OwesWhatItsMonthLeftUncollected) {
    using enum MonthlyPassCategory;
    Start();
    MessageHub::Instance().Broadcast(MessageId::Purchase, {*pass.Context.Product});
    // The first five stages take 1, 1, 2, 3 and 4 points, which is exactly 11.
    pass.AddProgress(11);  // five stages
    pass.SetCollectedStageInfo(Free, 4);
    Travel(DateTime(2024, 9, 3));
    Start();
    ASSERT_TRUE(pass.Leftovers);
    const auto& left = pass.Leftovers->Rewards;
    EXPECT_EQ(left.at("Coin").RewardQuantity, 8000);
    EXPECT_EQ(left.at("RemoveThreeCards").RewardQuantity, 2) << "of both tracks";
    EXPECT_FALSE(left.contains("Gem")) << "it was collected";
    const auto owed = *OwedRewards::Instance().GetSaveData();
    EXPECT_EQ(owed.at("Coin"), Value(8000)) << "also when the game is killed now";
    EXPECT_FALSE(pass.Context.HasPurchased);

    // Nothing was earned in September, so October finds no new leftovers, and the old ones must
    // not come back.
    pass.Leftovers = nullptr;
    Travel(DateTime(2024, 10, 3));
    Start();
    EXPECT_FALSE(pass.Leftovers) << "paid once";
}

TEST_F(PassTest, SurvivesABadPieceInItsRecord) {
    // The record has no entry for HasPurchased; it has to follow from LastPurchaseTime.
    const ValueMap saved{{"Round", 3},
                         {"TotlaProgress", 7},
                         {"LastResetTime", "2024-05-02"},
                         {"GoldStageCollected", "3,,x,5"},
                         {"LastPurchaseTime", "2024-05-03"}};
    Settings::Instance().SetText("Game_Full_Data", WriteJson(ValueMap{{"MonthlyPassManager", saved}}));
    Start();
    EXPECT_EQ(pass.Context.GoldStageCollected, (std::set{3, 5}));
    EXPECT_EQ(pass.Context.TotlaProgress, 7);
    EXPECT_TRUE(pass.Context.HasPurchased);
}

TEST_F(GameTest, GiftPackagesTakeOnlyWhatIsStillToCome) {
    GiftPackageManager& packages = GiftPackageManager::Instance();
    // Two of the seven entries may stay. The others each fall out for a reason of their own: a
    // begin on the day before, no EndTime, no Price, nothing inside but an unknown tool, and an
    // entry that is no object at all.
    packages.ParseGiftPackage(R"([
        {"ProductId": "old", "SkuId": "s", "Price": 2, "Coins": 9, "BeginTime": "2024-05-14", "EndTime": "2024-06-01"},
        {"ProductId": "endless", "SkuId": "s", "Price": 2, "Coins": 9, "BeginTime": "2024-05-15"},
        {"ProductId": "free", "SkuId": "s", "Coins": 9, "BeginTime": "2024-05-15", "EndTime": "2024-05-20"},
        {"ProductId": "empty", "SkuId": "s", "Price": 2, "Tools": {"Unknown": 3}, "BeginTime": "2024-05-15", "EndTime": "2024-05-20"},
        {"ProductId": "good", "SkuId": "s", "Price": 2, "Coins": 9, "BeginTime": "2024-05-15", "EndTime": "2024-05-20"},
        {"ProductId": "good", "SkuId": "new", "Price": 2, "Coins": 9, "BeginTime": "2024-05-16", "EndTime": "2024-05-20"},
        "rubbish"])");
    ASSERT_EQ(packages.SpecialProductList.size(), 2u);
    EXPECT_EQ(packages.SpecialProductList[0].ProductId, "good");
}

TEST_F(GameTest, GiftPackagesEndWhenTheyAreBought) {
    Sell("starter", "1.99", 100)->ProductType = IAP::ProductType::StarterPackage;
    GiftPackageManager& packages = GiftPackageManager::Instance();
    packages.Initial({.CoinThreshold = 0, .Interval = 0, .ValidTime = 12, .ImageUri = ""});
    // Holding the product here keeps it alive after the manager has dropped it, so its id can
    // still be looked up below.
    const Product bought = packages.Current();
    ASSERT_TRUE(bought);
    MessageHub::Instance().Broadcast(MessageId::Purchase, {*Sell("other", "1.99", 100)});
    EXPECT_TRUE(packages.HasStart()) << "something else was bought";
    MessageHub::Instance().Broadcast(MessageId::Purchase, {*bought});
    EXPECT_FALSE(packages.HasStart());
    EXPECT_FALSE(packages.Context.CurrentGiftPackage);
    EXPECT_FALSE(GameData::Instance().GetProduct(bought->ProductId)) << "it has left the store";
}

TEST_F(GameTest, OffersBeginWhereLevelAndPlayerAllow) {
    Sell("piggy_bank", "4.99", 36000);
    Sell("gold_pass", "9.99", 0);
    ConfigHelper& config = ConfigHelper::Instance();
    UserInfo& user = UserInfo::Instance();
    PiggyBankManager& pig = PiggyBankManager::Instance();
    MonthlyPassManager& pass = MonthlyPassManager::Instance();
    struct Case {
        int level;
        bool mayBuy, pigRuns, passRuns;
    };
    config.PiggyBankStartLevel = 20;
    config.MonthlyPassStartLevel = 30;
    // Level 40 is high enough for both offers, so in the second case only the blacklist holds them
    // back. It has to come before the cases that start an offer.
    for (const auto& [level, mayBuy, pigRuns, passRuns] : {Case{19, true, false, false},
                                                           {40, false, false, false},
                                                           {20, true, true, false},
                                                           {30, true, true, true}}) {
        user.SetLevel(level);
        user.InBlacklist = !mayBuy;
        for (Offer* offer : std::initializer_list<Offer*>{&pig, &pass}) offer->Start();
        EXPECT_EQ(pig.HasStart(), pigRuns) << level;
        EXPECT_EQ(pass.HasStart(), passRuns) << level;
    }
}

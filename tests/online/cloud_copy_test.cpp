/*
 * Follows a player's data to the cloud and back: turned into an entity, read again from JSON,
 * merged into the player, and topped up with goods he has paid for. The tests work on the one
 * shared UserInfo, so the fixture forgets the last player before each of them.
 */
#include "engine/basics/json.h"
#include "game/data/player/user_info_ex.h"
#include "online/cloud/record/paid_goods.h"
#include "tests/game_data/game_test.h"

namespace Game {

class CloudCopyTest : public GameTest {
protected:
    CloudCopyTest() { Forget(); }

    void Forget() {
        user.OpenGameTimes = 1;
        user.UserName.clear();
        user.SetLevel(1);
        user.SetCoins(0);
        user.SetGems(0);
        // AddFreeTool adds to the count, so adding the negative of the present count brings it to
        // zero.
        user.AddFreeTool(RewardType::WildCard, -user.GetFreeToolTimes(RewardType::WildCard));
        user.CollectDailyRewardHistory.clear();
        user.AddBlacklist();  // knows of no purchase
    }

    UserInfo& user = UserInfo::Instance();
};

TEST_F(CloudCopyTest, ComesBackAsItWasWritten) {
    user.UserId = "abc";
    user.UserName = "Ann";
    user.SetLevel(17);
    user.SetCoins(4321);
    user.SetGems(8);
    user.AddFreeTool(RewardType::WildCard, 3);
    user.Purchase("deal_offer_1", *Decimal::Parse("4.99"));
    const FirebaseEntity written = UserInfoEx::ToFirebaseEntity(user);
    const FirebaseEntity read = FirebaseEntity::Read("abc", WriteJson(written.ToMembers()));

    Forget();
    UserInfoEx::RenewUserInfo(user, read);
    EXPECT_EQ(user.UserName, "Ann");
    EXPECT_EQ(user.Level(), 17);
    EXPECT_EQ(user.Coins(), 4321);
    EXPECT_EQ(user.Gems(), 8);
    EXPECT_EQ(user.GetFreeToolTimes(RewardType::WildCard), 3);
    EXPECT_TRUE(user.HasPurchase("deal_offer_1"));
    EXPECT_EQ(user.Costs, *Decimal::Parse("4.99"));
    EXPECT_FALSE(user.IsFirstTimeOpen());
}

TEST_F(CloudCopyTest, KeepsWhatOnlyOneOfBothKnows) {
    user.UserName = "Own";
    user.Costs = *Decimal::Parse("4.99");
    user.AddFreeTool(RewardType::WildCard, 5);
    FirebaseEntity cloud;
    cloud.Level = 9;
    cloud.Name = "Other";
    cloud.CountryCode = "SE";
    cloud.Costs = *Decimal::Parse("1.99");
    // Wild cards end at 5, the larger of 5 and 2 and not their sum. Coins and gems named in a
    // remark bring nothing, and the broken entries at its end must not disturb the rest.
    cloud.Remark = "WildCard:2,Coin:99999,Gem:7,FiveCards:-4,:,x";
    cloud.LastOpenTime = DateTime(2024, 5, 14, 23);
    UserInfoEx::RenewUserInfo(user, cloud);
    cloud.LastOpenTime = DateTime(2025, 5, 15);  // by a clock that was ahead
    UserInfoEx::RenewUserInfo(user, cloud);
    EXPECT_EQ(user.UserName, "Own");
    EXPECT_EQ(user.CountryCode, "SE");
    EXPECT_EQ(user.Costs, *Decimal::Parse("4.99"));
    EXPECT_EQ(user.GetFreeToolTimes(RewardType::WildCard), 5);
    EXPECT_EQ(user.Coins(), 0);
    EXPECT_EQ(user.Gems(), 0);
    EXPECT_TRUE(user.CollectDailyRewardHistory.empty());

    cloud.LastOpenTime = DateTime(2024, 5, 15, 1);
    UserInfoEx::RenewUserInfo(user, cloud);
    EXPECT_EQ(user.CollectDailyRewardHistory.size(), 1u);
}

TEST_F(CloudCopyTest, BringsWhatIsLeftOfPaidGoodsOnce) {
    PaidGoods& paid = PaidGoods::Instance();
    // What is owned must be noted before the goods arrive, because Add learns of the purchase
    // through that earlier state.
    const auto buy = [&](const char* order, int coins, int wilds) {
        const auto before = PaidGoods::Owned();
        user.AddCoins(coins);
        user.AddFreeTool(RewardType::WildCard, wilds);
        paid.Add(order, before);
    };
    FirebaseEntity old;
    old.Id = "fb_7";
    old.Coins = 100;
    old.Remark = "WildCard:2";
    old.PaidOrders = "a";
    user.SetCoins(20);
    buy("a", 1000, 0);
    EXPECT_EQ(paid.AddTo(old).Coins, 100) << "it has them already";
    buy("b", 5000, 3);
    buy("c", 300, 0);
    // Order "a" is in the copy's list and adds nothing, so 100 + 5000 + 300 make 5400. With 4000
    // coins left in hand, no more than these can still be paid ones, which gives 4100 below.
    EXPECT_EQ(paid.AddTo(old).Coins, 5400);
    user.SetCoins(4000);
    EXPECT_EQ(paid.AddTo(old).Coins, 4100) << "the rest is spent";

    user.FacebookId = "7";
    const FirebaseEntity whole = paid.CarryOver(old);
    UserInfoEx::RenewUserInfo(user, whole);
    paid.BelongToAccount();
    EXPECT_EQ(user.Coins(), 4100);
    EXPECT_EQ(user.GetFreeToolTimes(RewardType::WildCard), 5);
    EXPECT_EQ(paid.AddTo(whole).Coins, 4100);
    // The old copy lists neither "b" nor "c", so their 5300 coins count again, limited to the 4100
    // in hand: 100 + 4100.
    EXPECT_EQ(paid.AddTo(old).Coins, 4200) << "again, had the cloud not heard of it";
    old.Id = "fb_8";
    EXPECT_EQ(paid.AddTo(old).Coins, 100) << "another account";

    user.CheckUserData = true;
    buy("d", 10, 0);
    EXPECT_EQ(paid.AddTo(old).Coins, 100) << "the first account's copy gets them";
    user.CheckUserData = false;
    buy("e", 50, 0);
    EXPECT_EQ(paid.AddTo(old).Coins, 150) << "no account's copy has got them yet";
    user.FacebookId.clear();
}

TEST_F(CloudCopyTest, RefusesWhatNoGameHasWritten) {
    for (const char* json :
         {"[]", "\"x\"", R"({"Level":"many"})", R"({"Coins":-1})", R"({"Level":2000000000})",
          R"({"Coins":99999999999})", R"({"LastOpenTime":"soon"})", R"({"RemoveAds":7})", "{"})
        EXPECT_ANY_THROW(FirebaseEntity::Read("a", json)) << json;

    // Unknown fields and a null are passed over, and the id given by the caller wins over the one
    // in the text.
    const auto read =
        FirebaseEntity::Read("a", R"({"Id":"b","Level":3,"Name":null,"MyStarNum":4,"Else":{}})");
    EXPECT_EQ(read.Id, "a");
    EXPECT_EQ(read.Level, 3);
    EXPECT_EQ(read.MarkScore, 0);
}

}  // namespace Game

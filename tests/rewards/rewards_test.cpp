/*
 * Pays rewards to the player and checks the balances, then checks how amounts are written. Payment
 * depends on the Rewarded flag and on the kind of each line, so odd amounts and unknown names are
 * mixed with good ones.
 */
#include "framework/ui/localization_manager.h"
#include "game/data/player/user_info.h"
#include "game/rewards/collect_reward_context.h"
#include "tests/game_data/game_test.h"

using namespace Game;

namespace {

class RewardsPaid : public GameTest {
protected:
    UserInfo& user = UserInfo::Instance();
};

}  // namespace

TEST_F(RewardsPaid, ComeOnceWhateverStandsInTheLines) {
    constexpr int most = std::numeric_limits<int>::max();
    CollectRewardContext reward(
        "Test", {{"Coin", most}, {"Gem", -5}, {"BackTool", 0}, {"Star", 9}, {"WildCard", 2}, {"Nonsense", 3}},
        "");
    EXPECT_EQ(reward.SubTitle, "Coin:2147483647,Gem:-5,BackTool:0,Star:9,WildCard:2,Nonsense:3");
    user.AddCoins(100);
    // The second tap must add nothing: WildCard stays at 2 instead of 4. The 100 coins from before
    // plus the largest int would overflow, so the sum has to stop at that int.
    for (int taps = 0; taps < 2; ++taps) reward.GiveReward();
    EXPECT_EQ(user.Coins(), most) << "a fortune stays one";
    EXPECT_EQ(user.Gems(), 0);
    EXPECT_EQ(user.Score(), 0) << "stars only fly";
    EXPECT_EQ(user.GetFreeToolTimes("BackTool"), 0);
    EXPECT_EQ(user.GetFreeToolTimes("WildCard"), 2);
    EXPECT_EQ(user.GetFreeToolTimes("Nonsense"), 3);

    CollectRewardContext bought("Purchase", RewardType::Gem, 5, "");
    bought.Rewarded = true;
    bought.GiveReward();
    EXPECT_EQ(user.Gems(), 0) << "given by whoever sold it";
}

TEST_F(RewardsPaid, AreWrittenAsAmountsOrMinutes) {
    LocalizationManager::Instance().Initial("Localization");
    EXPECT_EQ(RewardNumber("Coin", 500), "+500");
    // This kind is counted in minutes, hence no plus sign; zero minutes and negative coins both
    // give an empty text.
    EXPECT_EQ(RewardNumber("InfinityTicket", 30), "30m");
    EXPECT_EQ(RewardNumber("InfinityTicket", 0), "");
    EXPECT_EQ(RewardNumber("Coin", -1), "");
}

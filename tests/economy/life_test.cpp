/*
 * Simulates whole player lives with Tools::Live and holds the economy to its limits. A life
 * follows from habits and a seed, and tells of levels, coins, purchases and races. Most tests
 * repeat their checks over a few seeds, so that one lucky course does not decide. The others
 * measure store products against the coins won in a level. The limits are tuned to the tables, so
 * a change of prices or rewards can break them.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/platform/paths.h"
#include "game/data/tables/game_data.h"
#include "tests/platform/temporary_folder.h"
#include "tools/economy/life.h"

using namespace Game;
using namespace Tools;

namespace {

class Lives : public testing::Test {
protected:
    Lives() {
        Engine::Paths::SetPersistent(folder / "");
        GameData::Instance().Initial();
    }
    const TemporaryFolder folder;
};

}  // namespace

TEST_F(Lives, NeedNoStore) {
    for (const uint64_t seed : {1, 2, 3}) {
        const Life life = Live({}, seed);
        EXPECT_EQ(life.gamesOnTheHouse, 0) << seed;
        EXPECT_GE(life.lowestCoins, 5) << "entries left, in life " << seed;
        constexpr int dreams = 4;  // repairs that wait for the monthly pass
        EXPECT_GE(static_cast<int>(life.repairs.size()), RepairsForSale() - dreams) << seed;
        EXPECT_GE(life.levels.back().stars, StarsAsked()) << seed;
    }
}

TEST_F(Lives, OfBadLuckComeToTheEndToo) {
    for (const uint64_t seed : {1, 2, 3}) {
        const Life life = Live({.isUnlucky = true}, seed);
        ASSERT_EQ(life.levels.size(), GameData::Instance().LevelConfig.size());
        int games = 0;
        for (const LevelAccount& level : life.levels) games += level.attempts;
        // A life of 500 games may have at most 99 on the house.
        EXPECT_LT(life.gamesOnTheHouse, games / 5) << "of " << games << " in life " << seed;
    }
}

TEST_F(Lives, MeasureTheStore) {
    const double level = CoinsALevel(Live({}, 1));
    // Holds the product met last for each type. The comparison therefore relies on the list
    // running from small to large packs within a type.
    std::map<IAP::ProductType, Product> cheaper;
    for (const Product& product : GameData::Instance().ProductList) {
        if (product->Coins == 0) continue;
        EXPECT_GE(product->Coins, 5 * level) << product->ProductId << " is worth less than a few won levels";
        // A reference, so the assignment at the end of the loop updates the map. The first product
        // of a type finds it null and is not compared.
        Product& before = cheaper[product->ProductType];
        if (before && product->IsShowOnStore) {
            // With 1000 coins for 2 before it, a pack for 5 must hold at least 2500.
            EXPECT_GE(product->Coins / product->Price.ToDouble(), before->Coins / before->Price.ToDouble())
                << product->ProductId << " costs more than " << before->ProductId;
        }
        before = product;
    }
}

TEST_F(Lives, FindTheBestValueWhereItIsWritten) {
    const auto coinsADollar = [](const Product& product) {
        return product->Coins / product->Price.ToDouble();
    };
    const auto shelf = GameData::Instance().GetProducts([](const auto& each) { return each.IsShowOnStore; });
    EXPECT_EQ((*std::ranges::max_element(shelf, {}, coinsADollar))->Label, IAP::IapLabel::Most);
    // The label must be unique as well as in the right place.
    EXPECT_EQ(std::ranges::count(shelf, IAP::IapLabel::Most, &IAP::ProductEntity::Label), 1);
}

// Nobody runs out of coins or of wishes in six weeks, and each wish comes true within days.
TEST_F(Lives, KeepTheWorthOfCoinsAndGems) {
    constexpr int aWeek = 7, feelsLikeMuch = 80'000;
    for (const Habits& habits : {HasLittleTime, ComesDaily})
        for (const uint64_t seed : {1, 2, 3}) {
            const Life life = Live(habits, seed);
            ASSERT_FALSE(life.skins.empty());
            EXPECT_LE(life.skins.front(), aWeek) << seed;
            // Fewer than are for sale means that something is left to wish for.
            EXPECT_LT(static_cast<int>(life.skins.size()), SkinsForSale()) << "in life " << seed;
            EXPECT_LT(static_cast<int>(life.repairs.size()), RepairsForSale()) << "in life " << seed;
            EXPECT_LT(std::ranges::max(life.evenings), feelsLikeMuch) << "in life " << seed;
        }
}

// Coins last for those who play most, long after the last level.
TEST_F(Lives, NeverEndForWantOfCoins) {
    for (const Habits& habits : {HasLittleTime, ComesDaily, IsEager, CannotStop})
        for (const uint64_t seed : {1, 2, 3}) {
            const Life life = Live(habits, seed);
            EXPECT_EQ(life.gamesOnTheHouse, 0) << seed;
            EXPECT_GE(life.lowestCoins, 5) << "entries left, in life " << seed;
        }
}

// An ordinary player ends in the upper half of a round about as often as in the lower.
TEST_F(Lives, GoThroughFairRounds) {
    int rounds = 0, inUpperHalf = 0;
    for (uint64_t seed = 1; seed <= 80; ++seed)
        for (const Race& race : Live({}, seed).races) {
            if (race.rank == 0) continue;  // still goes on
            ++rounds;
            // Places 1 to 15 count as the upper half.
            inUpperHalf += race.rank <= 15;
        }
    // The share below means little with few rounds; it may lie between 0.38 and 0.62.
    EXPECT_GT(rounds, 100);
    EXPECT_NEAR(double(inUpperHalf) / rounds, 0.5, 0.12) << rounds << " rounds";
}

/*
 * Checks the reward sums: coins and gems spread over cards, the picture for a pile of gems, coins
 * for remaining cards, and the star meter with its steps.
 */
#include "game/tripeaks/rules/rewards.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

using namespace Game;

TEST(Rewards, AreSpreadWholly) {
    Random dice(1);
    for (int amount = 0; amount < 60; ++amount)
        for (const int cards : {1, 3, 5}) {
            const auto coins = Rules::SpreadCoins(amount, cards, dice);
            const auto gems = Rules::SpreadTargets(amount, cards, dice);
            EXPECT_EQ(std::accumulate(coins.begin(), coins.end(), 0), amount);
            EXPECT_EQ(std::accumulate(gems.begin(), gems.end(), 0), amount);
            // A right sum could still hide a negative share.
            EXPECT_GE(*std::min_element(coins.begin(), coins.end()), 0);
        }
    // 9 isn't split over five cards but goes whole to the last one.
    EXPECT_EQ(Rules::SpreadCoins(9, 5, dice), (std::vector{0, 0, 0, 0, 9}));
}

TEST(Rewards, GemsPileUp) {
    struct Case {
        int gems, picture;
    };
    // -1 means no picture, and from 19 gems on the last of the seven stays.
    for (const auto [gems, picture] :
         {Case{0, -1}, {1, 0}, {2, 1}, {3, 2}, {4, 3}, {6, 3}, {7, 4}, {12, 4}, {13, 5}, {19, 6}, {100, 6}})
        EXPECT_EQ(Rules::GemPicture(gems, 7), picture) << gems;
}

TEST(Rewards, LaterCardsAndToolsBringMore) {
    EXPECT_EQ(Rules::RemainCardCoins(0, {10, 5}, true), 10);
    // 10 to start with, plus 9 * 5.
    EXPECT_EQ(Rules::RemainCardCoins(9, {10, 5}, true), 55);
    EXPECT_EQ(Rules::RemainCardCoins(0, {10, 5}, false), 20);
}

TEST(Rewards, EveryStarHasAThirdOfTheMeter) {
    // The meter ends at 2 * 28 = 56, its thirds rounded down; for 80 it ends at 150 instead of
    // 160.
    const auto steps = Rules::StarSteps(28);
    EXPECT_EQ(steps, (std::array{18, 37, 56}));
    EXPECT_EQ(Rules::StarSteps(80), (std::array{50, 100, 150}));
    struct Case {
        int progress;
        float full;
    };
    // 27 is 9 of the 19 points from 18 to 37, so it adds 9 / 19 of a third.
    for (const auto [progress, full] :
         {Case{0, 0}, {9, 1 / 6.f}, {18, 1 / 3.f}, {27, 1 / 3.f + 9 / 57.f}, {56, 1}, {90, 1}})
        EXPECT_FLOAT_EQ(Rules::StarMeter(progress, steps), full) << progress;
    // The steps are 0, 1 and 2, so the first is reached without progress.
    EXPECT_FLOAT_EQ(Rules::StarMeter(0, Rules::StarSteps(1)), 1 / 3.f);
}

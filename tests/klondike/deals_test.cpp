/*
 * Checks which cards a game of Klondike is dealt: how the list of deals is read, which one follows
 * a win or a loss, and, with the solver and the simulated player, that the shipped deals can be
 * won and get harder. Two tests use SolvableLevels of the shared handler. The first leaves deals
 * of a single number in it, so the later one has to load the real list before it looks.
 */
#include <gtest/gtest.h>

#include <set>

#include "game/cards/card_numbers.h"
#include "game/klondike/klondike_normal_handler.h"
#include "tests/framework_core/heard_console.h"
#include "tools/klondike/player.h"
#include "tools/klondike/solver.h"

using namespace Game;
using Deal = KlondikeNormalHandler::Deal;

namespace {

// Writes a deal as a line of the list, by default the unshuffled deck from 1 to 52.
std::string Row(Deal deal = CardNumbers::GenerateDeckNumbers(1)) {
    std::string row;
    for (const int number : deal) row += std::to_string(number) + ",";
    return row;
}

Deal DealAfter(bool won, int starts) {
    ActiveLevel level(GameCategory::Klondike, PlayMode::Normal);
    level.SaveData->Completed = won;
    level.SaveData->StartTimes = starts;
    return KlondikeNormalHandler::Instance().GenerateCardNumers(level);
}

}  // namespace

TEST(KlondikeDeals, AreReadUpToTheFirstBadOne) {
    const HeardConsole console;
    Deal twice = CardNumbers::GenerateDeckNumbers(1), tooHigh = twice;
    // The 1 now occurs twice and 52 is missing. The other deck has a 53, which is no card.
    twice[51] = 1;
    tooHigh[0] = 53;
    // Reading stops at the first bad line, so the good row behind the doubled card is not counted.
    // Blank lines and "\r" are no fault.
    for (const auto& [text, deals] : {
             std::pair{Row() + "\r\n\n" + Row() + "\n", 2u},
             {Row() + "\n" + Row(twice) + "\n" + Row(), 1u},
             {Row(tooHigh) + "\n" + Row(), 0u},
             {Row({1, 2, 3}), 0u},
             {Row() + "\nace,2,3", 1u},
             {std::string(), 0u},
         })
        EXPECT_EQ(KlondikeNormalHandler::ReadDeals(text).size(), deals) << text;
}

TEST(KlondikeDeals, FollowEachOtherAfterWins) {
    auto& presets = KlondikeNormalHandler::Instance().SolvableLevels;
    presets.clear();
    // Each deal holds just its own index, which shows below which one was picked.
    for (int i = 0; i < KlondikeNormalHandler::EnoughLevels; ++i) presets.push_back({i});
    EXPECT_EQ(DealAfter(false, 5), KlondikeNormalHandler::FirstDeal());
    // After a win the start count picks the preset: 1 takes number 0, 101 takes number 100, and
    // 102 begins again at 0. Without a win it is the first deal, whatever the count.
    EXPECT_EQ(DealAfter(true, 1), Deal{0});
    EXPECT_EQ(DealAfter(true, 101), Deal{100});
    EXPECT_EQ(DealAfter(true, 102), Deal{0});
    // One fewer than EnoughLevels, and the presets are not used at all. The deal is then a
    // shuffled deck, known by its 52 different cards.
    presets.pop_back();
    const Deal shuffled = DealAfter(true, 1);
    EXPECT_EQ(std::set(shuffled.begin(), shuffled.end()).size(), 52u) << "too few presets: chance deals";
}

TEST(KlondikeDeals, GoOnWhereTheLastRunHasStopped) {
    KlondikeNormalHandler restarted;
    const ValueMap won{{"Completed", true}, {"StartTimes", 7}};
    restarted.LoadSaveData({{"Klondike_Normal_LevelId", 1}, {"Klondike_Normal_LevelData", won}});
    // The saved run was number 7, so the next two have to be 8 and 9 and not begin at 1 again.
    for (const int starts : {8, 9}) EXPECT_EQ(restarted.StartPlay({})->SaveData->StartTimes, starts);
}

TEST(KlondikeDeals, CanAllBeWonAndGetHarder) {
    ASSERT_TRUE(KlondikeNormalHandler::Instance().LoadLevelData());
    const auto& deals = KlondikeNormalHandler::Instance().SolvableLevels;
    ASSERT_GE(deals.size(), static_cast<size_t>(KlondikeNormalHandler::EnoughLevels));
    constexpr int patience = 20000, games = 10;
    constexpr double overlooks = 0.15;
    for (size_t i = 0; i < deals.size(); ++i)
        EXPECT_TRUE(Tools::Solve(deals[i], patience)) << "deal " << i + 1;
    // Average win rate of the deals from "from" up to but not including "to".
    const auto rate = [&](size_t from, size_t to) {
        float sum = 0;
        for (size_t i = from; i < to; ++i) sum += Tools::WinRate(deals[i], overlooks, games);
        return sum / static_cast<float>(to - from);
    };
    // Comparing thirds leaves room for single deals out of order. When the number is not divisible
    // by three, the last third takes the rest.
    const size_t third = deals.size() / 3;
    EXPECT_GT(rate(0, third), rate(third, 2 * third));
    EXPECT_GT(rate(third, 2 * third), rate(2 * third, deals.size()));
}

TEST(KlondikeDeals, TheFirstIsWonByBeginners) {
    constexpr double beginnerOverlooks = 0.4;
    // Held to more than the others: solved within 1000 instead of 20000, and won in over 90 of 100
    // games by a player who overlooks more, 0.4 against 0.15.
    EXPECT_TRUE(Tools::Solve(KlondikeNormalHandler::FirstDeal(), 1000));
    EXPECT_GT(Tools::WinRate(KlondikeNormalHandler::FirstDeal(), beginnerOverlooks, 100), 0.9f);
}

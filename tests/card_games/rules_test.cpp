/*
 * Checks the rules of play function by function, on cards made by hand. CanEliminate judges
 * whether a desk card fits the waste card, Eliminate carries out a hit, and FreedCards tells which
 * desk cards open afterwards. The other tests cover random kinds, locks, clouds and the places of
 * the stock. Numbers run from 1 to 52, thirteen to a suit, so 14 has rank 1 again.
 */
#include "game/tripeaks/rules/rules.h"

#include <gtest/gtest.h>

using namespace Game;

namespace {

// The up list names the cards that lie on this one, the down list those beneath it. Neither is
// filled in on the other card, so a test has to give both sides where it needs them.
CardDataPtr Card(int serial, int number, CardType type = CardType::Common, std::vector<int> up = {},
                 std::vector<int> down = {}) {
    auto card = std::make_shared<CardData>();
    card->SerialNo = serial;
    card->Number = number;
    card->CardType = type;
    card->IsShow = true;
    card->UpNodes = std::move(up);
    card->BottomNodes = std::move(down);
    return card;
}

}  // namespace

TEST(Rules, WhatFitsOnWhat) {
    constexpr auto common = CardType::Common, smaller = CardType::Smaller, larger = CardType::Larger;
    struct Case {
        int desk, desk2;
        CardType deskType;
        int waste, waste2;
        CardType wasteType;
        bool fits, second;
    };
    // A Smaller 5 takes 19, a 6 of its own colour, but not 32, a 6 of the other; a Smaller waste
    // card limits a common desk card in the same way. The Larger card with 2 and 9 fits 10 through
    // its 9.
    for (const Case& c : {Case{13, 0, common, 1, 0, common, true, false},
                          {1, 0, common, 39, 0, common, true, false},
                          {26, 0, common, 40, 0, common, true, false},
                          {5, 0, common, 20, 0, common, false, false},
                          {5, 0, smaller, 0, 0, CardType::Wild, true, false},
                          {5, 0, smaller, 19, 0, common, true, false},
                          {5, 0, smaller, 32, 0, common, false, false},
                          {5, 0, common, 32, 0, smaller, false, false},
                          {2, 9, larger, 10, 0, common, true, true},
                          {9, 0, common, 2, 10, larger, true, false},
                          {3, 9, larger, 1, 10, larger, true, true}}) {
        const auto desk = Card(0, c.desk, c.deskType), waste = Card(1, c.waste, c.wasteType);
        desk->Number2 = c.desk2;
        waste->Number2 = c.waste2;
        const Rules::Match match = Rules::CanEliminate(*desk, *waste);
        EXPECT_EQ(match.IsAllowed, c.fits) << c.desk << " on " << c.waste;
        // This tells of the desk card's second number only: when just the waste card matches with
        // its second one, it stays false.
        EXPECT_EQ(match.IsNumber2, c.second) << c.desk << " on " << c.waste;
    }
}

TEST(Rules, SomeKindsIgnoreNumbersOrWaitForTheirPartner) {
    const auto five = Card(9, 5);
    // Without a waste card even a Wild can't be played.
    EXPECT_FALSE(Rules::CanEliminate(*Card(0, 0, CardType::Wild), nullptr, true));
    EXPECT_TRUE(Rules::CanEliminate(*Card(0, 0, CardType::Wild), five.get(), true));
    EXPECT_TRUE(Rules::CanEliminate(*Card(0, 0, CardType::Add), five.get(), true));
    // 6 fits on 5 by its number, so it is the third argument alone that holds the Connected card
    // back.
    EXPECT_FALSE(Rules::CanEliminate(*Card(0, 6, CardType::Connected), five.get(), false));
    EXPECT_TRUE(Rules::CanEliminate(*Card(0, 6, CardType::Connected), five.get(), true));
}

TEST(Rules, HitsTakeOneStoneAtATime) {
    const auto stone = Card(0, 5, CardType::Obstacle);
    stone->NodeParams = {2};
    EXPECT_FALSE(Rules::Eliminate(*stone));
    EXPECT_EQ(stone->CardType, CardType::Obstacle);
    // A parameter of 2 takes two hits. The second leaves a Common card, which needs a third to go.
    EXPECT_FALSE(Rules::Eliminate(*stone));
    EXPECT_EQ(stone->CardType, CardType::Common);
    EXPECT_TRUE(Rules::Eliminate(*stone));
}

TEST(Rules, RandomCardsKeepTheirOdds) {
    // A fixed seed makes the counts repeatable. Over 10000 draws even the share of 30 percent
    // strays by about half a point, well within the 2 points allowed below.
    Random dice(7);
    std::map<CardType, int> counts;
    for (int i = 0; i < 10000; ++i) {
        const auto card = Card(0, 0, CardType::Random);
        Rules::DecideRandomCard(*card, dice, [] { return 12; });
        ++counts[card->CardType];
        const bool hasNumber = card->CardType != CardType::Wild && card->CardType != CardType::Add;
        EXPECT_EQ(card->Number, hasNumber ? 12 : 0);
        const bool hasParam = card->CardType == CardType::Obstacle || card->CardType == CardType::Add;
        EXPECT_EQ(card->Param() >= 1 && card->Param() <= 5, hasParam);
    }
    const std::map<CardType, int> percents{{CardType::Wild, 20},     {CardType::Add, 20},
                                           {CardType::Obstacle, 10}, {CardType::Increase, 10},
                                           {CardType::Reduce, 10},   {CardType::Common, 30}};
    for (const auto& [type, percent] : percents)
        EXPECT_NEAR(counts[type] / 100.0, percent, 2) << EnumName(type);
}

TEST(Rules, CardsBecomeFreeOnceNothingLiesOnThem) {
    // 2 and 3 lie on 0, 3 alone on 1.
    const Cards desk{Card(0, 1, CardType::Common, {2, 3}), Card(1, 1, CardType::Common, {3}),
                     Card(2, 1, CardType::Common, {}, {0})};
    // Card 3 is no longer on the desk, so it covers nothing: card 1 is free, while card 0 still
    // lies under 2.
    const auto freed = Rules::FreedCards(desk, {0, 1});
    ASSERT_EQ(freed.size(), 1u);
    EXPECT_EQ(freed[0]->SerialNo, 1);
    // The counts include the starting card: 2 with 0 beneath it, then 0 with 2 on it.
    EXPECT_EQ(Rules::FindDownCards(desk, desk[2]).size(), 2u);
    EXPECT_EQ(Rules::FindUpCards(desk, desk[0]).size(), 2u);
}

TEST(Rules, KeysFindTheirLock) {
    const auto key = Card(0, 0, CardType::Key);
    key->NodeParams = {0, 1};
    Cards desk{key};
    for (const auto& [pair, up] :
         std::vector<std::pair<int, std::vector<int>>>{{1, {}}, {1, {}}, {1, {0}}, {2, {}}}) {
        // The serial number equals the index in the desk, so the 0 in the third lock's up list
        // puts the key on top of it.
        desk.push_back(Card(static_cast<int>(desk.size()), 0, CardType::Lock, up));
        desk.back()->NodeParams = {0, pair};
    }
    // Locks 1 and 2 are both free and of pair 1, and the later one is taken. Lock 3 is covered and
    // lock 4 belongs to pair 2.
    EXPECT_EQ(Rules::FindKeyPartner(desk, *key), desk[2]);
}

TEST(Rules, TheCloudAsksForSuitsThatLieBesideIt) {
    const auto suits = [](std::vector<int> beside) {
        // Card 1 lies beneath the cloud, so the suit of its 14 must not be asked for on its
        // account.
        Cards desk{Card(0, 0, CardType::LockAndCloud, {}, {1}), Card(1, 14, CardType::Common, {0})};
        for (const int number : beside) desk.push_back(Card(static_cast<int>(desk.size()), number));
        return Rules::ChooseCloudSuits(desk);
    };
    using Suits = std::vector<CardSuit>;
    // New suits come first, in desk order: those of 40, 1 and 27. The 2 repeats a suit, and 14
    // comes too late for the three places.
    EXPECT_EQ(suits({40, 1, 2, 27, 14}), (Suits{CardSuit::Club, CardSuit::Heart, CardSuit::Spade}));
    // Just two suits lie beside the cloud, so a repeated one fills the third place.
    EXPECT_EQ(suits({1, 40, 2, 3}), (Suits{CardSuit::Heart, CardSuit::Club, CardSuit::Heart}));
    EXPECT_EQ(suits({1, 2, 3, 4}), Suits(3, CardSuit::Heart));
    // Two cards can't serve three places, so two suits are asked for.
    EXPECT_EQ(suits({1, 2}), Suits(2, CardSuit::Heart));
}

TEST(Rules, TheStockLiesAsAFan) {
    // The top card, 24, lies at -90 and the cards below it 20 further left at each step, for 19
    // steps at most: card 5 is at -90 - 380 = -470, and card 0 shares that place.
    EXPECT_EQ(Rules::CalculateStockCardPosX(24, 25, -90, 20), -90);
    EXPECT_EQ(Rules::CalculateStockCardPosX(23, 25, -90, 20), -110);
    EXPECT_EQ(Rules::CalculateStockCardPosX(5, 25, -90, 20), -470);
    EXPECT_EQ(Rules::CalculateStockCardPosX(0, 25, -90, 20), -470);
    Random dice(1);
    std::set<int> places;
    for (int i = 0; i < 200; ++i) places.insert(Rules::RandomStockPlace(8, dice));
    // Places 0 and 1 must not come up; 200 draws make it all but sure that the six others do.
    EXPECT_EQ(places, (std::set{2, 3, 4, 5, 6, 7}));
}

/*
 * Checks how CardNumberGenerator plans card sequences for a level and turns a plan into the
 * numbers of a deck. MakeLevel builds a level by hand, and Routes supplies the steps a group may
 * follow from its key. GenerateSeq or GenerateSeqs makes plans from both; Generate then deals a
 * plan, fresh or parsed from text, and also marks key cards and group places on the level's cards.
 * Tests with a parsed plan set its Offset first, so that the expected ranks are fixed.
 */
#include "game/tripeaks/levels/card_number_generator.h"

#include <gtest/gtest.h>

#include <deque>
#include <numeric>

#include "game/cards/card_numbers.h"

using namespace Game;

namespace {

using RouteList = std::vector<const CombinationRouteEntity*>;

// Routes up and down from the key: 0 1 2 …, 0 -1 -2 …
const RouteList& Routes(int cardCount) {
    // The lists are built on the first request for a card count and kept for the rest of the run,
    // so the returned reference stays valid.
    static std::map<int, RouteList> all;
    // A deque doesn't move its elements when it grows at the end; in a vector, the pointers handed
    // out earlier would dangle.
    static std::deque<CombinationRouteEntity> owned;
    RouteList& routes = all[cardCount];
    if (!routes.empty()) return routes;
    for (const int direction : {1, -1}) {
        CombinationRouteEntity& route = owned.emplace_back(
            CombinationRouteEntity{cardCount * 100 + direction, cardCount, 1, cardCount, {}});
        // The first offset is the key's own. For 3 cards downwards the list is 0, -1, -2 and the
        // first field of the route is 3 * 100 - 1 = 299.
        for (int i = 0; i < cardCount; ++i) route.Routes.push_back(i * direction);
        routes.push_back(&route);
    }
    return routes;
}

// `groups`: serial numbers of desk cards, group by group; the kinds of desk cards that aren't Common.
ActiveLevel MakeLevel(const std::vector<std::vector<int>>& groups, int handCount,
                      const std::map<int, CardType>& kinds = {}) {
    ActiveLevel level(GameCategory::TriPeaks, PlayMode::Normal);
    level.Template.emplace();
    for (const auto& serials : groups) {
        GroupEntity& group = level.Template->Groups.emplace_back();
        // Group numbers start at 1, like those in the stored sequences.
        group.GroupNumber = static_cast<int>(level.Template->Groups.size());
        group.SerialNoList = serials;
        level.LevelData.DesktopNodeCount += static_cast<int>(serials.size());
    }
    // handCount includes the waste card. Two groups of two cards with a hand of 6 give desk cards
    // 0 to 3, the waste card 4 and the stock cards 5 to 9.
    level.LevelData.WasteNodePointer = level.LevelData.DesktopNodeCount;
    level.LevelData.WasteNodeCount = 1;
    level.LevelData.StockNodePointer = level.LevelData.DesktopNodeCount + 1;
    level.LevelData.StockNodeCount = handCount - 1;
    for (int i = 0; i < level.LevelData.DesktopNodeCount + handCount; ++i) {
        auto card = std::make_shared<CardData>();
        card->SiblingIndex = card->SerialNo = i;
        card->CardType = kinds.contains(i) ? kinds.at(i) : CardType::Common;
        level.LevelData.Cards.push_back(card);
    }
    return level;
}

// The plans fix ranks but not suits, so only ranks are compared. at() throws if the deal is
// shorter than the range asked for.
std::vector<int> Ranks(const std::vector<int>& numbers, size_t from, size_t count) {
    std::vector<int> ranks;
    for (size_t i = from; i < from + count; ++i) ranks.push_back(CardNumbers::ToNumber(numbers.at(i)));
    return ranks;
}

}  // namespace

TEST(CardNumberGenerator, EveryGroupCanBePlayedFromItsKey) {
    for (uint64_t seed = 0; seed < 200; ++seed) {
        Random dice(seed);
        ActiveLevel level = MakeLevel({{0, 1, 2}, {3, 4}, {5, 6, 7}, {8, 9}}, 9);
        CardNumberGenerator generator(level, dice);
        CardNumSeqEntity sequence = generator.GenerateSeq(Routes);
        const std::vector<int> numbers = generator.Generate(sequence, true);
        ASSERT_EQ(numbers.size(), 52u);
        // 1378, the sum of 1 to 52: a single number dealt in place of another would change it.
        EXPECT_EQ(std::accumulate(numbers.begin(), numbers.end(), 0), 52 * 53 / 2);

        int keys = 0;
        for (const CardNumSeqDetailEntity& detail : sequence.Detail) {
            // Each card must lie one rank beside the card before it, and the first one beside the
            // key.
            int top = detail.KeyNumber;
            for (size_t i = 0; i < detail.CardSerialNos.size(); ++i) {
                EXPECT_EQ(numbers[detail.CardSerialNos[i]], detail.Numbers[i]);
                EXPECT_TRUE(CardNumbers::IsAdjacent(detail.Numbers[i], top));
                top = detail.Numbers[i];
            }
        }
        for (const CardDataPtr& card : level.LevelData.Cards) keys += card->IsKeyCard;
        EXPECT_EQ(keys, 4);
    }
}

TEST(CardNumberGenerator, FindsDifferentSequences) {
    ActiveLevel level = MakeLevel({{0, 1, 2}, {3, 4}}, 4);
    std::set<std::string> codes;
    for (const CardNumSeqEntity& sequence : CardNumberGenerator(level).GenerateSeqs(Routes))
        codes.insert(sequence.Code());
    // The set drops repeated codes, so exactly two different plans must come back.
    EXPECT_EQ(codes.size(), 2u);
}

TEST(CardNumberGenerator, DealsAStoredSequence) {
    ActiveLevel level = MakeLevel({{0, 1}, {2, 3}}, 6);
    // Group 1 has the key 1 and the desk cards 2 and 3. In the hand, 4 and 9 come before that key,
    // 11 before the key 5 of group 2, and 6 at the end.
    CardNumSeqEntity sequence("1,1,1,1|1|1|0:2#1:3|4#9;2|1|5|2:6#3:7|11,6,");
    // Twelve steps up round the thirteen ranks are one step down: 2 becomes 1 and the key 1
    // becomes 13. The hand 4, 9, 1, 11, 5, 6 thus turns into 3, 8, 13, 10, 4, 5.
    sequence.Offset = 12;
    const auto numbers = CardNumberGenerator(level).Generate(sequence, false);
    EXPECT_EQ(Ranks(numbers, 0, 10), (std::vector{1, 2, 5, 6, 3, 8, 13, 10, 4, 5}));
    // The waste card comes first, then the stock from its top, which bears the highest number.
    for (const CardDataPtr& card : level.LevelData.Cards)
        EXPECT_EQ(card->IsKeyCard, card->SerialNo == 8 || card->SerialNo == 6) << card->SerialNo;
    // Both values count from 1: card 3 is the second card of the second group.
    EXPECT_EQ(level.LevelData.Cards[3]->GroupNumber, 2);
    EXPECT_EQ(level.LevelData.Cards[3]->GroupIndex, 2);
}

TEST(CardNumberGenerator, KeysOfBoughtCardsAreKeptBack) {
    ActiveLevel level = MakeLevel({{0, 1}, {2, 3}}, 3);
    // This takes the key 5 out of the hand and files it under position 2. The hand is left with
    // the key 1 and the two spare sixes.
    level.Template->Groups[1].KeyPosition = 2;
    CardNumSeqEntity sequence("1,1,1,1|1|1|0:2#1:3|;2|1|5|2:6#3:7|,6;6,");
    sequence.Offset = 0;
    const auto numbers = CardNumberGenerator(level).Generate(sequence, false);
    EXPECT_EQ(Ranks(numbers, 4, 3), (std::vector{1, 6, 6}));
    ASSERT_EQ(level.KeysInAddStockCard[2].size(), 1u);
    EXPECT_EQ(CardNumbers::ToNumber(level.KeysInAddStockCard[2][0]), 5);
}

TEST(CardNumberGenerator, SpecialKindsKeepThePlan) {
    for (uint64_t seed = 0; seed < 50; ++seed) {
        Random dice(seed);
        ActiveLevel level = MakeLevel(
            {{0, 1, 2}, {3, 4}}, 4, {{1, CardType::Smaller}, {3, CardType::Larger}, {4, CardType::Increase}});
        CardNumSeqEntity sequence("1,1,1,1|1|1|0:2#1:3#2:4|;2|1|8|3:9#4:10|,6;6,4:2");
        sequence.Offset = 0;
        const auto numbers = CardNumberGenerator(level, dice).Generate(sequence, false);
        // Among numbered cards, a Smaller card fits only its own colour, so its neighbours in the
        // group must share it.
        EXPECT_TRUE(CardNumbers::IsSameColor(numbers[0], numbers[1]));
        EXPECT_TRUE(CardNumbers::IsSameColor(numbers[1], numbers[2]));
        // The Larger card takes two numbers from the deal.
        EXPECT_EQ(Ranks(numbers, 5, 5), (std::vector{10, 1, 8, 6, 6}));
        EXPECT_EQ(level.LevelData.Cards[4]->NodeParams, std::vector{2});
    }
}

TEST(CardNumberGenerator, ConnectedCardsStandInPairs) {
    Random dice(3);
    const std::map<int, CardType> kinds{{1, CardType::Connected}, {2, CardType::Connected}};
    ActiveLevel level = MakeLevel({{0, 1, 2, 3}}, 3, kinds);
    EXPECT_NO_THROW(CardNumberGenerator(level, dice).GenerateSeq(Routes));
    // Card 0 now stands between the partners 1 and 2, which have to be neighbours in the group's
    // order.
    ActiveLevel apart = MakeLevel({{1, 0, 2, 3}}, 3, kinds);
    EXPECT_THROW(CardNumberGenerator(apart, dice).GenerateSeq(Routes), DealError);
}

TEST(CardNumberGenerator, DeadEndsAreErrors) {
    // The level comes by value, so each case deals into a fresh one.
    const auto deal = [](ActiveLevel level, const char* text) {
        CardNumSeqEntity sequence(text);
        sequence.Offset = 0;
        CardNumberGenerator(level).Generate(sequence, false);
    };
    EXPECT_THROW(deal(MakeLevel({{0}}, 1), "1,1,1,1|1|14|0:2|"), DealError);
    EXPECT_THROW(deal(MakeLevel({{0}}, 1), "1,1,1,1|1|1|9:2|"), DealError);
    EXPECT_THROW(deal(MakeLevel({{0}}, 1), "1,1,1,5|1|1|0:2|"), DealError);
    // Two groups need two keys, but the hand has a single card.
    EXPECT_THROW(deal(MakeLevel({{0}, {1}}, 1), "1,1,1,1|1|1|0:2|;2|1|1|1:2|"), DealError);
    // The desk card and four spare cards ask for five twos, and a deck has four. The hand of 6
    // would have room for them.
    EXPECT_THROW(deal(MakeLevel({{0}}, 6), "1,1,1,1|1|1|0:2|,2;2;2;2,"), DealError);
    EXPECT_ANY_THROW(deal(MakeLevel({{0}}, 1), "1,1,1,1|1|1|0:-20|"));

    ActiveLevel level = MakeLevel({{0, 99}}, 2);
    EXPECT_THROW(CardNumberGenerator(level).GenerateSeq(Routes), DealError);
    // A single route of five cards of one rank can't be dealt from one deck.
    const CombinationRouteEntity route{1, 6, 1, 1, {0, 0, 0, 0, 0, 0}};
    // The six offsets of the route cover the key as well as the five desk cards.
    const RouteList flat{&route};
    ActiveLevel five = MakeLevel({{0, 1, 2, 3, 4}}, 2);
    EXPECT_THROW(CardNumberGenerator(five).GenerateSeq([&](int) -> auto& { return flat; }), DealError);
}

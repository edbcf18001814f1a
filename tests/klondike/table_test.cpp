/*
 * Checks the rules of the Klondike table through the moves a player can make, and that Undo leads
 * back from them. A card is named by its place in the deal, 0 to 51, while its number, 1 to 52,
 * gives suit and rank. A move returns a MoveData that is false when nothing happened and otherwise
 * tells which cards moved, which turned and what coins it brought. Some tests lay out chosen cards
 * with DealWith; others play from fixed seeds, so a failure can be repeated.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "game/cards/card_numbers.h"
#include "game/klondike/rules/klondike_table.h"

using namespace Game;
using Engine::Random;
using Table = KlondikeTable;

namespace {

std::vector<int> Shuffled(Random& dice) {
    std::vector<int> numbers = CardNumbers::GenerateDeckNumbers(1);
    dice.Shuffle(numbers);
    return numbers;
}

// A deal in which the given cards lie where the test wants them: place in the deal, number.
Table DealWith(const std::vector<std::pair<int, int>>& wishes) {
    std::vector<int> numbers(52);
    std::iota(numbers.begin(), numbers.end(), 1);
    // Swapping keeps the deck complete: the card that has to give way goes where the wanted one
    // was. The places must differ, and so must the numbers, or a later wish would undo an earlier
    // one.
    for (const auto& [place, number] : wishes)
        std::swap(numbers[place], *std::find(numbers.begin(), numbers.end(), number));
    return Table(numbers);
}

// Copies the piles, so the result can be compared with the table after further moves.
std::vector<CardQueue> Piles(const Table& table) {
    std::vector<CardQueue> piles;
    for (int pile = 0; pile < Table::PileCount; ++pile) piles.push_back(table.Pile(pile));
    return piles;
}

// Half of the calls are taps, a fifth put a card on some pile, and a tenth each go to Recycle and
// Undo. Magic comes up in 0.1 * 0.2 = 2 percent. Many choices break the rules on purpose and must
// simply return an empty move.
MoveData PlayAtRandom(Table& table, Random& dice) {
    switch (dice.Between(0, 9)) {
        case 0:
            return table.Recycle();
        case 1:
            return dice.Chance(0.2) ? table.UseMagic() : MoveData();
        case 2:
            return table.Undo();
        case 3:
        case 4:
            return table.PutDown(dice.Between(0, 51), dice.Between(0, Table::PileCount - 1));
        default:
            return table.Click(dice.Between(0, 51));
    }
}

// The deal fills one column after the other with 1, 2, 3 and so on up to 7 cards. The third column
// has places 3 to 5, so its top is 5. Places 28 to 51 form the stock.
constexpr int TopOfColumn[] = {0, 2, 5, 9, 14, 20, 27};  // in the deal
// Added to a rank from 1 to 13 these give the number: heart + 12 is the queen of hearts, 12, and
// spade + 1 the ace of spades, 27.
constexpr int heart = 0, diamond = 13, spade = 26, club = 39;

}  // namespace

TEST(KlondikeTable, DealsAsTheHandWould) {
    Random dice(1);
    const std::vector<int> numbers = Shuffled(dice);
    const Table table(numbers);
    for (int column = 0; column < Table::ColumnCount; ++column) {
        const CardQueue& pile = table.Pile(Table::FirstColumn + column);
        ASSERT_EQ(pile.Items.size(), column + 1u);
        EXPECT_EQ(pile.UpCards().size(), 1u);
        EXPECT_EQ(pile.Top()->Number, numbers[TopOfColumn[column]]);
    }
    EXPECT_EQ(table.Pile(Table::Stock).Items.size(), 24u);
    // The last card of the deal is the first to be drawn.
    EXPECT_EQ(table.Pile(Table::Stock).Top()->Number, numbers.back());
}

TEST(KlondikeTable, CardsGoWhereTheyFitAndEarnCoins) {
    struct Case {
        const char* what;
        int card, onto;  // the tops of the first and the second column
        int pile;
        bool fits;
        int coins;
    };
    for (const auto& [what, card, onto, pile, fits, coins] : {
             Case{"a red queen on a black king", heart + 12, spade + 13, Table::FirstColumn + 1, true, 0},
             Case{"a red queen on a red king", heart + 12, diamond + 13, Table::FirstColumn + 1, false, 0},
             Case{"a queen on a jack", heart + 12, spade + 11, Table::FirstColumn + 1, false, 0},
             Case{"a king on an ace", heart + 13, spade + 1, Table::FirstColumn + 1, false, 0},
             Case{"an ace on an empty waste", club + 1, spade + 5, Table::FirstWaste + 3, true, 30},
             Case{"a two on an empty waste", club + 2, spade + 5, Table::FirstWaste, false, 0},
             Case{"back on its own column", heart + 12, spade + 13, Table::FirstColumn, false, 0},
             Case{"onto the stock", heart + 12, spade + 13, Table::Stock, false, 0},
             Case{"onto the cards drawn", heart + 12, spade + 13, Table::ExplicitStock, false, 0},
         }) {
        Table table = DealWith({{TopOfColumn[0], card}, {TopOfColumn[1], onto}});
        const auto before = Piles(table);
        // Card 0 is the only one in the first column, so it is always open and free to move.
        const MoveData move = table.PutDown(0, pile);
        EXPECT_EQ(static_cast<bool>(move), fits) << what;
        EXPECT_EQ(move.Coins, coins) << what;
        if (!fits) {
            // A refused move must leave no trace in any pile.
            EXPECT_EQ(Piles(table), before) << what;
        }
    }
}

TEST(KlondikeTable, ATapPrefersTheWasteAndMovesWholeRuns) {
    // Ace and two of hearts can go up; the two would also fit on the three of spades.
    Table table =
        DealWith({{0, heart + 1}, {2, heart + 2}, {5, spade + 3}, {9, club + 13}, {14, heart + 12}});
    // Leaves the first column empty, which the king needs further down.
    EXPECT_EQ(table.Click(0).Cards.front().Destion, Table::FirstWaste);
    const MoveData two = table.Click(2);
    EXPECT_EQ(two.Cards.front().Destion, Table::FirstWaste);
    EXPECT_EQ(two.Turned, std::vector{1}) << "the card under it turns";
    // From there it goes back to a column, and costs what it brought.
    EXPECT_EQ(table.Click(2).Coins, -30);

    EXPECT_TRUE(table.Click(9)) << "the king finds the empty column";
    EXPECT_EQ(table.PileOf(9), Table::FirstColumn);
    // The red queen follows the black king. UpCards lists the run from the bottom up, so 9 comes
    // before 14.
    EXPECT_TRUE(table.Click(14));
    EXPECT_EQ(table.Pile(Table::FirstColumn).UpCards(), (std::vector{9, 14}));
    EXPECT_FALSE(table.PutDown(9, Table::FirstWaste)) << "a run can't go up";
}

TEST(KlondikeTable, TheStockTurnsOverInItsOrder) {
    Random dice(2);
    Table table(Shuffled(dice));
    // Turning over is refused as long as the stock holds a card.
    EXPECT_FALSE(table.Recycle()) << "there is still something to draw";
    const CardQueue stock = table.Pile(Table::Stock);
    while (const KlondikeCard* top = table.Pile(Table::Stock).Top()) EXPECT_EQ(table.Click(top->Id).Coins, 0);
    const CardQueue drawn = table.Pile(Table::ExplicitStock);
    EXPECT_EQ(table.Recycle().Cards.size(), 24u);
    // The cards return in their old order, so a second pass shows the same ones as the first.
    EXPECT_EQ(table.Pile(Table::Stock), stock);
    // Turning over counts as one move: a single Undo brings back the whole drawn pile, in its
    // order.
    table.Undo();
    EXPECT_EQ(table.Pile(Table::ExplicitStock), drawn);
}

TEST(KlondikeTable, EverythingCanBeTakenBack) {
    for (uint64_t seed = 0; seed < 300; ++seed) {
        Random dice(seed);
        Table table(Shuffled(dice));
        const auto dealt = Piles(table);
        for (int i = 0; i < 400; ++i) {
            // The coins reported by a move must be the change in the balance. This also covers
            // refused moves, which report 0, and Undo, which reports the reverse of what it takes
            // back.
            const int before = table.CurrentCoins();
            const MoveData move = PlayAtRandom(table, dice);
            ASSERT_EQ(table.CurrentCoins() - before, move.Coins);
            // Holds for Undo as well, whose move has to name the pile a card returns to.
            for (const auto& [card, source, destion] : move.Cards) ASSERT_EQ(table.PileOf(card), destion);
        }
        std::vector<int> numbers;
        for (const CardQueue& pile : Piles(table))
            for (const KlondikeCard& card : pile.Items) numbers.push_back(card.Number);
        // Sorted, the cards of all piles must give exactly 1 to 52.
        std::sort(numbers.begin(), numbers.end());
        ASSERT_EQ(numbers, CardNumbers::GenerateDeckNumbers(1)) << "no card is lost or doubled";
        // Relies on Undo not being a step that can itself be taken back; otherwise this loop would
        // never end.
        while (table.Undo()) {
        }
        ASSERT_EQ(Piles(table), dealt) << "seed " << seed;
        ASSERT_EQ(table.CurrentCoins(), 0);
    }
}

TEST(KlondikeTable, MagicTakesTheLowestCardOutOfAnyPile) {
    // The ace of spades lies under two cards of the third column.
    Table table = DealWith({{3, spade + 1}, {51, club + 1}, {50, heart + 1}, {49, diamond + 1}});
    const auto dealt = Piles(table);
    // Four aces are within reach: one inside the third column and three in the stock.
    const MoveData move = table.UseMagic();
    EXPECT_EQ(move.Cards.front().Card, 3) << "columns come before the stock";
    EXPECT_EQ(move.Coins, 30);
    // The ace came from under two others, so the open card on top of the column stays as it was.
    EXPECT_TRUE(move.Turned.empty());
    // The second use in a row brings 45, against 30 for the first.
    EXPECT_EQ(table.UseMagic().Coins, 45);
    table.Undo();
    table.Undo();
    EXPECT_EQ(Piles(table), dealt);
    // Each use sends up one card, so 52 uses finish the game and the next finds nothing.
    for (int i = 0; i < 52; ++i) EXPECT_TRUE(table.UseMagic());
    EXPECT_TRUE(table.IsCompleted());
    EXPECT_FALSE(table.UseMagic());
}

TEST(KlondikeTable, AShuffleLeavesWhatCanBeSeen) {
    Random dice(3);
    Table table(Shuffled(dice));
    for (int i = 0; i < 60; ++i) PlayAtRandom(table, dice);
    // Collects the open cards from the first column on. Cards already drawn are not meant to stay:
    // they go back, and ExplicitStock is empty afterwards.
    const auto seen = [&] {
        std::vector<KlondikeCard> cards;
        for (int pile = Table::FirstColumn; pile < Table::PileCount; ++pile)
            for (const KlondikeCard& card : table.Pile(pile).Items)
                if (card.IsShow) cards.push_back(card);
        return cards;
    };
    const auto before = seen();
    const int coins = table.CurrentCoins();
    table.Shuffle(dice);
    EXPECT_EQ(seen(), before);
    EXPECT_EQ(table.CurrentCoins(), coins);
    EXPECT_TRUE(table.Pile(Table::ExplicitStock).Items.empty());
    // The steps made before are forgotten, because they lead back to an order of cards that no
    // longer exists.
    EXPECT_FALSE(table.Undo());
}

TEST(KlondikeTable, AHintCanBePlayedAndDoesNotGoInCircles) {
    for (uint64_t seed = 0; seed < 100; ++seed) {
        Random dice(seed);
        Table table(Shuffled(dice));
        int sinceDraw = 0;
        for (int i = 0; i < 300 && !table.IsOpen(); ++i) {
            const auto [cards, destion] = table.FindHint();
            // Without a hint the stock is turned over. If that is refused as well, the game is
            // stuck and the run ends.
            if (cards.empty()) {
                if (!table.Recycle()) break;
                continue;
            }
            // Counts the moves since the last draw. Hints that push a card to and fro without
            // drawing would reach 52 and fail.
            sinceDraw = destion == Table::ExplicitStock ? 0 : sinceDraw + 1;
            ASSERT_LT(sinceDraw, 52) << "seed " << seed;
            // Drawing is a tap on the stock, since PutDown refuses ExplicitStock. For other hints
            // the first card is enough, because the cards lying on it go along.
            const MoveData move = destion == Table::ExplicitStock ? table.Click(cards.front())
                                                                  : table.PutDown(cards.front(), destion);
            ASSERT_TRUE(move) << "seed " << seed;
        }
    }
}

TEST(KlondikeTable, AnOpenTablePlaysItself) {
    Random dice(4);
    Table table(Shuffled(dice));
    // Magic opens any table in the end.
    while (!table.IsOpen()) ASSERT_TRUE(table.UseMagic());
    // The table must count as open before it is finished, or there would be nothing left to play
    // here.
    ASSERT_FALSE(table.IsCompleted());
    const int coins = table.CurrentCoins();
    int earned = 0;
    // Each call makes one move, and an empty one ends the loop. The coins of the single moves must
    // add up to the change in the balance.
    for (MoveData move; (move = table.AutoComplete());) earned += move.Coins;
    EXPECT_TRUE(table.IsCompleted());
    EXPECT_EQ(table.CurrentCoins(), coins + earned);
}

/*
 * Plays small hand-made TriPeaks levels through the rules and checks the desk, waste and stock
 * after the moves. Table builds an ActiveLevel from a list of desk cards and deals fixed numbers,
 * so a test knows beforehand which card fits. The tests then play cards by serial number, draw or
 * use boosters, and read the state back. A serial number is a place in the desk list, with the
 * waste card and the stock numbered after it. The plain moves here go to a number one higher or
 * lower than the waste card.
 */
#include "game/tripeaks/rules/tri_peaks_table.h"

#include <gtest/gtest.h>

using namespace Game;

namespace {

// `up` holds the serial numbers of the cards that lie over this one. An empty `{}` in a test is a
// common card that nothing covers.
struct DeskCard {
    CardType type = CardType::Common;
    std::vector<int> params = {}, up = {};
};

// A table with the given desk, one waste card and a stock; `numbers` are dealt to desk, waste and stock in
// this order. A wide board has its cards at the places `wide`.
class Table {
public:
    Table(const std::vector<DeskCard>& desk, int stock, std::vector<int> numbers,
          std::vector<StreakEntity> streaks = {}, const std::vector<float>& wide = {})
        : table(Level(desk, stock, std::move(numbers), wide), dice, std::move(streaks)) {}

    // Searches the desk alone, so a card that has left it gives null.
    CardDataPtr At(int serial) const {
        const CardDataPtr* card = Rules::Find(table.Desk(), serial);
        return card ? *card : nullptr;
    }
    // The card must still be on the desk, since the result of At is dereferenced.
    bool CanPlay(int serial) const { return table.CanPlay(*At(serial)); }
    // A failed assertion leaves this function but not the test, which goes on with its next line.
    void Play(int serial) {
        ASSERT_TRUE(CanPlay(serial)) << serial;
        table.Play(At(serial));
    }
    int Top() const { return table.WasteTop()->Number; }

private:
    static ActiveLevel Level(const std::vector<DeskCard>& desk, int stock, std::vector<int> numbers,
                             const std::vector<float>& wide) {
        ActiveLevel level(GameCategory::TriPeaks, PlayMode::Normal);
        LevelData& data = level.LevelData;
        // Three desk cards and a stock of one give waste pointer 3, stock pointer 4 and the cards
        // 0 to 4.
        data.DesktopNodeCount = data.WasteNodePointer = static_cast<int>(desk.size());
        data.WasteNodeCount = 1;
        data.StockNodePointer = data.WasteNodePointer + 1;
        data.StockNodeCount = stock;
        for (int i = 0; i < data.StockNodePointer + stock; ++i) {
            auto card = std::make_shared<CardData>();
            card->SiblingIndex = card->SerialNo = i;
            card->CardType = CardType::Common;
            if (i < static_cast<int>(desk.size())) {
                card->CardType = desk[i].type;
                card->NodeParams = desk[i].params;
                card->UpNodes = desk[i].up;
                // A card starts shown if nothing covers it; keys and locks do so even while
                // covered.
                card->IsShow =
                    desk[i].up.empty() || desk[i].type == CardType::Key || desk[i].type == CardType::Lock;
            }
            data.Cards.push_back(card);
        }
        // The reverse links need a second pass, because a covering card may come later in the
        // list: card 0 with `up` {1} gives card 1 the bottom node 0.
        for (const CardDataPtr& card : data.GetDeskCards())
            for (const int up : card->UpNodes) data.Cards[up]->BottomNodes.push_back(card->SerialNo);
        data.IsScrollLevel = !wide.empty();
        for (size_t i = 0; i < wide.size(); ++i) data.Cards[i]->Position = {wide[i], 0, 0};
        level.CardNumbers = std::move(numbers);
        return level;
    }

    // Must stay declared before `table`, whose constructor receives it: members are built in the
    // order of their declaration. The fixed seed makes runs repeatable.
    Random dice{1};

public:
    TriPeaksTable table;
};

constexpr auto Common = CardType::Common;

}  // namespace

TEST(TriPeaksTable, PlaysAPlainLevel) {
    // Card 1 (2) goes on the waste 1 and uncovers card 0 (3). The 9 does not fit the 3, but it
    // fits the 10 from the stock.
    Table game({{Common, {}, {1}}, {}, {}}, 1, {3, 2, 9, 1, 10});
    EXPECT_FALSE(game.CanPlay(0));
    game.Play(1);
    EXPECT_TRUE(game.At(0)->IsShow);
    game.Play(0);
    EXPECT_TRUE(game.table.PlayableCards().empty());
    game.table.Draw();
    game.Play(2);
    EXPECT_TRUE(game.table.IsWon());
}

TEST(TriPeaksTable, AHitUsesUpTheWasteCard) {
    // The first hit, 5 on 4, leaves the obstacle on the desk; the second, 5 on the drawn 6, clears
    // it.
    Table game({{CardType::Obstacle, {1}}}, 1, {5, 4, 6});
    game.Play(0);
    EXPECT_EQ(game.Top(), 6);  // drawn, since the waste was empty
    EXPECT_EQ(game.table.Waste().size(), 1u);
    game.Play(0);
    EXPECT_TRUE(game.table.IsWon());
}

TEST(TriPeaksTable, ConnectedCardsGoTogether) {
    // The 5 of card 0 would fit the waste 4, but its partner still lies under card 2. After card 2
    // neither 5 nor 9 fits the new 5, hence the wild card.
    Table game({{CardType::Connected, {1}}, {CardType::Connected, {0}, {2}}, {}}, 0, {5, 9, 5, 4});
    EXPECT_FALSE(game.CanPlay(0));
    game.Play(2);
    EXPECT_FALSE(game.CanPlay(0));
    game.table.UseWild();
    game.Play(0);
    EXPECT_TRUE(game.table.IsWon());
    EXPECT_EQ(game.Top(), 9);
}

TEST(TriPeaksTable, KeyAndLockFreeWhatTheyCover) {
    // Key and lock take no number: card 0 gets 6, card 3 gets 5 and the waste 4. Playing card 3
    // uncovers the key, which leaves together with the lock.
    Table game({{Common, {}, {2}}, {CardType::Key, {0, 1}, {3}}, {CardType::Lock, {0, 1}}, {}}, 0, {6, 5, 4});
    game.Play(3);
    EXPECT_EQ(game.table.Desk().size(), 1u);
    game.Play(0);
    EXPECT_TRUE(game.table.IsWon());
}

TEST(TriPeaksTable, AnOpenedLockEndsTheWayBack) {
    Table game({{Common, {}, {2}}, {CardType::Key, {0, 1}, {3}}, {CardType::Lock, {0, 1}}, {}, {}}, 0,
               {7, 6, 5, 4});
    game.table.KeepHistory();
    game.Play(4);
    EXPECT_TRUE(game.table.CanUndo());
    game.Play(3);
    EXPECT_FALSE(game.table.CanUndo());
}

TEST(TriPeaksTable, ScissorsCutBalloons) {
    Table game({{CardType::Balloon}, {CardType::Scissors}}, 0, {6, 5, 4});
    EXPECT_FALSE(game.CanPlay(0));
    game.Play(1);
    game.Play(0);
    EXPECT_TRUE(game.table.IsWon());
}

// However they leave: nothing else frees the cards under balloons.
TEST(TriPeaksTable, ScissorsThatABoosterTakesCutBalloonsToo) {
    Table game({{CardType::Balloon}, {CardType::Scissors}}, 0, {6, 5, 4});
    game.table.RemoveThreeCards();
    EXPECT_TRUE(game.table.IsWon());
}

// A wide board goes on to what is left, also when that lay behind the cloud.
TEST(TriPeaksTable, TheBoardFollowsALiftedCloud) {
    // Cards 1 to 4 hold 2 to 5 over a waste of 1. Card 4 fits after the 4 but lies far out at
    // 3000, so it becomes playable only if the board has moved on.
    Table game({{CardType::LockAndCloud}, {}, {}, {}, {}}, 0, {2, 3, 4, 5, 1}, {}, {0, 500, 600, 700, 3000});
    for (const int serial : {1, 2, 3}) game.Play(serial);
    EXPECT_EQ(game.At(0), nullptr);
    EXPECT_TRUE(game.CanPlay(4));
}

TEST(TriPeaksTable, NumbersChangeWithEveryMoveWhileFree) {
    // Dealt two lower than planned, the card reaches its number after two moves.
    Table game({{CardType::Increase, {2}}, {}, {}}, 0, {13, 2, 3, 1});
    EXPECT_EQ(game.At(0)->Number, 11);
    game.Play(1);
    game.Play(2);
    EXPECT_EQ(game.At(0)->Number, 13);
}

TEST(TriPeaksTable, AddedCardsComeLast) {
    Table game({{CardType::Add, {2}, {1}}, {}}, 1, {5, 4, 30, 31, 32});
    game.Play(1);
    EXPECT_TRUE(game.table.IsWon());
    ASSERT_EQ(game.table.Stock().size(), 3u);
    // The 30 dealt to the stock keeps its place at the back; the two added cards do not go behind
    // it.
    EXPECT_EQ(game.table.Stock().back()->Number, 30);
}

TEST(TriPeaksTable, BombsTakeTheLastCards) {
    Table game({{CardType::StepBomb}}, 20, {7});
    for (int i = 0; i < 14; ++i) game.table.Draw();
    // Fourteen draws leave 6 of 20 cards. The fifteenth leaves 5, of which the bomb takes three,
    // and the bomb itself turns into a common card.
    EXPECT_EQ(game.table.Stock().size(), 6u);
    game.table.Draw();
    EXPECT_EQ(game.table.Stock().size(), 2u);
    EXPECT_EQ(game.At(0)->CardType, Common);
}

TEST(TriPeaksTable, AFreeRandomCardIsAWildOne) {
    Table game({{Common}, {CardType::Random}, {CardType::Random, {}, {0}}}, 0, {9, 1});
    EXPECT_EQ(game.At(1)->CardType, CardType::Wild);
    EXPECT_EQ(game.At(2)->CardType, CardType::Random);
    game.Play(1);
    game.Play(0);
}

TEST(TriPeaksTable, AWildCardBlocksTheStock) {
    Table game({{}}, 1, {7, 1, 2});
    game.table.UseWild();
    EXPECT_FALSE(game.table.CanDraw());
    EXPECT_TRUE(game.CanPlay(0));
}

TEST(TriPeaksTable, RunsEarnCardsUnlessADrawBreaksThem) {
    const std::vector<StreakEntity> streaks{{1, 2, "OneCard", 1, ""}, {2, 2, "WildCard", 1, ""}};
    // The draw starts the run anew, so card 2 counts as its first hit and earns nothing. Card 3 is
    // the second and brings the stock from 3 to 4; card 4 adds nothing to it.
    Table game({{}, {}, {}, {}, {}}, 4, {2, 3, 4, 5, 6, 1, 3, 7, 7, 7}, streaks);
    game.Play(0);
    game.table.Draw();
    game.Play(2);
    EXPECT_EQ(game.table.Stock().size(), 3u);
    game.Play(3);
    EXPECT_EQ(game.table.Stock().size(), 4u);
    game.Play(4);
    EXPECT_EQ(game.table.Stock().size(), 4u);
}

TEST(TriPeaksTable, BoostersChooseTheirCards) {
    const auto place = [](Table& game, std::vector<float> xs) {
        for (size_t i = 0; i < xs.size(); ++i) game.At(static_cast<int>(i))->Position = {xs[i], 0, 0};
    };
    Table removing({{}, {}, {}, {}, {CardType::Obstacle, {2}}}, 0, {2, 4, 6, 8, 10, 12});
    // The obstacle at 400 lies furthest right but is passed over, so the right end is card 3 at
    // 150.
    place(removing, {-100, -200, 50, 150, 400});
    std::vector<int> taken;
    for (const Change& change : removing.table.RemoveThreeCards())
        if (const auto* cleared = std::get_if<Cleared>(&change)) taken.push_back(cleared->Card->SerialNo);
    EXPECT_EQ(taken, (std::vector{1, 3, 0})) << "outermost left, right, left";

    Table wild({{Common, {}, {4}}, {Common, {}, {4}}, {Common, {}, {4}}, {}, {}}, 0, {2, 4, 6, 8, 10, 12});
    wild.table.MakeWild();
    for (int serial = 0; serial < 5; ++serial)
        EXPECT_EQ(wild.At(serial)->CardType == CardType::Wild, serial < 3) << "those face down";
    Table nothing({{CardType::Obstacle, {2}}}, 0, {2, 4});
    EXPECT_TRUE(nothing.table.MakeWild().empty());
}

/*
 * Tests the rules' undo on TriPeaksTable itself, without views or animation; the running game only
 * supplies the levels. Describe turns the state of a table into text, so that the state before a
 * move and the one after its undo can be compared as strings, and a mismatch can be read in the
 * failure message.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/data/tables/game_data.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/rules/tri_peaks_table.h"
#include "tests/tripeaks/headless_table.h"

using namespace Game;

namespace {

// Whatever an undo must restore has to appear here, as a difference in anything else goes
// unnoticed. The order of the cards in each pile is part of the text.
std::string Describe(const TriPeaksTable& table) {
    std::string text =
        Fmt("combo {0}, stars {1}, row {2}:{3}, view {4}", table.Combo(), table.StarProgress(),
            table.CurrentStreak().Stage, table.CurrentStreak().Numbers.size(), table.ViewLeft());
    for (const bool collected : table.CloudCollected()) text += collected ? " +" : " -";
    for (const Cards* pile : {&table.Desk(), &table.Waste(), &table.Stock()}) {
        text += "\n";
        for (const CardDataPtr& card : *pile) {
            // A time bomb's count runs on without any move, so it is left out.
            const bool isDesk = pile == &table.Desk(), isTimed = card->CardType == CardType::TimeBomb;
            text += Fmt("{0}{1}{2}{3}:{4}{5} ", card->SerialNo, EnumName(card->CardType),
                        GameEx::NumberStr(*card), card->IsShow ? "^" : "_", card->Param(),
                        isDesk && table.IsFree(*card) ? "f" : "");
            if (isDesk && !isTimed) text += Fmt("s{0} ", table.Steps(*card));
        }
    }
    return text;
}

}  // namespace

// Whatever is played, drawn, bought or won, in any level: taking it back leaves nothing behind.
TEST(TriPeaksTable, AnUndoBringsBackWhatWas) {
    HeadlessTable game;
    const GameData& data = GameData::Instance();
    int undone = 0;
    for (const auto& [number, layout] : TriPeaksNormalHandler::Instance().LevelDictionary) {
        SCOPED_TRACE(number);
        game.Deal(number);
        std::vector<StreakEntity> streaks;
        for (const int id : data.LevelConfig.at(number).StreakIds)
            streaks.push_back(data.StreakConfig.at(id));
        for (int round = 0; round < 5; ++round) {
            // One seed drives both the table and the choices made here, so a failure can be
            // repeated. Level 7 in round 2 gets 207.
            Random dice(round * 100 + number);
            TriPeaksTable table(game.Game().CurrentLevel(), dice, streaks);
            table.KeepHistory();
            std::vector<std::string> before;
            for (int move = 0; move < 60 && !table.IsWon(); ++move) {
                const Cards playable = table.PlayableCards();
                const std::string now = Describe(table);
                // Draws or uses a wild card now and then although a card could be played, so that
                // those moves are mixed in as well.
                const bool plays = !playable.empty() && dice.Chance(0.8);
                const bool isAdd = plays && playable.front()->CardType == CardType::Add;
                if (plays)
                    table.Play(playable.front());
                else if (table.CanDraw())
                    table.Draw();
                else if (table.CanUseWild())
                    table.UseWild(100);
                else
                    break;
                // An Add card that is tapped goes back with the move before.
                if (!isAdd || before.empty()) before.push_back(now);
                // Once the table can't undo, the states noted so far can't be reached any more.
                if (!table.CanUndo()) before.clear();
                if (dice.Chance(0.2)) {
                    // Goes back all the way, one noted state per undo. If any were left over at
                    // the end, a move would have been noted that the table doesn't take back.
                    while (table.CanUndo()) {
                        table.Undo();
                        ASSERT_EQ(Describe(table), before.back());
                        before.pop_back();
                        ++undone;
                    }
                    ASSERT_TRUE(before.empty());
                }
            }
        }
    }
    // Makes sure that enough undos really took place for the test to mean something.
    EXPECT_GT(undone, 1000);
}

// Coins stay after an undo. So a row that is filled again has been paid already.
TEST(TriPeaksTable, ARowPaysItsCoinsOnce) {
    HeadlessTable game;
    game.Deal(5);
    Random dice(1);
    // Two equal rows of 100 coins, each filled by a single card here.
    const StreakEntity coins{1, 1, RewardType::Coin, 100, ""};
    TriPeaksTable table(game.Game().CurrentLevel(), dice, {coins, coins});
    table.KeepHistory();
    // The wild card makes any plain card playable. One call is therefore two moves, and the result
    // is the sum of the coins from rows that the played card completed.
    const auto paid = [&table] {
        table.UseWild();
        const Cards cards = table.PlayableCards();
        const auto plain = std::ranges::find(cards, CardType::Common, &CardData::CardType);
        int sum = 0;
        for (const Change& change : table.Play(*plain))
            if (const auto* row = std::get_if<StreakCompleted>(&change)) sum += row->Reward.RewardQuantity;
        return sum;
    };
    EXPECT_EQ(paid(), 100);
    // One undo for the card and one for the wild card. The first row is then open again but
    // already paid, so filling it gives 0, and the card after that fills the second row for 100.
    table.Undo();
    table.Undo();
    EXPECT_EQ(paid(), 0);
    EXPECT_EQ(paid(), 100) << "the next row";
}

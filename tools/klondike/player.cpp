/*
 * Plays Klondike the way a person might, greedy and sometimes blind, to estimate how often a deal
 * is won. Play asks Look for the best move on the table; if there is none, it turns the next stock
 * card or recycles the stock. Look passes possible moves to Consider, which keeps the best legal
 * one that is not overlooked. WinRate repeats this on copies of one table and answers the share of
 * games won.
 */
#include "tools/klondike/player.h"

#include <algorithm>

#include "game/cards/card_numbers.h"

using namespace Game;

namespace Tools {

namespace {

using Table = KlondikeTable;

struct Choice {
    int card = -1, pile = 0, worth = 0;
};

class Player {
public:
    Player(Table& table, double overlooks, Engine::Random& dice)
        : table(table), overlooks(overlooks), dice(dice) {}

    bool Play() {
        constexpr int rounds = 3;  // of the stock without a move, until he gives up
        // Only an empty stock raises idle, and every move sets it back to 0, so the third empty
        // stock in a row without a move loses the game.
        for (int idle = 0; idle < rounds;) {
            if (table.IsOpen()) return true;
            if (const Choice choice = Look(); choice.card >= 0) {
                table.PutDown(choice.card, choice.pile);
                idle = 0;
            } else if (const KlondikeCard* next = table.Pile(Table::Stock).Top()) {
                table.Click(next->Id);
            } else {
                ++idle;
                table.Recycle();
            }
        }
        return false;
    }

private:
    void Consider(int card, int pile, int worth) {
        // The order of the checks matters: dice are rolled only for a legal move that beats the
        // best so far. A worth of 0 never wins, and on a tie the earlier move stays. An overlooked
        // move gets a new roll at the next Look.
        if (worth > best.worth && table.EnablePutDown(card, pile) && !dice.Chance(overlooks))
            best = {card, pile, worth};
    }

    void ConsiderAll(int card, int toColumn, int toWaste) {
        for (int pile = Table::FirstColumn; pile < Table::FirstWaste; ++pile) Consider(card, pile, toColumn);
        for (int pile = Table::FirstWaste; pile < Table::PileCount; ++pile) Consider(card, pile, toWaste);
    }

    Choice Look() {
        best = {};
        for (int pile = Table::FirstColumn; pile < Table::FirstWaste; ++pile) {
            const CardQueue& column = table.Pile(pile);
            const std::vector<int> run = column.UpCards();
            if (run.empty()) continue;
            const int hidden = static_cast<int>(column.Items.size() - run.size());
            const bool isKing =
                CardNumbers::ToNumber(column.Items[hidden].Number) == CardNumbers::NumberInSuit;
            // Moving a whole run is worth more the more cards lie hidden below it: 3 hidden make
            // 63. Without hidden cards it only empties the column, for 20. A king already at the
            // bottom gets 0, or he could wander between empty columns and keep setting idle back.
            ConsiderAll(run.front(), hidden > 0 ? 60 + hidden : isKing ? 0 : 20, 0);
            // The last card goes to a waste pile for 80 if that uncovers a hidden card, which
            // beats every column move, and otherwise for 40.
            ConsiderAll(run.back(), 0, run.size() == 1 && hidden > 0 ? 80 : 40);
        }
        // The drawn card ranks between these: 50 for a waste pile, 30 for a column.
        if (const KlondikeCard* drawn = table.Pile(Table::ExplicitStock).Top())
            ConsiderAll(drawn->Id, 30, 50);
        return best;
    }

    Table& table;
    const double overlooks;
    Engine::Random& dice;
    Choice best;
};

}  // namespace

bool PlayAsPeopleDo(Table& table, double overlooks, Engine::Random& dice) {
    return Player(table, overlooks, dice).Play();
}

float WinRate(const std::vector<int>& numbers, double overlooks, int games) {
    // One set of dice serves all games, so they differ from each other, while the same call gives
    // the same rate again. games has to be above 0, as it divides.
    Engine::Random dice(1);
    const Table table(numbers);
    int won = 0;
    for (int i = 0; i < games; ++i) {
        // Playing changes the table, so each game gets its own copy.
        Table game = table;
        won += PlayAsPeopleDo(game, overlooks, dice);
    }
    return static_cast<float>(won) / static_cast<float>(games);
}

}  // namespace Tools

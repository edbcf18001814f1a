/*
 * Searches a deal depth first for a line of moves that leaves no card hidden, then replays that
 * line on a real KlondikeTable. Solve gives the deal to a Search, whose Try asks Moves what can be
 * done and After for the position that follows, while the line so far and the fingerprints already
 * seen are kept beside the recursion. Each step works on its own copy of the position, so going
 * back means dropping the last move. A line that the table refuses ends in an exception, not in a
 * result.
 */
#include "tools/klondike/solver.h"

#include <algorithm>
#include <array>
#include <stdexcept>
#include <unordered_set>

#include "game/cards/card_numbers.h"

using namespace Game;

namespace Tools {

namespace {

constexpr int Columns = KlondikeTable::ColumnCount, King = CardNumbers::NumberInSuit;
// One past the last column index, so it can't be mistaken for a column.
constexpr int Up = Columns;  // where a move leads, if to no column

struct Move {
    int number;  // with the cards that lie on it
    int destion;
    int worth;
};

struct Column {
    std::vector<int> cards;
    // The first so many of the cards lie face down. While a column holds cards at least one more
    // lies open on them; an empty column has 0.
    int hidden = 0;
};

// Every card of the stock can be reached at any time, so it is but a set.
struct Position {
    std::array<Column, Columns> columns;
    // The highest rank that has gone up in each suit, 0 for none. Moves offers no way back from
    // there.
    std::array<int, CardNumbers::SuitCount> wastes{};
    std::vector<int> stock;

    bool IsOpen() const {
        return std::all_of(columns.begin(), columns.end(),
                           [](const Column& column) { return column.hidden == 0; });
    }
    // Columns that have changed places are the same.
    uint64_t Fingerprint() const {
        const auto mix = [](uint64_t value) {
            value = (value ^ (value >> 31)) * 0x7fb5d329728ea185;
            value = (value ^ (value >> 27)) * 0x81dadef4bc2dd44d;
            return value ^ (value >> 33);
        };
        // The wastes can be left out: a card that is in no column and not in the stock has gone
        // up. Two different positions with the same sum would count as one, which may cost a
        // solution but can't give a false one, since Proves replays the line.
        uint64_t sum = 0;
        for (const Column& column : columns) {
            uint64_t own = column.hidden + 1;
            // Chained, so the order within a column counts, while the plain sums over columns and
            // stock ignore order.
            for (const int number : column.cards) own = mix(own * 64 + number);
            sum += own;
        }
        for (const int number : stock) sum += mix(number + 1000);
        return sum;
    }
};

int Rank(int number) {
    return CardNumbers::ToNumber(number);
}

bool FitsOn(int number, const Column& column) {
    if (column.cards.empty()) return Rank(number) == King;
    const int top = column.cards.back();
    return Rank(number) + 1 == Rank(top) && !CardNumbers::IsSameColor(number, top);
}

bool GoesUp(int number, const Position& position) {
    return Rank(number) == position.wastes[CardNumbers::GetCardSuitNumber(number)] + 1;
}

// No card of the other colour will ever need it.
bool IsSafeUp(int number, const Position& position) {
    if (!GoesUp(number, position)) return false;
    int lowest = King;
    for (int suit = 0; suit < CardNumbers::SuitCount; ++suit)
        if (!CardNumbers::IsSameColor(number, CardNumbers::ToCardNumber(static_cast<CardSuit>(suit), 1)))
            lowest = std::min(lowest, position.wastes[suit]);
    // Aces and twos pass as soon as they fit, as lowest + 2 is at least 2. Higher cards wait for
    // both suits of the other colour: with those at 4 and 6 lowest is 4, so a 5 passes, but a 6
    // stays, because a 5 of the other colour may still have to lie on it.
    return Rank(number) <= lowest + 2 && (Rank(number) <= 2 || Rank(number) <= lowest + 1);
}

class Search {
public:
    Search(const std::vector<int>& numbers, int patience) : patience(patience) {
        // Column i gets i + 1 cards, i of them hidden, which makes 28 for seven columns. A deal
        // too short for the columns makes at() throw.
        size_t next = 0;
        for (int i = 0; i < Columns; ++i) {
            start.columns[i].hidden = i;
            for (int card = 0; card <= i; ++card) start.columns[i].cards.push_back(numbers.at(next++));
        }
        start.stock.assign(numbers.begin() + static_cast<long>(next), numbers.end());
    }

    bool Run() { return Try(start); }
    const std::vector<Move>& Line() const { return line; }
    int Positions() const { return static_cast<int>(seen.size()); }

private:
    bool Try(const Position& position) {
        // Asked before the patience, so a win on the last allowed position still counts.
        if (position.IsOpen()) return true;
        // The fingerprint goes in before the moves are tried, so a position reached again, even in
        // a circle, is dropped at once. When patience runs out, all levels of the recursion fail
        // one after the other.
        if (Positions() >= patience || !seen.insert(position.Fingerprint()).second) return false;
        for (const Move& move : Moves(position)) {
            line.push_back(move);
            if (Try(After(position, move))) return true;
            // After a dead end the line leads to this position again; after a success it stays
            // whole for Line.
            line.pop_back();
        }
        return false;
    }

    static std::vector<Move> Moves(const Position& position) {
        std::vector<Move> moves;
        const auto offer = [&](int number, int except, int worth) {
            bool isEmptyOffered = false;
            for (int i = 0; i < Columns; ++i) {
                const Column& column = position.columns[i];
                if (i == except || !FitsOn(number, column) || (column.cards.empty() && isEmptyOffered))
                    continue;
                // One empty column stands for the others, since it makes no difference which of
                // them is filled.
                isEmptyOffered |= column.cards.empty();
                moves.push_back({number, i, worth});
            }
        };
        for (int i = 0; i < Columns; ++i) {
            const Column& column = position.columns[i];
            if (column.cards.empty()) continue;
            const int top = column.cards.back(), count = static_cast<int>(column.cards.size());
            // Putting this card up costs nothing, so it becomes the only move and the search
            // doesn't branch here.
            if (IsSafeUp(top, position)) return {{top, Up, 0}};
            const bool turns = column.hidden == count - 1 && column.hidden > 0;
            if (GoesUp(top, position)) moves.push_back({top, Up, turns ? 90 : 40});
            for (int place = column.hidden; place < count; ++place) {
                const int number = column.cards[place];
                if (place > column.hidden) {
                    // A run is broken only for the card below that can go up then.
                    if (GoesUp(column.cards[place - 1], position)) offer(number, i, 30);
                } else if (column.hidden > 0) {
                    // The whole open run leaves and the card under it turns. Deeper columns go
                    // first: 66 with six hidden cards, 61 with one.
                    offer(number, i, 60 + column.hidden);
                } else if (Rank(number) != King) {
                    // This empties a column. A king at its foot stays, as he would only swap one
                    // empty column for another.
                    offer(number, i, 20);
                }
            }
        }
        for (const int number : position.stock) {
            if (IsSafeUp(number, position)) return {{number, Up, 0}};
            if (GoesUp(number, position)) moves.push_back({number, Up, 50});
            offer(number, -1, Rank(number) == King ? 45 : 35);
        }
        // Stable, so moves of equal worth keep the order in which they were found, and a deal
        // gives the same line on each run.
        std::stable_sort(moves.begin(), moves.end(),
                         [](const Move& a, const Move& b) { return a.worth > b.worth; });
        return moves;
    }

    static Position After(Position position, const Move& move) {
        std::vector<int> run{move.number};
        // A stock card moves alone, so the run stays as it was set up. Otherwise the card takes
        // along all that lies on it.
        if (std::erase(position.stock, move.number) == 0)
            for (Column& column : position.columns) {
                const auto place = std::find(column.cards.begin(), column.cards.end(), move.number);
                if (place == column.cards.end()) continue;
                run.assign(place, column.cards.end());
                column.cards.erase(place, column.cards.end());
                // Of five cards with three hidden, taking both open ones leaves three, and
                // clamp(2, 0, 3) turns one of them. Taking just the last leaves four, and clamp(3,
                // 0, 3) keeps three hidden.
                column.hidden = std::clamp(static_cast<int>(column.cards.size()) - 1, 0, column.hidden);
                break;
            }
        if (move.destion == Up) {
            ++position.wastes[CardNumbers::GetCardSuitNumber(move.number)];
        } else {
            auto& cards = position.columns[move.destion].cards;
            cards.insert(cards.end(), run.begin(), run.end());
        }
        return position;
    }

    const int patience;
    Position start;
    std::vector<Move> line;
    std::unordered_set<uint64_t> seen;
};

int CardOf(const std::vector<int>& numbers, int number) {
    // The table knows a card by its place in the deal, the search by its number.
    return static_cast<int>(std::find(numbers.begin(), numbers.end(), number) - numbers.begin());
}

void DrawUntilOnTop(KlondikeTable& table, int card) {
    // A card that lies in a column ends this at once. Otherwise cards are drawn, and the stock
    // turned over when empty, until the wanted one comes out on top.
    while (table.PileOf(card) <= KlondikeTable::ExplicitStock) {
        const KlondikeCard* drawn = table.Pile(KlondikeTable::ExplicitStock).Top();
        if (drawn && drawn->Id == card) return;
        if (const KlondikeCard* next = table.Pile(KlondikeTable::Stock).Top())
            table.Click(next->Id);
        else
            table.Recycle();
    }
}

bool Proves(const std::vector<int>& numbers, const std::vector<Move>& line) {
    KlondikeTable table(numbers);
    for (const Move& move : line) {
        const int card = CardOf(numbers, move.number);
        DrawUntilOnTop(table, card);
        const bool moved =
            move.destion == Up
                ? static_cast<bool>(table.Click(card))
                : static_cast<bool>(table.PutDown(card, KlondikeTable::FirstColumn + move.destion));
        if (!moved) return false;
    }
    // The search stops as soon as nothing is hidden, so the table has to bring up the rest by
    // itself.
    if (!table.IsOpen()) return false;
    while (table.AutoComplete()) {
    }
    return table.IsCompleted();
}

}  // namespace

std::optional<SolvedDeal> Solve(const std::vector<int>& numbers, int patience) {
    Search search(numbers, patience);
    // No line was found within the patience, which doesn't prove that there is none.
    if (!search.Run()) return std::nullopt;
    if (!Proves(numbers, search.Line()))
        throw std::logic_error("the solver plays by other rules than the game");
    return SolvedDeal{static_cast<int>(search.Line().size()), search.Positions()};
}

}  // namespace Tools

#pragma once

#include <array>
#include <vector>

#include "engine/basics/random.h"
#include "game/cards/card_types.h"

namespace Game {

struct KlondikeCard {
    int Id = 0;  // the same through the whole game, 0 to 51
    int Number = 0;
    bool IsShow = false;

    bool operator==(const KlondikeCard&) const = default;
};

// A pile, its bottom card first.
struct CardQueue {
    std::vector<KlondikeCard> Items;

    const KlondikeCard* Top() const { return Items.empty() ? nullptr : &Items.back(); }
    int GetIndex(int card) const;               // -1 when it lies elsewhere
    const KlondikeCard* MinNumberCard() const;  // of equal ranks the upper one
    std::vector<int> TopN(int card) const;      // the card and all that lie on it
    std::vector<int> UpCards() const;
    bool IsOpen() const;  // no card is face down

    bool operator==(const CardQueue&) const = default;
};

// What a move did, for those who show it. Empty when it was not allowed: then nothing has changed.
struct MoveData {
    struct CardMove {
        int Card, Source, Destion;
    };
    std::vector<CardMove> Cards;  // in the order in which they come to lie
    std::vector<int> Turned;      // cards that stay where they are, but show their other side
    int Coins = 0;

    explicit operator bool() const { return !Cards.empty(); }
};

// One game of Klondike, drawing one card at a time: every rule, no time and no window. The screen, headless
// players and the deal maker all play here.
class KlondikeTable {
public:
    static constexpr int ColumnCount = 7, WasteCount = 4;  // a waste is built up by suit from the Ace
    // The places of the piles.
    static constexpr int Stock = 0, ExplicitStock = 1, FirstColumn = 2,
                         FirstWaste = FirstColumn + ColumnCount, PileCount = FirstWaste + WasteCount;
    static CardCategory CategoryOf(int pile);
    static int Points(CardCategory source, CardCategory destion, int cards);

    KlondikeTable() = default;
    // Deals the numbers from the front: to the columns, then to the stock, whose last card is drawn first.
    explicit KlondikeTable(const std::vector<int>& numbers);

    const CardQueue& Pile(int pile) const { return now.Piles[pile]; }
    int PileOf(int card) const;
    const KlondikeCard& Find(int card) const;
    int CurrentCoins() const { return now.Coins; }
    // Nothing is hidden in the columns any more: the rest plays itself.
    bool IsOpen() const;
    bool IsCompleted() const;

    // Whether the card, with all that lie on it, may go to that pile.
    bool EnablePutDown(int card, int pile) const;

    // ---- Moves
    // A tap: draws, or finds the card its place. Outside the columns it means the top card.
    MoveData Click(int card);
    MoveData PutDown(int card, int pile);
    // Turns the cards that were drawn over, to be drawn again in the same order.
    MoveData Recycle();
    MoveData Undo();
    // The lowest card of the table goes to its waste, wherever it lies.
    MoveData UseMagic();
    // Deals all hidden cards anew; the answer names those that had been drawn. What was before can't be taken
    // back.
    MoveData Shuffle(Random& dice);
    // The next step of a game that plays itself: first the whole stock turns over, then the cards leave.
    MoveData AutoComplete();

    struct Hint {
        std::vector<int> Cards;  // none when only a tool or the cards already drawn can help
        int Destion = 0;
    };
    Hint FindHint() const;

private:
    struct State {
        std::array<CardQueue, PileCount> Piles;
        int Coins = 0;
    };

    int FindWasteQueue(int card) const;  // -1 when there is none
    int FindDeskQueue(int card, bool fromHint) const;
    Hint FindQueue(const std::vector<int>& cards) const;
    void PutOnWaste(int card);
    void Transfer(const std::vector<int>& cards, int destion);
    void TurnStock(int source, int destion);
    static MoveData Difference(const State& before, const State& after);
    MoveData Record(State before);

    State now;
    std::vector<State> history;  // as the table was before each move
};

}  // namespace Game

#pragma once

#include <optional>
#include <variant>
#include <vector>

#include "game/cards/card_data.h"
#include "game/data/records/level_records.h"

// What happened on a table, in its order: the answer to every move. The table is already as it will be; a
// view takes its time to show the way there.
namespace Game {

// A card has left the desk and counts for the player.
struct Cleared {
    // Onto the waste, after its partner, away with the others that a tool takes, or cut in two.
    enum class Way { Played, Along, Taken, Cut };

    CardDataPtr Card;
    Way How = Way::Played;
    int Number = 0;  // the one of its numbers that counts; 0 for a card without any
    int Combo = 0;
    int Coins = 0, Gems = 0;  // that lay on it
    int StreakSlot = -1;      // its place in the row, if it counts there
    bool FillsRow = false;
};

// From the stock's top to the waste.
struct Drawn {
    CardDataPtr Card;
};

// The waste's top card was used up to hit a card that stays.
struct Hit {
    CardDataPtr Card, Thrown;
    CardType Was{};
};

// Nothing lies on the card any more. It turns up if it lay face down.
struct Freed {
    CardDataPtr Card;
    bool Turns = false;
};

// A Random card has shown what it is.
struct Decided {
    CardDataPtr Card;
};

// Another move, or second, has counted on a card: its number has changed, or it is nearer to its end.
struct Counted {
    CardDataPtr Card;
};

struct Exploded {
    CardDataPtr Card;
    Cards Lost;  // of the stock, the farthest first
};

struct Unlocked {
    CardDataPtr Key, Lock;
};

struct CloudLifted {
    CardDataPtr Card;
};

// A balloon is off its card.
struct SetLoose {
    CardDataPtr Card;
};

// An Add card has become cards at the bottom of the stock.
struct TurnedIntoStock {
    CardDataPtr Card;
    Cards New;  // in the order in which they go there
};

// A full row. Its cards have been slipped into the stock.
struct StreakCompleted {
    StreakEntity Reward;
    Cards New;
};

// A card of a tool lies on the waste.
struct WildPlayed {
    CardDataPtr Card;
};

// The drawn tool card goes, with the open cards that are Cleared after this.
struct RemoveCardsUsed {
    CardDataPtr Card;
};

// Cards of the desk have become wild ones.
struct MadeWild {
    Cards Changed;
};

// Bought cards, at the bottom of the stock.
struct StockAdded {
    Cards New;
};

// Cards that a booster has slipped into the stock.
struct StockGiven {
    Cards New;
};

using Change = std::variant<Cleared, Drawn, Hit, Freed, Decided, Counted, Exploded, Unlocked, CloudLifted,
                            SetLoose, TurnedIntoStock, StreakCompleted, WildPlayed, RemoveCardsUsed, MadeWild,
                            StockAdded, StockGiven>;
using Changes = std::vector<Change>;

// The answer to an undo. What was earned stays the player's.
struct TakenBack {
    // Without a pile, the card is not in the game before or after.
    struct Way {
        CardDataPtr Card;
        std::optional<CardCategory> From, To;
    };

    CardOperatorType Operation = CardOperatorType::Common;
    int Cost = 0;            // coins paid for a wild card
    std::vector<Way> Moved;  // the last played first
    Cards Turned, Changed;   // of those that stay on the desk
};

}  // namespace Game

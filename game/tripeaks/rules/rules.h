#pragma once

#include <functional>

#include "engine/basics/random.h"
#include "game/cards/card_data.h"

// The rules of TriPeaks, for the view and for whoever plays without one. Desks are lists of cards in the
// layout's order; a card that has left is no longer in the list.
namespace Game::Rules {

struct Match {
    bool IsAllowed = false;
    bool IsNumber2 = false;  // the desk card's second number is the one that fits

    explicit operator bool() const { return IsAllowed; }
};

// Whether the numbers of a desk card and of the waste's top card fit.
Match CanEliminate(const CardData& desk, const CardData& compare);

// Whether the card may be tapped at all, apart from what lies on the waste.
bool IsAvailable(const CardData& card, bool isCovered, bool isInView = true);

// Whether a card that may be tapped can be played now. `wasteTop` is null when the waste is empty; `partner`
// is a connected card's partner while it lies on the desk.
Match CanEliminate(const CardData& desk, const CardData* wasteTop, bool isPartnerAvailable);

// What a play does to the card itself. True when it leaves the desk; false when the play only took a hit or a
// special kind off it.
bool Eliminate(CardData& card);

// The number of a card that changes with every move counted while it is available, after one more move; or
// after one fewer.
int NextNumber(const CardData& card, bool increase);

// Moves, or seconds, that a bomb waits; then it takes cards from the far end of the stock.
constexpr int BombLength = 15;
constexpr int BombedCards = 3;

// Turns a revealed Random card into what it hides.
void DecideRandomCard(CardData& card, Random& dice, const std::function<int()>& getANumber);

// One that lies free from the start has nothing to hide: it is a wild card.
void OpenFreeRandomCard(const Cards& desk, CardData& card);

const CardDataPtr* Find(const Cards& desk, int serialNo);
bool HasUpCards(const Cards& desk, const CardData& card);
// The card and everything under it, or over it.
Cards FindDownCards(const Cards& desk, const CardDataPtr& card);
Cards FindUpCards(const Cards& desk, const CardDataPtr& card);
// Which of the cards `serials` are free now that the card on them has left.
Cards FreedCards(const Cards& desk, const std::vector<int>& serials);
// The key of a lock or the lock of a key, if it is free too; null otherwise.
CardDataPtr FindKeyPartner(const Cards& desk, const CardData& item);

// The suits that lift the cloud; all of them can be had from the cards beside it.
constexpr size_t CloudSuitCount = 3;
std::vector<CardSuit> ChooseCloudSuits(const Cards& desk);

// Place `index`, counted from the bottom, of a stock of `count` cards that lies as a fan; the top card lies
// at `first`.
float CalculateStockCardPosX(int index, int count, float first, float padding);
// Where a card is slipped into the stock: never on top, and not at the very bottom.
int RandomStockPlace(int count, Random& dice);

// How much of a scroll level's board the screen shows, and how far from its left edge the leftmost card
// stands.
constexpr float ViewWidth = 1200, ScrollMargin = 200;
// Where the view begins: it follows the cards that are left, up to the end of the board. `lastX` is the
// rightmost card's place in the layout.
float ViewLeft(const Cards& desk, float lastX);
bool IsInView(const CardData& card, float viewLeft);

}  // namespace Game::Rules

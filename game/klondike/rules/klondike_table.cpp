/*
 * Keeps the state of one game and applies its rules: which card fits where, what a move pays and
 * what the tools do. A player's move copies now, changes it through Transfer and hands the copy to
 * Record, which files it for Undo and returns the difference between the two states. AutoComplete
 * works the same way but files nothing, and Shuffle empties the history. Cards are passed on by
 * Id, since a move shifts them in their vectors and ends pointers to them.
 */
#include "game/klondike/rules/klondike_table.h"

#include <algorithm>
#include <utility>

#include "game/cards/card_numbers.h"

namespace Game {

namespace {

constexpr int King = CardNumbers::NumberInSuit;

int Rank(int number) {
    return CardNumbers::ToNumber(number);
}

// A waste takes the next number of the same suit, or an Ace when empty; a column takes the other
// colour one rank lower, such as a red 6 on a black 7, or a King when empty. The two stock piles
// take nothing by this rule; they are filled through Transfer without asking it.
bool Fits(int number, const KlondikeCard* top, CardCategory category) {
    switch (category) {
        case CardCategory::Waste:
            return top ? CardNumbers::IsSameSuit(number, top->Number) && number == top->Number + 1
                       : Rank(number) == 1;
        case CardCategory::Desk:
            return top ? !CardNumbers::IsSameColor(number, top->Number) &&
                             Rank(number) + 1 == Rank(top->Number)
                       : Rank(number) == King;
        default:
            return false;
    }
}

}  // namespace

// ---- piles

int CardQueue::GetIndex(int card) const {
    const auto found =
        std::find_if(Items.begin(), Items.end(), [&](const auto& item) { return item.Id == card; });
    return found == Items.end() ? -1 : static_cast<int>(found - Items.begin());
}

const KlondikeCard* CardQueue::MinNumberCard() const {
    const KlondikeCard* lowest = nullptr;
    for (const KlondikeCard& card : Items)
        if (!lowest || Rank(card.Number) <= Rank(lowest->Number)) lowest = &card;
    return lowest;
}

std::vector<int> CardQueue::TopN(int card) const {
    std::vector<int> cards;
    for (const KlondikeCard& item : Items)
        if (item.Id == card || !cards.empty()) cards.push_back(item.Id);
    return cards;
}

std::vector<int> CardQueue::UpCards() const {
    std::vector<int> cards;
    for (const KlondikeCard& item : Items)
        if (item.IsShow) cards.push_back(item.Id);
    return cards;
}

bool CardQueue::IsOpen() const {
    return std::all_of(Items.begin(), Items.end(), [](const KlondikeCard& card) { return card.IsShow; });
}

// ---- the table

CardCategory KlondikeTable::CategoryOf(int pile) {
    if (pile == Stock) return CardCategory::Stock;
    if (pile == ExplicitStock) return CardCategory::ExplicitStock;
    return pile < FirstWaste ? CardCategory::Desk : CardCategory::Waste;
}

int KlondikeTable::Points(CardCategory source, CardCategory destion, int cards) {
    constexpr int fromStockToDesk = 5, fromDeskToWaste = 10, unit = 3;
    const auto height = [](CardCategory category) {
        if (category == CardCategory::Waste) return fromStockToDesk + fromDeskToWaste;
        return category == CardCategory::Desk ? fromStockToDesk : 0;
    };
    // The heights are 0 for both stock piles, 5 for a column and 15 for a waste. So one card from
    // column to waste pays (15 - 5) * 3 = 30, from stock to waste 45, and from waste back to
    // column -30.
    return (height(destion) - height(source)) * cards * unit;
}

KlondikeTable::KlondikeTable(const std::vector<int>& numbers) {
    // Column n, counted from 0, gets n + 1 cards, 28 in all, and 52 numbers leave 24 for the
    // stock. A card's Id is its place in the numbers; with fewer than 28 of them at() throws.
    int next = 0;
    const auto deal = [&](int pile) {
        now.Piles[pile].Items.push_back({next, numbers.at(next), false}), ++next;
    };
    for (int column = 0; column < ColumnCount; ++column) {
        for (int i = 0; i <= column; ++i) deal(FirstColumn + column);
        now.Piles[FirstColumn + column].Items.back().IsShow = true;
    }
    while (next < static_cast<int>(numbers.size())) deal(Stock);
}

int KlondikeTable::PileOf(int card) const {
    for (int pile = 0; pile < PileCount; ++pile)
        if (Pile(pile).GetIndex(card) >= 0) return pile;
    throw std::out_of_range("no such card on the table");
}

const KlondikeCard& KlondikeTable::Find(int card) const {
    const CardQueue& pile = Pile(PileOf(card));
    return pile.Items[pile.GetIndex(card)];
}

bool KlondikeTable::IsOpen() const {
    return std::all_of(now.Piles.begin() + FirstColumn, now.Piles.begin() + FirstWaste,
                       [](const CardQueue& pile) { return pile.IsOpen(); });
}

bool KlondikeTable::IsCompleted() const {
    return std::all_of(now.Piles.begin(), now.Piles.begin() + FirstWaste,
                       [](const CardQueue& pile) { return pile.Items.empty(); });
}

// ---- where a card may go

bool KlondikeTable::EnablePutDown(int card, int pile) const {
    const int source = PileOf(card);
    const KlondikeCard& moved = Find(card);
    if (source == pile || !moved.IsShow) return false;
    // Only columns give, and take, more than one card.
    const bool isRun = Pile(source).Top()->Id != card;
    if (isRun && (CategoryOf(source) != CardCategory::Desk || CategoryOf(pile) != CardCategory::Desk))
        return false;
    // Comparing the moved card alone is enough: those on it already follow it by the same rules.
    return Fits(moved.Number, Pile(pile).Top(), CategoryOf(pile));
}

int KlondikeTable::FindWasteQueue(int card) const {
    for (int pile = FirstWaste; pile < PileCount; ++pile)
        if (EnablePutDown(card, pile)) return pile;
    return -1;
}

int KlondikeTable::FindDeskQueue(int card, bool fromHint) const {
    const int source = PileOf(card);
    // Nothing is won by a King that hides no card.
    const bool staysForHint = fromHint && CategoryOf(source) == CardCategory::Desk && Pile(source).IsOpen();
    for (int pile = FirstColumn; pile < FirstWaste; ++pile)
        if (EnablePutDown(card, pile) && !(staysForHint && Pile(pile).Items.empty())) return pile;
    return -1;
}

// ---- moves

void KlondikeTable::Transfer(const std::vector<int>& cards, int destion) {
    const int source = PileOf(cards.front());
    std::vector<KlondikeCard>& from = now.Piles[source].Items;
    for (const int id : cards) {
        // Copied before the erase, which would leave a reference dangling.
        KlondikeCard card = Find(id);
        card.IsShow = destion != Stock;
        std::erase_if(from, [&](const KlondikeCard& other) { return other.Id == id; });
        now.Piles[destion].Items.push_back(card);
    }
    // Uncovers the next card of a column; one that lies there open already stays open.
    if (CategoryOf(source) == CardCategory::Desk && !from.empty()) from.back().IsShow = true;
    now.Coins += Points(CategoryOf(source), CategoryOf(destion), static_cast<int>(cards.size()));
}

// The upper card first, so the order turns round as with a real pile.
void KlondikeTable::TurnStock(int source, int destion) {
    while (const KlondikeCard* top = Pile(source).Top()) Transfer({top->Id}, destion);
}

MoveData KlondikeTable::Difference(const State& before, const State& after) {
    struct Place {
        int pile;
        bool isShow;
    };
    // Id serves as the index, so both states must hold the same cards, with Ids below 52.
    std::array<Place, 52> places{};
    for (int pile = 0; pile < PileCount; ++pile)
        for (const KlondikeCard& card : before.Piles[pile].Items) places[card.Id] = {pile, card.IsShow};
    MoveData move;
    for (int pile = 0; pile < PileCount; ++pile)
        for (const KlondikeCard& card : after.Piles[pile].Items) {
            const Place& old = places[card.Id];
            if (old.pile != pile)
                move.Cards.push_back({card.Id, old.pile, pile});
            else if (old.isShow != card.IsShow)
                move.Turned.push_back(card.Id);
        }
    move.Coins = after.Coins - before.Coins;
    return move;
}

MoveData KlondikeTable::Record(State before) {
    // Has to run after the move, as now must already hold the result.
    history.push_back(std::move(before));
    return Difference(history.back(), now);
}

MoveData KlondikeTable::Click(int card) {
    const int source = PileOf(card);
    if (CategoryOf(source) != CardCategory::Desk) card = Pile(source).Top()->Id;
    if (source == Stock) {
        State before = now;
        Transfer({card}, ExplicitStock);
        return Record(std::move(before));
    }
    // A card on a waste is not sent to another waste, only back to a column; the others try the
    // wastes first.
    int destion = CategoryOf(source) == CardCategory::Waste ? -1 : FindWasteQueue(card);
    if (destion < 0) destion = FindDeskQueue(card, false);
    return destion < 0 ? MoveData() : PutDown(card, destion);
}

MoveData KlondikeTable::PutDown(int card, int pile) {
    // Refused before anything is copied, so a failed move leaves no entry for Undo.
    if (!EnablePutDown(card, pile)) return {};
    State before = now;
    Transfer(Pile(PileOf(card)).TopN(card), pile);
    return Record(std::move(before));
}

MoveData KlondikeTable::Recycle() {
    if (!Pile(Stock).Items.empty() || Pile(ExplicitStock).Items.empty()) return {};
    State before = now;
    // With A, B, C drawn in that order, C goes over first and A ends on top, to be drawn first
    // again.
    TurnStock(ExplicitStock, Stock);
    return Record(std::move(before));
}

MoveData KlondikeTable::Undo() {
    if (history.empty()) return {};
    // The coins are part of the state and go back with it: undoing a move that paid 30 reports
    // -30.
    const State before = std::exchange(now, std::move(history.back()));
    history.pop_back();
    return Difference(before, now);
}

// ---- tools

// Lower cards have gone before it, so one of the wastes takes it.
void KlondikeTable::PutOnWaste(int card) {
    // Fits is asked instead of EnablePutDown, which would refuse a covered card or one beneath
    // others.
    for (int pile = FirstWaste; pile < PileCount; ++pile)
        if (Fits(Find(card).Number, Pile(pile).Top(), CardCategory::Waste)) return Transfer({card}, pile);
}

MoveData KlondikeTable::UseMagic() {
    const KlondikeCard* lowest = nullptr;
    const auto offer = [&](int pile) {
        const KlondikeCard* card = Pile(pile).MinNumberCard();
        // Strictly lower, so among equal ranks the pile offered first wins: columns from the left,
        // then the drawn cards, then the stock.
        if (card && (!lowest || Rank(card->Number) < Rank(lowest->Number))) lowest = card;
    };
    for (int pile = FirstColumn; pile < FirstWaste; ++pile) offer(pile);
    offer(ExplicitStock);
    offer(Stock);
    if (!lowest) return {};
    State before = now;
    PutOnWaste(lowest->Id);
    return Record(std::move(before));
}

MoveData KlondikeTable::Shuffle(Random& dice) {
    const State before = now;
    // Comes first, so that the drawn cards are covered and join the shuffle.
    TurnStock(ExplicitStock, Stock);
    const MoveData move = Difference(before, now);
    std::vector<int*> hidden;
    for (int pile = Stock; pile < FirstWaste; ++pile)
        for (KlondikeCard& card : now.Piles[pile].Items)
            if (!card.IsShow) hidden.push_back(&card.Number);
    // Swaps only the Numbers; Id, place and side stay, so a view that keeps a Number by Id has to
    // read it again. Each card, from the last down, changes with one at or before its place,
    // itself included.
    for (int i = static_cast<int>(hidden.size()) - 1; i > 0; --i)
        std::swap(*hidden[i], *hidden[dice.Between(0, i)]);
    // The older states hold the Numbers from before the shuffle.
    history.clear();
    return move;
}

MoveData KlondikeTable::AutoComplete() {
    State before = now;
    // Once the stock is empty each call sends off one card; the empty answer at the end stops
    // loops such as the one in KlondikeGame::AutoComplete.
    if (!Pile(Stock).Items.empty()) {
        TurnStock(Stock, ExplicitStock);
        return Difference(before, now);
    }
    const KlondikeCard* lowest = nullptr;
    for (int pile = ExplicitStock; pile < FirstWaste; ++pile)
        for (const KlondikeCard& card : Pile(pile).Items)
            if (!lowest || Rank(card.Number) < Rank(lowest->Number)) lowest = &card;
    if (!lowest) return {};
    PutOnWaste(lowest->Id);
    return Difference(before, now);
}

KlondikeTable::Hint KlondikeTable::FindQueue(const std::vector<int>& cards) const {
    if (cards.empty()) return {};
    // The last card is the top one, which alone may go to a waste; the first takes the whole open
    // run with it to another column.
    if (const int pile = FindWasteQueue(cards.back()); pile >= 0) return {{cards.back()}, pile};
    if (const int pile = FindDeskQueue(cards.front(), true); pile >= 0) return {cards, pile};
    return {};
}

KlondikeTable::Hint KlondikeTable::FindHint() const {
    for (int pile = FirstColumn; pile < FirstWaste; ++pile)
        if (Hint hint = FindQueue(Pile(pile).UpCards()); !hint.Cards.empty()) return hint;
    if (const KlondikeCard* drawn = Pile(ExplicitStock).Top())
        if (Hint hint = FindQueue({drawn->Id}); !hint.Cards.empty()) return hint;
    if (const KlondikeCard* next = Pile(Stock).Top()) return {{next->Id}, ExplicitStock};
    return {};
}

}  // namespace Game

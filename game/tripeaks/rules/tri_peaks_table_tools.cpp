// What the player's tools and boosters do to the table.

#include <algorithm>

#include "game/tripeaks/rules/tri_peaks_table.h"

namespace Game {

Changes TriPeaksTable::UseWild(int cost) {
    // The cost is only stored with the step, so that Undo can name it in its answer. Combo, row
    // and step counts go on as they were.
    Remember(CardOperatorType::UseWild, cost);
    const CardDataPtr card = NewStockCard(CardType::Wild);
    PutOnWaste(card);
    changes.push_back(WildPlayed{card});
    return Answer();
}

Changes TriPeaksTable::AddStockCards(int count) {
    // Purchases count from 1. One that the deal keeps no keys for gets an empty list, and then all
    // its cards are ordinary.
    const std::vector<int>& keys = keysForSale[++purchases];
    Cards bought;
    for (int i = 0; i < count; ++i) {
        const bool isKey = i < static_cast<int>(keys.size());
        // Put at the back, the key is the very number that NewStockCard takes next. With one key
        // and a count of 3, the first card gets the key and the others the numbers that follow.
        if (isKey) now.numbers.push_back(keys[i]);
        bought.push_back(NewStockCard(CardType::Common));
        bought.back()->IsKeyCard = isKey;
    }
    // Keys were made first; shuffling keeps them from always lying at the same end.
    dice->Shuffle(bought);
    now.stock.insert(now.stock.begin(), bought.begin(), bought.end());
    KeepInHistory(bought);
    changes.push_back(StockAdded{bought});
    if (now.waste.empty()) {
        // Comes after KeepInHistory, so undoing this draw leaves the bought cards in the stock.
        Remember();
        DrawTop();
    }
    return Answer();
}

void TriPeaksTable::SlipIntoStock(const Cards& cards) {
    Cards& stock = now.stock;
    for (const CardDataPtr& card : cards)
        stock.insert(stock.begin() + Rules::RandomStockPlace(static_cast<int>(stock.size()), *dice), card);
}

// ---- boosters

Changes TriPeaksTable::GiveThreeCards() {
    Cards cards;
    for (int i = 0; i < 3; ++i) cards.push_back(NewStockCard(CardType::Common));
    SlipIntoStock(cards);
    changes.push_back(StockGiven{cards});
    return Answer();
}

// The outermost on the left, on the right, and on the left again.
Changes TriPeaksTable::RemoveThreeCards() {
    // Each card is chosen only after the one before is cut, so a card freed by the first cut can
    // be the second.
    for (const bool leftFirst : {true, false, true})
        if (const CardDataPtr card = ChooseOutermost(leftFirst)) Clear(card, card->Number, Cleared::Way::Cut);
    Forget();
    return Answer();
}

CardDataPtr TriPeaksTable::ChooseOutermost(bool leftFirst) const {
    Cards open, sides[2];
    for (const CardDataPtr& card : now.desk)
        if (IsAvailable(*card)) open.push_back(card);
    if (open.empty()) return nullptr;
    // Index 0 holds the left side including the exact middle, index 1 the right.
    for (const CardDataPtr& card : open)
        if (card->CardType == CardType::Common) sides[card->Position[0] > 0].push_back(card);
    // Takes the wanted side unless it is empty, then the other: leftFirst with no cards on the
    // left gives index 1.
    const Cards& side = sides[leftFirst ? sides[0].empty() : !sides[1].empty()];
    // No open card is Common, so any open one will do.
    if (side.empty()) return dice->Pick(open);
    return *std::max_element(side.begin(), side.end(), [](const CardDataPtr& a, const CardDataPtr& b) {
        return std::abs(a->Position[0]) < std::abs(b->Position[0]);
    });
}

// Cards that lie face down first; with too few of them, any.
Changes TriPeaksTable::MakeWild() {
    constexpr size_t count = 3;
    Cards hidden, plain;
    for (const CardDataPtr& card : now.desk) {
        if (card->CardType != CardType::Common) continue;
        plain.push_back(card);
        if (!card->IsShow) hidden.push_back(card);
    }
    // With 2 hidden among 7 Common cards the choice is made from all 7, and the hidden ones get no
    // preference.
    Cards& chosen = hidden.size() < count ? plain : hidden;
    dice->Shuffle(chosen);
    // On a wide board, where the player sees it.
    std::stable_partition(chosen.begin(), chosen.end(),
                          [this](const CardDataPtr& card) { return IsInView(*card); });
    // Cut only after the shuffle and the partition: cards in view come first, in random order
    // among themselves, and there may be fewer than three.
    chosen.resize(std::min(count, chosen.size()));
    for (const CardDataPtr& card : chosen) {
        card->CardType = CardType::Wild;
        card->IsShow = true;
    }
    if (!chosen.empty()) changes.push_back(MadeWild{chosen});
    return Answer();
}

Changes TriPeaksTable::PlaceRemoveCards(int timesUsed) {
    constexpr int timesEasy = 3;
    const int count = static_cast<int>(now.stock.size());
    int place = 0;
    if (count > 0) {
        // For 20 cards low is 5 and high is 13. Chances 0 to 2 give place 19, chances 3 to 6 a
        // place from 13 up to 19, and the rest one from 5 up to 12.
        const int chance = dice->Between(0, 9), low = count / 4, high = 2 * count / 3;
        if (chance < 3 || timesUsed < timesEasy)
            place = count - 1;
        else if (chance <= 6)
            place = dice->Between(std::min(high, count - 1), count - 1);
        else
            place = dice->Between(low, std::max(low, high - 1));
    }
    const CardDataPtr card = NewStockCard(CardType::RemoveCards);
    // Inserting at place pushes the card found there one up, so count - 1 lands right below the
    // top. In an empty stock the card is itself the top.
    now.stock.insert(now.stock.begin() + place, card);
    changes.push_back(StockGiven{{card}});
    return Answer();
}

// The tool card goes, and takes every open plain card along.
void TriPeaksTable::RemoveOpenCards(const CardDataPtr& toolCard) {
    // DrawTop had put it on the waste; without it the card below is the one to match again.
    std::erase(now.waste, toolCard);
    changes.push_back(RemoveCardsUsed{toolCard});
    // Collected before the first Clear, since that changes the desk. Cards uncovered along the way
    // aren't taken, while open ones outside the view are.
    Cards open;
    for (const CardDataPtr& card : now.desk)
        if (card->CardType == CardType::Common && card->IsShow && IsFree(*card)) open.push_back(card);
    for (const CardDataPtr& card : open) Clear(card, card->Number, Cleared::Way::Taken);
}

}  // namespace Game

// What cards of special kinds do when they are freed, and when their time has come.

#include <algorithm>

#include "game/cards/card_numbers.h"
#include "game/tripeaks/rules/tri_peaks_table.h"

namespace Game {

void TriPeaksTable::Reveal(const std::vector<int>& serials) {
    const Cards freed = Rules::FreedCards(now.desk, serials);
    // Every mark is set before the first card is turned up, because TurnUp may remove cards and
    // reveal others, and those steps must see the whole group as free.
    for (const CardDataPtr& card : freed) now.marks[card->SerialNo].isFree = true;
    for (const CardDataPtr& card : freed) TurnUp(card);
}

void TriPeaksTable::TurnUp(const CardDataPtr& card) {
    // The second value tells whether the card lay face down until now: exchange opens it and
    // returns the old IsShow.
    changes.push_back(Freed{card, !std::exchange(card->IsShow, true)});
    switch (card->CardType) {
        case CardType::Add:
            return TurnIntoStock(card);
        case CardType::Key:
        case CardType::Lock:
            return RemoveKeyAndLock(card);
        case CardType::Random: {
            // A generator of its own, so the order of turning doesn't matter: with fate 1000, the
            // card with serial 7 starts from 1007 each time.
            Random luck(static_cast<uint64_t>(fate) + card->SerialNo);
            Rules::DecideRandomCard(*card, luck, [this] { return GetANumber(); });
            changes.push_back(Decided{card});
            return;
        }
        default:
            return;
    }
}

void TriPeaksTable::RemoveKeyAndLock(const CardDataPtr& item) {
    // A key and its lock that become free together are both turned; the first one takes the second along.
    if (std::find(now.desk.begin(), now.desk.end(), item) == now.desk.end()) return;
    const CardDataPtr partner = Rules::FindKeyPartner(now.desk, *item);
    // Without a partner the card just stays open on the desk.
    if (!partner) return;
    const bool isKey = item->CardType == CardType::Key;
    changes.push_back(Unlocked{isKey ? item : partner, isKey ? partner : item});
    // Both leave before anything is revealed, so a card lying under the two isn't still held by
    // the second.
    TakeOff(item);
    TakeOff(partner);
    Reveal(item->BottomNodes);
    Reveal(partner->BottomNodes);
    Forget();
}

void TriPeaksTable::TurnIntoStock(const CardDataPtr& addCard) {
    Cards cards;
    for (int i = 0; i < addCard->Param(); ++i) {
        cards.push_back(NewStockCard(CardType::Common));
        // The front is the bottom of the stock. Two new cards x and y turn a, b into y, x, a, b,
        // so b is still drawn next and y last.
        now.stock.insert(now.stock.begin(), cards.back());
    }
    changes.push_back(TurnedIntoStock{addCard, cards});
    TakeOff(addCard);
    Reveal(addCard->BottomNodes);
}

// Each card that goes feeds one of the suits that are still wanted.
void TriPeaksTable::FeedCloud(int number) {
    std::vector<bool>& collected = now.cloudCollected;
    for (size_t i = 0; i < collected.size(); ++i) {
        // One card fills at most one place. A suit wanted twice would need two cards.
        if (collected[i] || cloudSuits[i] != CardNumbers::GetCardSuit(number)) continue;
        collected[i] = true;
        // Reached only after a place was filled, so a level without wanted suits never lifts a
        // cloud here.
        if (std::find(collected.begin(), collected.end(), false) == collected.end()) LiftCloud();
        return;
    }
}

void TriPeaksTable::LiftCloud() {
    const auto found = std::find_if(now.desk.rbegin(), now.desk.rend(), [](const CardDataPtr& card) {
        return card->CardType == CardType::LockAndCloud;
    });
    if (found == now.desk.rend()) return;
    const CardDataPtr cloud = *found;
    // Erased directly and not through TakeOff, so the cloud adds to no suit and can't feed itself.
    std::erase(now.desk, cloud);
    changes.push_back(CloudLifted{cloud});
    Reveal(cloud->BottomNodes);
    Forget();
}

// ---- bombs

Changes TriPeaksTable::PassSecond() {
    // Walks over a copy of the desk and judges each bomb by its own count of seconds.
    for (const CardDataPtr& card : Cards(now.desk)) {
        // Once it has begun to count, nothing that covers it stops it.
        if (card->CardType != CardType::TimeBomb || (seconds[card->SerialNo] == 0 && !IsAvailable(*card)))
            continue;
        if (++seconds[card->SerialNo] < Rules::BombLength) {
            changes.push_back(Counted{card});
            continue;
        }
        KeepHarmless(*card);
        card->CardType = CardType::Common;
        // Remembered after the card became Common and before the blast: an undo returns the lost
        // stock cards but not the bomb.
        Remember(CardOperatorType::RemoveStockCards);
        Bomb(card);
    }
    return Answer();
}

void TriPeaksTable::Bomb(const CardDataPtr& card) {
    // The bomb itself stays on the desk and can be played like any plain card.
    card->CardType = CardType::Common;
    const auto lost =
        now.stock.begin() + std::min<int>(Rules::BombedCards, static_cast<int>(now.stock.size()));
    // The lost cards are copied into the answer before they are erased. They come from the bottom
    // of the stock, and a stock shorter than BombedCards loses all it has.
    changes.push_back(Exploded{card, {now.stock.begin(), lost}});
    now.stock.erase(now.stock.begin(), lost);
}

}  // namespace Game

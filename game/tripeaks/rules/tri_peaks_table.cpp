/*
 * Decides which desk cards may be played and carries out plays and draws. Play and Draw save the
 * table with Remember, alter now, append each effect to changes in the order it happens, and let
 * Answer hand that list over and empty it. Clear is the hub for cards that go: it counts combo and
 * streak, pays the purse, takes the card off the desk and reveals what lay beneath, which can set
 * off further removals. Neither move checks its own preconditions, so callers ask CanPlay or
 * CanDraw first. Forget ends a change that no undo may cross.
 */
#include "game/tripeaks/rules/tri_peaks_table.h"

#include <algorithm>

#include "game/cards/card_numbers.h"
#include "game/data/records/reward_type.h"
#include "game/modes/game_ex.h"

namespace Game {

// The dice pointer is shared, so moves on the copy also advance the random numbers of the
// original. history, keepsHistory and changes keep their defaults.
TriPeaksTable::TriPeaksTable(const TriPeaksTable& other)
    : dice(other.dice),
      streakStages(other.streakStages),
      now(other.now),
      purses(other.purses),
      seconds(other.seconds),
      paidRows(other.paidRows),
      clearedSuits(other.clearedSuits),
      cloudSuits(other.cloudSuits),
      keysForSale(other.keysForSale),
      purchases(other.purchases),
      fate(other.fate),
      scrolls(other.scrolls),
      lastX(other.lastX) {
    // Copying now copied only pointers; without fresh records a move on the copy would alter the
    // original's cards.
    for (Cards* pile : {&now.desk, &now.waste, &now.stock})
        for (CardDataPtr& card : *pile) card = std::make_shared<CardData>(*card);
}

// ---- what may be done

int TriPeaksTable::Steps(const CardData& card) const {
    // Seconds lie outside State, so an undo leaves them as they are, while the steps in marks go
    // back with it.
    return card.CardType == CardType::TimeBomb ? seconds.at(card.SerialNo)
                                               : now.marks.at(card.SerialNo).steps;
}

bool TriPeaksTable::IsPartnerAvailable(const CardData& card) const {
    // For a Connected card Param is the serial number of its partner. A partner that has left the
    // desk no longer holds this one back.
    const CardDataPtr* partner = Rules::Find(now.desk, card.Param());
    return !partner || IsAvailable(**partner);
}

bool TriPeaksTable::CanPlay(const CardData& card) const {
    if (!IsAvailable(card)) return false;
    // Only Connected cards are looked up, because Param means other things elsewhere, such as the
    // number of cards an Add card gives.
    const bool isPartnerAvailable = card.CardType != CardType::Connected || IsPartnerAvailable(card);
    return Rules::CanEliminate(card, WasteTop(), isPartnerAvailable).IsAllowed;
}

Cards TriPeaksTable::PlayableCards() const {
    Cards playable;
    for (const CardDataPtr& card : now.desk)
        if (CanPlay(*card)) playable.push_back(card);
    return playable;
}

// A wild card has to be played on first.
bool TriPeaksTable::CanDraw() const {
    return !now.stock.empty() && CanUseWild();
}

bool TriPeaksTable::CanUseWild() const {
    // An empty waste has no wild card to play on first, and the null test has to come before the
    // read.
    return !WasteTop() || !GameEx::IsWildCard(WasteTop()->CardType);
}

// ---- playing a card of the desk

Changes TriPeaksTable::Play(CardDataPtr card) {
    // Kept for TakeHit, which reports the kind the card had before Eliminate.
    const CardType type = card->CardType;
    if (type == CardType::Add) {
        // It is taken back with the move before.
        if (history.empty()) Remember(CardOperatorType::AddStockCards);
        // This way out adds no step, combo or streak card.
        TurnIntoStock(card);
        return Answer();
    }
    Remember();
    // Asked while the previous card still tops the waste; after Clear the played card would be
    // compared with itself.
    const bool isNumber2 = Rules::CanEliminate(*card, WasteTop(), true).IsNumber2;
    if (Rules::Eliminate(*card)) {
        // Steps come before Clear, so a card that this play uncovers isn't charged for it: a step
        // bomb freed now still stands at 0.
        AddStep(card.get());
        Clear(card, isNumber2 ? card->Number2 : card->Number, Cleared::Way::Played);
    } else {
        TakeHit(card, type);
    }
    return Answer();
}

// Counts one move for every available desk card but the one being played and its tied partner,
// which leaves in the same move. A draw passes null and spares none.
void TriPeaksTable::AddStep(const CardData* except) {
    const int partner = except && except->CardType == CardType::Connected ? except->Param() : -1;
    const Cards desk = now.desk;  // a bomb may go off on the way
    for (auto place = desk.rbegin(); place != desk.rend(); ++place) {
        CardData& card = **place;
        if (&card == except || card.SerialNo == partner || !IsAvailable(card)) continue;
        const int steps = ++now.marks[card.SerialNo].steps;
        if (GameEx::IsNumberChangableCard(card)) {
            card.Number = Rules::NextNumber(card, true);
            changes.push_back(Counted{*place});
        } else if (card.CardType == CardType::StepBomb) {
            // Bomb makes the card Common, so it can't go off again on the next step.
            if (steps >= Rules::BombLength)
                Bomb(*place);
            else
                changes.push_back(Counted{*place});
        }
    }
}

void TriPeaksTable::TakeHit(const CardDataPtr& card, CardType was) {
    // Reported before the pop, while the card that was spent is still the last of the waste.
    changes.push_back(Hit{card, now.waste.back(), was});
    now.waste.pop_back();
    // The desk card stays where it is, but the waste needs a new top to play on. This draw counts
    // a step of its own.
    if (now.waste.empty() && !now.stock.empty()) DrawTop();
    Forget();
}

void TriPeaksTable::Clear(const CardDataPtr& card, int number, Cleared::Way how) {
    ++now.combo;
    // Longer runs are worth more: three clears from a combo of 0 add 1 + 2 + 3 = 6.
    now.starProgress += now.combo;
    // The purse is emptied as it is paid. Purses aren't part of State, so a card cleared again
    // after an undo pays nothing more.
    const Purse purse = std::exchange(purses[card->SerialNo], {});
    Cleared cleared{card, how, number, now.combo, purse.coins, purse.gems};
    // Has to run before the push, since it fills in the streak fields of cleared.
    const StreakEntity* reward = CountStreak(cleared);
    changes.push_back(cleared);
    if (reward) GiveReward(*reward);
    TakeOff(card);
    // Cards that are Taken or Cut never reach the waste, so its top stays the same.
    const bool goesAway = how == Cleared::Way::Taken || how == Cleared::Way::Cut;
    if (!goesAway) PutOnWaste(card);
    // Only after TakeOff, when the card no longer covers anything.
    Reveal(card->BottomNodes);
    ClearPartner(*card, how);
    if (card->CardType == CardType::Scissors) CutBalloons();
}

// The second card of a tied pair needs no match.
void TriPeaksTable::ClearPartner(const CardData& card, Cleared::Way how) {
    if (card.CardType != CardType::Connected) return;
    const CardDataPtr* found = Rules::Find(now.desk, card.Param());
    if (!found) return;
    // Held by a pointer of its own, since Clear erases from the desk that found points into. The
    // recursion ends there: the partner looks for the first card, which is already gone.
    const CardDataPtr partner = *found;
    Clear(partner, partner->Number, how == Cleared::Way::Played ? Cleared::Way::Along : how);
}

void TriPeaksTable::CutBalloons() {
    for (const CardDataPtr& card : now.desk) {
        if (card->CardType != CardType::Balloon) continue;
        // The answer isn't needed, as the balloons stay on the desk whatever it is.
        Rules::Eliminate(*card);
        changes.push_back(SetLoose{card});
    }
    Forget();
}

void TriPeaksTable::PutOnWaste(const CardDataPtr& card) {
    card->Category = CardCategory::Waste;
    card->IsShow = true;
    now.waste.push_back(card);
}

void TriPeaksTable::TakeOff(const CardDataPtr& card) {
    std::erase(now.desk, card);
    // Zero means no number. A Larger card has two and so counts for two suits, though only Number
    // feeds the cloud.
    for (const int number : {card->Number, card->Number2})
        if (number > 0) ++clearedSuits[CardNumbers::GetCardSuit(number)];
    FeedCloud(card->Number);
    // Last, so that the view also takes account of a cloud that FeedCloud has just lifted.
    if (scrolls) now.viewLeft = Rules::ViewLeft(now.desk, lastX);
}

// ---- streaks

// Answers the reward of the row that this card fills.
const StreakEntity* TriPeaksTable::CountStreak(Cleared& cleared) {
    if (streakStages.empty() || cleared.Number == 0 || !GameEx::IsNumberCard(*cleared.Card)) return nullptr;
    Streak& streak = now.streak;
    // Past the last stage its reward repeats: with three stages, Stage 5 reads index 2.
    const StreakEntity& stage = streakStages[std::min<size_t>(streak.Stage, streakStages.size() - 1)];
    cleared.StreakSlot = static_cast<int>(streak.Numbers.size());
    streak.Numbers.push_back(cleared.Number);
    cleared.FillsRow = static_cast<int>(streak.Numbers.size()) >= stage.Total;
    if (!cleared.FillsRow) return nullptr;
    // The stage moves on before GiveReward runs, which relies on the new value.
    streak = {streak.Stage + 1, {}};
    return &stage;
}

void TriPeaksTable::GiveReward(const StreakEntity& reward) {
    Cards cards;
    if (reward.RewardType == RewardType::WildCard) cards.push_back(NewStockCard(CardType::Wild));
    if (reward.RewardType == RewardType::OneCard)
        for (int i = 0; i < reward.RewardQuantity; ++i) cards.push_back(NewStockCard(CardType::Common));
    SlipIntoStock(cards);
    StreakCompleted completed{reward, cards};
    // The first full row arrives here with Stage 1 against paidRows 0 and is paid. Filled again
    // after an undo it is 1 against 1, so its coins become 0; cards are given again, because the
    // undo took them out of the stock.
    const bool isPaid = now.streak.Stage <= paidRows;
    if (isPaid && reward.RewardType == RewardType::Coin) completed.Reward.RewardQuantity = 0;
    paidRows = std::max(paidRows, now.streak.Stage);
    changes.push_back(completed);
}

// ---- drawing

Changes TriPeaksTable::Draw() {
    Remember();
    // Looked at before DrawTop pops it. A RemoveCards card keeps combo and row alive; any other
    // draw ends both, though Stage stays.
    if (now.stock.back()->CardType != CardType::RemoveCards) {
        now.combo = 0;
        now.streak.Numbers.clear();
    }
    DrawTop();
    return Answer();
}

void TriPeaksTable::DrawTop() {
    const CardDataPtr card = now.stock.back();
    now.stock.pop_back();
    PutOnWaste(card);
    changes.push_back(Drawn{card});
    // Follows the pop, so a bomb set off here can't take the drawn card, and precedes
    // RemoveOpenCards, so cards freed by that don't count this draw.
    AddStep(nullptr);
    if (card->CardType == CardType::RemoveCards) RemoveOpenCards(card);
}

}  // namespace Game

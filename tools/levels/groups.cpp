/*
 * Clears a copy of the desk card by card, choosing by chance among those that may be taken, and
 * cuts the order into groups. Plan picks from Candidates and gives the card to Take; Play, Remove
 * and Free then lift it, let go what lay under it and clear away cards that leave without being
 * played. The number of closed groups and of moves serves as a clock, and freed notes on it when a
 * card came free. The desk is used up on the way, so a planner makes one plan.
 */
#include "tools/levels/groups.h"

#include <algorithm>

#include "game/modes/game_ex.h"
#include "game/tripeaks/rules/rules.h"

namespace Tools {

using namespace Game;

namespace {

// Checked before a card is taken, and a connected pair adds two, so a group of eight can still
// grow to ten.
constexpr int LongestGroup = 9;

class Planner {
public:
    Planner(const LevelData& layout, Random& dice)
        : dice(dice), desk(layout.GetDeskCards()), scrolls(layout.IsScrollLevel) {
        for (const CardDataPtr& card : desk) lastX = std::max(lastX, card->Position[0]);
        for (const CardDataPtr& card : desk)
            if (!Rules::HasUpCards(desk, *card)) freed[card->SerialNo] = {-1, 0};
        NoteHits();
    }

    std::optional<GroupPlan> Plan() {
        while (std::any_of(desk.begin(), desk.end(), [](const auto& card) { return HasPlace(*card); })) {
            const Cards candidates = Candidates();
            const Cards urgent = Urgent(candidates);
            // An urgent card can't wait for the next group, so it holds this one open beyond its
            // wanted size.
            const bool isFull = static_cast<int>(serials.size()) >= wantedSize && urgent.empty();
            // Closing can help when nothing is left to take, because it gives time for hits and so
            // makes more cards ready.
            if (!serials.empty() && (candidates.empty() || isFull)) {
                CloseGroup();
                continue;
            }
            // With an empty group nothing more can change, so this is a dead end. The other case
            // is a group that urgent cards have kept open for too long.
            if (candidates.empty() || serials.size() >= LongestGroup) return std::nullopt;
            Take(dice.Pick(!urgent.empty() && dice.Chance(0.6) ? urgent : candidates));
        }
        CloseGroup();
        return plan;
    }

private:
    struct Freed {
        int group, move;
    };

    // Cards with a number are planned; the others go by themselves.
    static bool HasPlace(const CardData& card) { return GameEx::IsNumberCard(card); }

    bool IsFree(const CardData& card) const {
        // On a scrolling desk the view depends on the cards that are left, so an uncovered card
        // may have to wait until it comes into sight.
        return freed.contains(card.SerialNo) &&
               (!scrolls || Rules::IsInView(card, Rules::ViewLeft(desk, lastX)));
    }

    Cards Candidates() const {
        Cards candidates;
        for (const CardDataPtr& card : desk)
            if (HasPlace(*card) && IsFree(*card) && IsReady(*card)) candidates.push_back(card);
        return candidates;
    }

    bool IsReady(const CardData& card) const {
        // Hits are noted when a group closes, so a card freed within a group is ready after its
        // end at the earliest.
        if (GameEx::HitsToTake(card) > 0) return plan.hitsBeforeGroup.contains(card.SerialNo);
        // Draws between the groups would change its number too.
        if (GameEx::IsNumberChangableCard(card))
            return freed.at(card.SerialNo).group == static_cast<int>(plan.groups.size());
        if (card.CardType == CardType::Balloon) return scissorsPlayed;
        if (card.CardType != CardType::Connected) return true;
        const CardDataPtr* partner = Rules::Find(desk, card.Param());
        // Both ends of a connected pair leave in one move, so both must be free.
        return partner && IsFree(**partner);
    }

    static Cards Urgent(const Cards& candidates) {
        Cards urgent;
        std::copy_if(candidates.begin(), candidates.end(), std::back_inserter(urgent),
                     [](const CardDataPtr& card) { return GameEx::IsNumberChangableCard(*card); });
        return urgent;
    }

    void Take(CardDataPtr card) {
        ++moves;
        const Freed since = freed.at(card->SerialNo);
        // Freed by move 5 and taken as move 8, it has changed 8 - 5 - 1 = 2 times, after moves 6
        // and 7. A connected pair counts as one move.
        if (GameEx::IsNumberChangableCard(*card)) plan.changes[card->SerialNo] = moves - since.move - 1;
        scissorsPlayed |= card->CardType == CardType::Scissors;
        Play(card);
        if (card->CardType != CardType::Connected) return;
        // Copied, because the found pointer lies in the desk, from which Play erases it.
        if (const CardDataPtr* partner = Rules::Find(desk, card->Param())) Play(CardDataPtr(*partner));
    }

    void Play(const CardDataPtr& card) {
        serials.push_back(card->SerialNo);
        Remove(card);
    }

    void Remove(const CardDataPtr& card) {
        // It has to be gone before FreedCards looks, or it would still cover what lies under it.
        std::erase(desk, card);
        for (const CardDataPtr& below : Rules::FreedCards(desk, card->BottomNodes)) Free(below);
        LiftCloud();
    }

    void Free(const CardDataPtr& card) {
        if (!Rules::Find(desk, card->SerialNo)) return;  // gone with its key
        freed[card->SerialNo] = {static_cast<int>(plan.groups.size()), moves};
        // Goes at once and within the same move, and isn't listed in the group.
        if (card->CardType == CardType::Add) return Remove(card);
        if (card->CardType != CardType::Key && card->CardType != CardType::Lock) return;
        if (const CardDataPtr partner = Rules::FindKeyPartner(desk, *card)) {
            // Both leave the desk before anything under them is looked at, so that neither holds
            // back a card that lies under both.
            std::erase(desk, partner);
            Remove(card);
            for (const CardDataPtr& below : Rules::FreedCards(desk, partner->BottomNodes)) Free(below);
        }
    }

    // It lifts for certain once every card beside it has been played.
    void LiftCloud() {
        const auto cloud = std::find_if(desk.begin(), desk.end(), [](const CardDataPtr& card) {
            return card->CardType == CardType::LockAndCloud;
        });
        if (cloud == desk.end()) return;
        // Remove comes back here at its end, so another cloud can follow. The copy keeps the
        // pointer valid while the desk shrinks.
        if (Rules::FindDownCards(desk, *cloud).size() == desk.size()) Remove(CardDataPtr(*cloud));
    }

    // Between two groups there is time to hit what can be reached.
    void NoteHits() {
        // The number of closed groups is the index of the next one: 0 at the start, 1 after the
        // first group. emplace keeps the earliest entry.
        for (const CardDataPtr& card : desk)
            if (GameEx::HitsToTake(*card) > 0 && IsFree(*card))
                plan.hitsBeforeGroup.emplace(card->SerialNo, static_cast<int>(plan.groups.size()));
    }

    void CloseGroup() {
        if (serials.empty()) return;
        GroupEntity& group = plan.groups.emplace_back();
        group.GroupNumber = static_cast<int>(plan.groups.size());
        group.SerialNoList = std::move(serials);
        serials.clear();
        wantedSize = dice.Between(2, 7);
        // Has to come after the group was added, since it counts the groups.
        NoteHits();
    }

    Random& dice;
    Cards desk;
    bool scrolls;
    // Taken from the full desk and kept, though cards leave.
    float lastX = 0;
    std::map<int, Freed> freed;  // by serial number; group -1: from the start
    GroupPlan plan;
    std::vector<int> serials;  // of the group being filled
    // Drawn from dice, which therefore must stay declared above it.
    int wantedSize = dice.Between(2, 6);
    int moves = 0;
    bool scissorsPlayed = false;
};

}  // namespace

std::optional<GroupPlan> PlanGroups(const LevelData& layout, Random& dice) {
    return Planner(layout, dice).Plan();
}

}  // namespace Tools

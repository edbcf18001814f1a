/*
 * Turns common cards of a desk into the special kinds that a plan asks for, at places drawn by
 * chance. PutKinds calls Put once for each wanted card, and Put chooses the rule for the place:
 * most kinds go through PutOne with a condition, while keys, connected pairs and balloons need a
 * second card and have their own methods. The desk holds pointers to the layout's cards, so a card
 * turned here is turned in the layout. After a failure the cards already turned stay so, and the
 * caller has to begin with a new layout.
 */
#include "tools/levels/kinds.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "game/tripeaks/rules/rules.h"

namespace Tools {

using namespace Game;

namespace {

class KindsPutter {
public:
    KindsPutter(LevelData& layout, int levelNumber, Random& dice)
        : desk(layout.GetDeskCards()), levelNumber(levelNumber), dice(dice) {}

    bool Put(CardType kind) {
        switch (kind) {
            case CardType::Key:
                return PutKeyAndLock();
            case CardType::Connected:
                return PutPair();
            case CardType::Balloon:
                return PutBalloon();
            case CardType::Wild:
                return true;  // belongs to the stock
            case CardType::Random:
                // It may stay until the end, so nothing may wait for it.
                return PutOne(
                    kind, [&](const CardData& card) { return IsBuried(card) && card.BottomNodes.empty(); });
            case CardType::Increase:
            case CardType::Reduce:
            case CardType::Add:
            case CardType::TimeBomb:
            case CardType::StepBomb:
                // Something must lie on these. The planner in groups.cpp, for one, clears an Add
                // card away at the moment when it is uncovered.
                return PutOne(kind, IsBuried);
            default:
                return PutOne(kind, [](const CardData&) { return true; });
        }
    }

private:
    using Fits = std::function<bool(const CardData&)>;

    static bool IsBuried(const CardData& card) { return !card.UpNodes.empty(); }

    CardDataPtr Choose(const Fits& fits) {
        Cards places;
        // Only common cards are offered, so a card that already has a kind isn't given another.
        for (const CardDataPtr& card : desk)
            if (card->CardType == CardType::Common && fits(*card)) places.push_back(card);
        return places.empty() ? nullptr : dice.Pick(places);
    }

    bool PutOne(CardType kind, const Fits& fits) {
        const CardDataPtr card = Choose(fits);
        if (card) Turn(*card, kind);
        return card != nullptr;
    }

    void Turn(CardData& card, CardType kind) {
        card.CardType = kind;
        card.NodeParams = Params(kind);
        const bool isOpen = kind == CardType::Key || kind == CardType::Lock || kind == CardType::Add ||
                            kind == CardType::Random;
        // Shown even while other cards lie on it; a card that was shown before stays so.
        card.IsShow |= isOpen;
    }

    std::vector<int> Params(CardType kind) {
        switch (kind) {
            case CardType::Obstacle:
                // Up to level 19 it is 1, from 20 to 39 it is 1 or 2, and from 40 on 1 to 3.
                return {dice.Between(1, levelNumber < 20 ? 1 : levelNumber < 40 ? 2 : 3)};
            case CardType::Increase:
            case CardType::Reduce:
                return {1};
            case CardType::Add:
                return {dice.Between(2, 4)};
            case CardType::Key:
            case CardType::Lock:
                // Key and lock of a pair carry the same count, which is how they belong together.
                return {0, pairs};
            default:
                return {};
        }
    }

    bool IsOver(const CardDataPtr& card, const CardDataPtr& other) const {
        const Cards under = Rules::FindDownCards(desk, card);
        return std::find(under.begin(), under.end(), other) != under.end();
    }

    // Neither lies over the other, and not both are free at the start.
    bool PutKeyAndLock() {
        // Raised before either card is turned, since Params reads it for both. The first pair gets
        // 1.
        ++pairs;
        // Something must lie under the lock, or it would hold nothing back.
        const CardDataPtr lock = Choose([](const CardData& card) { return !card.BottomNodes.empty(); });
        if (!lock) return false;
        const CardDataPtr key = Choose([&](const CardData& card) {
            const CardDataPtr place = *Rules::Find(desk, card.SerialNo);
            // The lock is still a common card here and would be offered too. If one lay over the
            // other, the lower could not come free before the pair is gone, and the pair could not
            // go before the lower is free.
            return place != lock && (IsBuried(card) || IsBuried(*lock)) && !IsOver(lock, place) &&
                   !IsOver(place, lock);
        });
        if (!key) return false;
        Turn(*lock, CardType::Lock);
        Turn(*key, CardType::Key);
        return true;
    }

    // The rope is short: the two lie near each other.
    bool PutPair() {
        const CardDataPtr card = Choose([](const CardData&) { return true; });
        if (!card) return false;
        CardDataPtr nearest;
        // Starts as the longest rope and shrinks with each nearer card. With others at 500, 300
        // and 350, the first is too far, the second is taken and the third is no nearer.
        float distance = 420;
        for (const CardDataPtr& other : desk) {
            // One lying over the other would block the pair, as both must be free to be played.
            if (other == card || other->CardType != CardType::Common || IsOver(card, other) ||
                IsOver(other, card))
                continue;
            const float d =
                std::hypot(other->Position[0] - card->Position[0], other->Position[1] - card->Position[1]);
            if (d >= distance) continue;
            distance = d;
            nearest = other;
        }
        // Just one card is tried as the first end, so this can fail though another would have had
        // a neighbour.
        if (!nearest) return false;
        card->CardType = nearest->CardType = CardType::Connected;
        // Each names the other by serial number, so the partner can be found from either end.
        card->NodeParams = {nearest->SerialNo};
        nearest->NodeParams = {card->SerialNo};
        return true;
    }

    // Together with the scissors that cut it, which must not lie under it.
    bool PutBalloon() {
        // Scissors that already lie on the desk serve for further balloons too.
        auto scissors = std::find_if(desk.begin(), desk.end(),
                                     [](const auto& card) { return card->CardType == CardType::Scissors; });
        if (scissors == desk.end()) {
            const CardDataPtr card = Choose(IsBuried);
            if (!card) return false;
            Turn(*card, CardType::Scissors);
            // The search above ended at desk.end(), so the iterator has to be set to the new
            // scissors before it is used below.
            scissors = std::find(desk.begin(), desk.end(), card);
        }
        return PutOne(CardType::Balloon, [&](const CardData& card) {
            // A balloon can't be played before the scissors, so over them it would block its own
            // release. The scissors are no longer common and can't be chosen themselves.
            return !IsOver(*Rules::Find(desk, card.SerialNo), *scissors);
        });
    }

    Cards desk;
    int levelNumber;
    Random& dice;
    int pairs = 0;
};

}  // namespace

bool PutKinds(LevelData& layout, const LevelPlan& plan, Random& dice) {
    // One putter for all kinds, so that the pair numbers run on from one to the next.
    KindsPutter putter(layout, plan.number, dice);
    // Kinds that come earlier in the plan choose first; later ones have to do with the common
    // cards that are left.
    for (const auto& [kind, count] : plan.kinds)
        for (int i = 0; i < count; ++i)
            if (!putter.Put(kind)) return false;
    return true;
}

}  // namespace Tools

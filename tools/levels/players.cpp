#include "tools/levels/players.h"

#include <algorithm>
#include <unordered_map>

#include "game/cards/card_numbers.h"
#include "game/modes/game_ex.h"

namespace Tools {

using namespace Game;

namespace {

constexpr int SecondsPerMove = 2;  // of a player who doesn't hurry

// Plays what `choose` says; draws when that is nothing.
template <class Choose>
bool PlayOut(TriPeaksTable& table, Choose choose, const Watch& watch = {}) {
    const auto tell = [&](const Changes& changes) {
        if (watch) watch(changes);
    };
    while (!table.IsWon()) {
        for (int i = 0; i < SecondsPerMove; ++i) table.PassSecond();
        if (const CardDataPtr card = choose())
            tell(table.Play(card));
        else if (table.CanDraw())
            tell(table.Draw());
        else
            return false;
    }
    return true;
}

// ---- the plan ----

class IntendedPlayer {
public:
    IntendedPlayer(TriPeaksTable& table, const LevelTemplate& plan) : table(table), plan(plan) {}

    bool Play() {
        return PlayOut(table, [this] { return Choose(); });
    }

private:
    CardDataPtr Choose() const {
        const CardDataPtr next = NextPlanned();
        if (next && table.CanPlay(*next)) return next;
        // Between two groups there is time for what is not in the plan: hits, and cards made by chance.
        const Cards playable = table.PlayableCards();
        for (const CardDataPtr& card : playable)
            if (GameEx::HitsToTake(*card) > 0 || !planned.contains(card->SerialNo)) return card;
        const bool mustPlay = !table.CanDraw();
        return mustPlay && !playable.empty() ? playable.front() : nullptr;
    }

    // The first card of the plan that still lies there. A group is not begun before all its cards are ready.
    CardDataPtr NextPlanned() const {
        for (const GroupEntity& group : plan.Groups) {
            CardDataPtr next;
            bool isReady = true;
            for (const int serial : group.SerialNoList)
                if (const CardDataPtr* card = Rules::Find(table.Desk(), serial)) {
                    if (!next) next = *card;
                    isReady &= GameEx::HitsToTake(**card) == 0;
                }
            if (next) return isReady ? next : nullptr;
        }
        return nullptr;
    }

    static std::set<int> Serials(const LevelTemplate& plan) {
        std::set<int> serials;
        for (const GroupEntity& group : plan.Groups)
            serials.insert(group.SerialNoList.begin(), group.SerialNoList.end());
        return serials;
    }

    TriPeaksTable& table;
    const LevelTemplate& plan;
    std::set<int> planned = Serials(plan);
};

// ---- looking ahead ----

class Thinker {
public:
    // Looks `depth` cards ahead. With less attention the best way is often not the one taken.
    Thinker(TriPeaksTable& table, Random& dice, int depth, float attention)
        : table(table), dice(dice), depth(depth), attention(attention) {}

    CardDataPtr Choose() {
        const Cards playable = table.PlayableCards();
        if (playable.size() < 2) return playable.empty() ? nullptr : playable.front();
        seen.clear();
        for (const CardDataPtr& card : table.Desk())
            if (table.IsFree(*card) && Rules::IsAvailable(*card, false))
                seen.push_back({card.get(), Value(*card)});
        CardDataPtr best;
        float bestValue = -1;
        for (const CardDataPtr& card : playable) {
            const auto place = std::find_if(seen.begin(), seen.end(),
                                            [&](const Candidate& c) { return c.card == card.get(); });
            // Nobody sees everything every time.
            const float value = (place->value + After(*place, depth)) * dice.Float(attention, 1);
            if (value <= bestValue) continue;
            bestValue = value;
            best = card;
        }
        return best;
    }

private:
    struct Candidate {
        const CardData* card;
        float value;
        bool isGone = false;
    };

    // One for the card, and something for every card that it alone still covers.
    float Value(const CardData& card) const {
        if (GameEx::HitsToTake(card) > 0) return 0.9f;
        float value = card.CardType == CardType::Scissors ? 2 : 1;
        for (const int serial : card.BottomNodes) {
            const CardDataPtr* below = Rules::Find(table.Desk(), serial);
            if (!below) continue;
            const auto& up = (*below)->UpNodes;
            const auto covers = std::count_if(
                up.begin(), up.end(), [&](int other) { return Rules::Find(table.Desk(), other) != nullptr; });
            value += covers == 1 ? 1 : 0.3f;
        }
        return value;
    }

    // The best that can still follow when `played` lies on the waste, among the cards now seen.
    float After(Candidate& played, int depth) {
        if (depth == 0 || GameEx::HitsToTake(*played.card) > 0) return 0;
        played.isGone = true;
        float best = 0;
        for (Candidate& next : seen)
            if (!next.isGone && Rules::CanEliminate(*next.card, played.card, true))
                best = std::max(best, next.value + After(next, depth - 1));
        played.isGone = false;
        return best;
    }

    TriPeaksTable& table;
    Random& dice;
    const int depth;
    const float attention;
    std::vector<Candidate> seen;
};

// ---- as people play ----

// Overlooks a card now and then; takes such a draw back once, and may have a wild card for the end.
class OrdinaryPlayer {
public:
    OrdinaryPlayer(TriPeaksTable& table, Random& dice, const Watch& watch)
        : table(table), dice(dice), watch(watch), thinker(table, dice, 2, 0.4f), hasWild(dice.Chance(0.3)) {
        table.KeepHistory();
    }

    bool Play() {
        const auto choose = [this] { return Choose(); };
        if (PlayOut(table, choose, watch)) return true;
        if (!hasWild || !table.CanUseWild() || table.Desk().size() > FewCards) return false;
        const Changes wild = table.UseWild();
        if (watch) watch(wild);
        return PlayOut(table, choose, watch);
    }

private:
    static constexpr size_t FewCards = 4;
    static constexpr double Overlooks = 0.015;

    CardDataPtr Choose() {
        const CardDataPtr card = thinker.Choose();
        if (!card || !table.CanDraw() || !dice.Chance(Overlooks)) return card;
        if (!std::exchange(hasUndo, false)) return nullptr;
        table.Draw();
        if (table.CanUndo()) table.Undo();
        return thinker.Choose();
    }

    TriPeaksTable& table;
    Random& dice;
    const Watch& watch;
    Thinker thinker;
    bool hasWild, hasUndo = true;
};

// ---- all positions ----

class Explorer {
public:
    // Whether the level can be won from here. Notes the first position from which it can't.
    bool CanWin(const TriPeaksTable& table) {
        if (table.IsWon()) return true;
        const std::string key = Key(table);
        if (const auto known = results.find(key); known != results.end()) return known->second;
        bool canWin = false;
        for (const CardDataPtr& card : table.PlayableCards()) {
            TriPeaksTable next(table);
            next.Play(*Rules::Find(next.Desk(), card->SerialNo));
            canWin |= CanWin(next);
        }
        if (table.CanDraw()) {
            TriPeaksTable next(table);
            next.Draw();
            canWin |= CanWin(next);
        }
        // A wild card from the tool leads to further positions, but must never be the only way out.
        if (!(table.WasteTop() && GameEx::IsWildCard(table.WasteTop()->CardType))) {
            TriPeaksTable next(table);
            next.UseWild();
            CanWin(next);
        }
        results[key] = canWin;
        if (!canWin && !deadEnd)
            deadEnd = {Names(table.Desk()), table.WasteTop() ? Name(*table.WasteTop()) : "",
                       static_cast<int>(table.Stock().size())};
        return canWin;
    }

    std::optional<DeadEnd> deadEnd;

private:
    static std::string Name(const CardData& card) {
        return card.Number > 0 ? CardNumbers::CardNumberToStr(card.Number) : EnumName(card.CardType);
    }
    static std::string Names(const Cards& cards) {
        std::string names;
        for (const CardDataPtr& card : cards) names += Name(*card) + " ";
        return names;
    }
    // Without special kinds, nothing else about a position matters.
    static std::string Key(const TriPeaksTable& table) {
        std::string key = table.WasteTop() ? Name(*table.WasteTop()) : "";
        for (const CardDataPtr& card : table.Desk()) key += Fmt(" {0}", card->SerialNo);
        return key + Fmt("/{0}", table.Stock().size());
    }

    std::unordered_map<std::string, bool> results;
};

}  // namespace

bool PlayIntended(TriPeaksTable& table, const LevelTemplate& plan) {
    return IntendedPlayer(table, plan).Play();
}

bool PlayCarelessly(TriPeaksTable& table, Random& dice) {
    return PlayOut(table, [&] {
        const Cards playable = table.PlayableCards();
        return playable.empty() ? nullptr : dice.Pick(playable);
    });
}

bool PlayCarefully(TriPeaksTable& table, Random& dice) {
    Thinker thinker(table, dice, 7, 0.7f);
    return PlayOut(table, [&] { return thinker.Choose(); });
}

bool PlayOrdinarily(TriPeaksTable& table, Random& dice, const Watch& watch) {
    return OrdinaryPlayer(table, dice, watch).Play();
}

std::optional<DeadEnd> FindDeadEnd(const TriPeaksTable& start) {
    Explorer explorer;
    explorer.CanWin(start);
    return explorer.deadEnd;
}

}  // namespace Tools

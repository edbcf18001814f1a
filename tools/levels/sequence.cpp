/*
 * Turns a layout, a template and the plan of its groups into the ranks of a whole deal.
 * MakeSequence first has the game's generator choose the keys and the ranks of the groups, then
 * HandFiller fills what is left of waste and stock. Two counters run through all its steps: how
 * many cards of each rank the decks still hold, and how many places in the hand are open. The
 * tightest demands go first, hits and then the net for Random cards, and free fillers come last.
 * Where ranks or places run out, DealError ends the attempt and no sequence is returned.
 */
#include "tools/levels/sequence.h"

#include <algorithm>
#include <array>

#include "game/cards/card_numbers.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/rules/rules.h"

namespace Tools {

using namespace Game;

namespace {

class HandFiller {
public:
    HandFiller(const LevelData& layout, CardNumSeqEntity& sequence, Random& dice)
        : layout(layout), sequence(sequence), dice(dice) {
        // Each deck holds four cards of a rank, so two decks give eight sevens. Ranks run from 1
        // to 13; AnyRank never looks at slot 0.
        left.fill(4 * layout.InitialDeck);
        for (const CardNumSeqDetailEntity& detail : sequence.Detail) {
            --left[detail.KeyNumber];
            for (const int rank : detail.Numbers) --left[rank];
        }
        for (auto pile : {layout.GetWasteCards(), layout.GetStockCards()})
            for (const CardDataPtr& card : pile) places += GameEx::IsNumberCard(*card);
        // The key of each group needs a place in the hand too: 24 number cards and 5 groups leave
        // 19.
        places -= static_cast<int>(sequence.Detail.size());
    }

    void Fill(const GroupPlan& plan) {
        for (const auto& [serial, firstGroup] : plan.hitsBeforeGroup) AddHits(serial, firstGroup);
        const int randomCards =
            static_cast<int>(std::count_if(layout.Cards.begin(), layout.Cards.end(),
                                           [](const auto& c) { return c->CardType == CardType::Random; }));
        if (randomCards > 0) AddNet(randomCards);
        // Take lets `places` fall below zero, so what hits and net have used is checked here.
        if (places < 0) throw DealError("the hand is too small");

        // The rest lies between the keys, and a little of it at the end, where bombs do their damage.
        const int groups = static_cast<int>(sequence.Detail.size());
        const int bombed = HasBombs() ? Rules::BombedCards : 0;
        if (places < bombed) throw DealError("the hand is too small");
        // With 20 places left the tail gets between 4 and 6 cards, or BombedCards if that is more.
        // The check above keeps it within what is left, so the loop after it ends at exactly zero.
        // That loop passes over the first group unless it is the only one.
        for (int tail = std::max(dice.Between(places / 5, places / 3), bombed); tail > 0; --tail)
            Take(AnyRank([](int) { return true; }), sequence.TailUnvalidNumbers);
        while (places > 0) AddFiller(dice.Between(groups > 1 ? 1 : 0, groups - 1));
    }

private:
    struct Place {
        int group;
        int rank;
    };

    // Numbers runs parallel to CardSerialNos, so the index found in one gives the rank in the
    // other.
    Place Find(int serial) const {
        for (size_t i = 0; i < sequence.Detail.size(); ++i) {
            const auto& serials = sequence.Detail[i].CardSerialNos;
            const auto found = std::find(serials.begin(), serials.end(), serial);
            if (found != serials.end())
                return {static_cast<int>(i), sequence.Detail[i].Numbers[found - serials.begin()]};
        }
        throw DealError(Fmt("card {0} is in no group", serial));
    }

    static bool IsBomb(const CardData& card) {
        return card.CardType == CardType::TimeBomb || card.CardType == CardType::StepBomb;
    }

    bool HasBombs() const {
        return std::any_of(layout.Cards.begin(), layout.Cards.end(),
                           [](const CardDataPtr& card) { return IsBomb(*card); });
    }

    template <class Fits>
    int AnyRank(Fits fits) {
        // A rank is listed once, however many cards of it are left.
        std::vector<int> ranks;
        for (int rank = 1; rank <= 13; ++rank)
            if (left[rank] > 0 && fits(rank)) ranks.push_back(rank);
        if (ranks.empty()) throw DealError("no rank is left for the hand");
        return dice.Pick(ranks);
    }

    void Take(int rank, std::vector<int>& list) {
        --left[rank];
        --places;
        list.push_back(rank);
    }

    bool Begins(int rank, int group) const {
        return CardNumbers::IsAdjacent(rank, sequence.Detail[group].Numbers.front());
    }

    void AddFiller(int group) {
        Take(AnyRank([&](int rank) { return !Begins(rank, group); }), sequence.Detail[group].UnvalidNumbers);
    }

    // A bomb is put out as soon as there is time.
    void AddHits(int serial, int firstGroup) {
        const CardData& card = *layout.Cards[serial];
        const Place place = Find(serial);
        for (int hits = GameEx::HitsToTake(card); hits > 0; --hits) {
            const int group = IsBomb(card) ? firstGroup : dice.Between(firstGroup, place.group);
            // If the card itself opens the group, the ranks that hit it are the very ones Begins
            // rejects: without this exception no rank would fit. Otherwise a stone of rank 7 is
            // hit by a 6 or an 8, unless that would begin the group it is put in.
            const bool isFirst = sequence.Detail[group].CardSerialNos.front() == serial;
            const int rank = AnyRank([&](int candidate) {
                return CardNumbers::IsAdjacent(candidate, place.rank) &&
                       (isFirst || !Begins(candidate, group));
            });
            Take(rank, sequence.Detail[group].UnvalidNumbers);
        }
    }

    // A Random card may turn out to be anything, also a stone: some card of the net hits it whatever its
    // rank, and the wild card that ends the stock takes it.
    void AddNet(int randomCards) {
        // Every rank has a neighbour among these seven: 3 has 2, 4 has 5, 7 has 6, 8 has 9, 11 has
        // 10, 12 has 13. Turning them all by the same step keeps that true, as long as 13 and 1
        // count as neighbours. Each Random card costs seven places.
        std::vector<int> net{1, 2, 5, 6, 9, 10, 13};
        for (int i = 0; i < randomCards; ++i) {
            const int turn = dice.Between(0, 12);
            dice.Shuffle(net);
            for (const int rank : net) {
                const int turned = CardNumbers::Add(rank, turn, true);
                if (left[turned] <= 0) throw DealError("no rank is left for the net");
                Take(turned, sequence.TailUnvalidNumbers);
            }
        }
    }

    const LevelData& layout;
    CardNumSeqEntity& sequence;
    Random& dice;
    std::array<int, 14> left{};
    int places = 0;  // in the hand, not taken yet
};

}  // namespace

CardNumSeqEntity MakeSequence(const LevelData& layout, const LevelTemplate& levelTemplate,
                              const GroupPlan& plan, const std::vector<CombinationRouteEntity>& routes,
                              Random& dice) {
    ActiveLevel level(GameCategory::TriPeaks, PlayMode::Normal);
    level.LevelData = layout.Clone();
    level.Template = levelTemplate;
    std::map<int, std::vector<const CombinationRouteEntity*>> byCount;
    // The lists point into `routes`, which has to stay unchanged until the search is over.
    for (const CombinationRouteEntity& route : routes) byCount[route.CardCount].push_back(&route);
    for (auto& [count, list] : byCount) dice.Shuffle(list);

    CardNumSeqEntity sequence =
        CardNumberGenerator(level, dice).GenerateSeq([&](int count) -> auto& { return byCount[count]; });
    for (const auto& [serial, changes] : plan.changes) sequence.ExtraParameters[serial] = changes;
    HandFiller(layout, sequence, dice).Fill(plan);
    return sequence;
}

}  // namespace Tools

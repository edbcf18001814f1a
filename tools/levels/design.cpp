#include "tools/levels/design.h"

#include <algorithm>
#include <cmath>

#include "game/cards/card_numbers.h"
#include "tools/levels/groups.h"
#include "tools/levels/kinds.h"
#include "tools/levels/layout.h"
#include "tools/levels/players.h"
#include "tools/levels/sequence.h"
#include "tools/levels/trial.h"

namespace Tools {

using namespace Game;

namespace {

constexpr int TemplateCount = 3, SequenceCount = 3;
// A short trial sorts out most deals, a long one measures the others.
constexpr int ShortRounds = 3, LongRounds = 12;
constexpr float ShortTolerance = 0.12f, Tolerance = 0.05f;
// So many deals with a hand of some size show whether they can be as hard as planned at all.
constexpr int HopelessDeals = 50;
// So many refusals before the first deal show that there will be none.
constexpr int MostRefusals = 20000;
constexpr int BeginnersLevels = 10;
constexpr float BeginnersTolerance = 0.14f;

// One template with its sequences.
struct Candidate {
    LevelTemplate levelTemplate;
    std::vector<CardNumSeqEntity> sequences;
    Score ordinary;
};

LevelDifficulty DifficultyOf(float winRate) {
    return winRate >= 0.9f    ? LevelDifficulty::VeryEase
           : winRate >= 0.75f ? LevelDifficulty::Ease
           : winRate >= 0.6f  ? LevelDifficulty::Normal
           : winRate >= 0.45f ? LevelDifficulty::Hard
                              : LevelDifficulty::VeryHard;
}

// That a king lies next to an ace need not be known from the start: the deal begins at the lowest rank that
// has no ace in it.
CardNumSeqEntity WithoutAces(const CardNumSeqEntity& sequence) {
    for (int shift = 0; shift < CardNumbers::NumberInSuit; ++shift) {
        CardNumSeqEntity turned = sequence;
        bool hasAce = false;
        const auto turn = [&](int& rank) {
            rank = CardNumbers::ToNumber(rank + shift);
            hasAce |= rank == 1;
        };
        for (CardNumSeqDetailEntity& group : turned.Detail) {
            turn(group.KeyNumber);
            for (std::vector<int>* ranks : {&group.Numbers, &group.UnvalidNumbers})
                for (int& rank : *ranks) turn(rank);
        }
        for (int& rank : turned.TailUnvalidNumbers) turn(rank);
        if (!hasAce) return turned;
    }
    return sequence;
}

// Without fillers before the keys.
CardNumSeqEntity KeysFirst(CardNumSeqEntity sequence) {
    for (CardNumSeqDetailEntity& group : sequence.Detail) {
        std::ranges::copy(group.UnvalidNumbers, std::back_inserter(sequence.TailUnvalidNumbers));
        group.UnvalidNumbers.clear();
    }
    return sequence;
}

// To its end: whoever is told to draw, because nothing fits, gets a card that does.
bool EveryDrawHelps(TriPeaksTable& table) {
    for (bool drew = false; !table.IsWon();) {
        const Cards playable = table.PlayableCards();
        if (playable.empty() && (drew || !table.CanDraw())) return false;
        drew = playable.empty();
        drew ? table.Draw() : table.Play(playable.front());
    }
    return true;
}

class Designer {
public:
    Designer(const LevelPlan& plan, const DesignTables& tables)
        : plan(plan), tables(tables), dice(plan.number * 7919), isLesson(plan.number == 1) {}

    // Special cards may lie so that no deal is as hard as planned; then they are put anew.
    DesignedLevel Design() {
        for (int tries = 0; tries < 5; ++tries) {
            PutKindsWell();
            const int usual = isLesson ? 6 : 5 + layout.DesktopNodeCount / 3;
            for (int step = 0; step <= 24; step += 2)
                for (const int hand : {usual + step, usual - step})
                    if (const auto candidates = FindCandidates(hand)) return Assemble(*candidates);
        }
        Fail(Fmt("no deal is as hard as planned; ordinary players win {0:F0} %", tried.Rate() * 100));
    }

private:
    [[noreturn]] void Fail(const std::string& reason) const {
        throw std::runtime_error(Fmt("level {0} {1}: {2}", plan.number, plan.name, reason));
    }

    // They lie in the stock and come last. Who can't know what a Random card will be gets one for it.
    int Wilds() const {
        int wilds = 0;
        for (const auto& [kind, count] : plan.kinds)
            if (kind == CardType::Wild || kind == CardType::Random) wilds += count;
        return wilds;
    }

    bool IsHopeless() const { return !cameNear && deals >= HopelessDeals; }
    int WantedTemplates() const { return isLesson ? 1 : TemplateCount; }
    int WantedSequences() const { return isLesson ? 1 : SequenceCount; }

    std::optional<std::vector<Candidate>> FindCandidates(int hand) {
        if (hand < 4) return std::nullopt;
        SetHand(layout, hand, Wilds());
        std::vector<Candidate> found;
        deals = 0;
        cameNear = false;
        for (int tries = 0; tries < 80 && !IsHopeless(); ++tries) {
            if (auto candidate = MakeCandidate()) found.push_back(std::move(*candidate));
            if (static_cast<int>(found.size()) == WantedTemplates()) return found;
        }
        return std::nullopt;
    }

    DesignedLevel Assemble(std::vector<Candidate> candidates) const {
        DesignedLevel level;
        level.layout = layout;
        for (Candidate& candidate : candidates) {
            const int id = static_cast<int>(level.templates.size()) + 1;
            candidate.levelTemplate.TemplateId = id;
            if (!isLesson) candidate.levelTemplate.Difficulty = DifficultyOf(candidate.ordinary.Rate());
            level.templates.push_back(candidate.levelTemplate);
            for (size_t i = 0; i < candidate.sequences.size(); ++i) {
                CardNumSeqEntity& sequence = level.sequences.emplace_back(candidate.sequences[i]);
                sequence.LayoutId = plan.number;
                sequence.TemplateId = id;
                sequence.SerialNo = static_cast<int>(i) + 1;
            }
        }
        return level;
    }

    std::vector<Place> DrawPlannedShape() const {
        std::vector<Place> places;
        try {
            places = DrawShape(plan.strokes);
        } catch (const std::exception& error) {
            Fail(error.what());
        }
        if (const auto faults = FaultsOfLook(places); !faults.empty()) Fail(faults.front());
        return places;
    }

    // Where a desk can be cleared more often than not.
    void PutKindsWell() {
        const std::vector<Place> places = DrawPlannedShape();
        for (int tries = 0; tries < 300; ++tries) {
            layout = MakeLayout(plan.number, places);
            if (!PutKinds(layout, plan, dice)) continue;
            int solved = 0;
            for (int i = 0; i < 20; ++i) solved += PlanGroups(layout, dice).has_value();
            if (solved >= 8) return;
        }
        Fail("its special cards find no place");
    }

    std::optional<Candidate> MakeCandidate() {
        const auto groups = PlanGroups(layout, dice);
        if (!groups) return std::nullopt;
        Candidate candidate;
        LevelTemplate& levelTemplate = candidate.levelTemplate;
        levelTemplate.LayoutId = plan.number;
        levelTemplate.Difficulty = isLesson ? LevelDifficulty::Guide : LevelDifficulty::Normal;
        levelTemplate.Groups = groups->groups;
        for (int tries = 0; tries < 24 && !IsHopeless(); ++tries) {
            try {
                auto sequence = MakeSequence(layout, levelTemplate, *groups, tables.routes, dice);
                if (plan.number == 1) sequence = KeysFirst(sequence);
                if (!IsGood(levelTemplate, sequence, candidate.ordinary)) continue;
                candidate.sequences.push_back(isLesson ? WithoutAces(sequence) : sequence);
            } catch (const DealError& error) {
                if (planned.played == 0 && ++refusals == MostRefusals)
                    Fail(Fmt("it can't be dealt: {0}", error.what()));
                continue;
            }
            if (static_cast<int>(candidate.sequences.size()) == WantedSequences()) return candidate;
        }
        return std::nullopt;
    }

    // Won for certain by who knows the plan, and as often as wished by who doesn't.
    bool IsGood(const LevelTemplate& levelTemplate, const CardNumSeqEntity& sequence, Score& ordinary) {
        Trial trial;
        const auto plays = [&](int rounds, float tolerance) {
            Try(trial, layout, levelTemplate, sequence, tables.streaks, isLesson ? rounds * 13 : rounds,
                dice);
            return trial.intended.won == trial.intended.played &&
                   std::abs(trial.ordinary.Rate() - plan.winRate) <= tolerance;
        };
        const bool isNear = plays(ShortRounds, ShortTolerance);
        CheckPlanned(trial.intended);
        tried.won += trial.ordinary.won;
        tried.played += trial.ordinary.played;
        ++deals;
        cameNear |= isNear;
        if (!isNear || !plays(LongRounds, Tolerance)) return false;
        // Beginners take any card that fits, and find no wall in the first chapter.
        if (plan.number <= BeginnersLevels && trial.careless.Rate() < plan.winRate - BeginnersTolerance)
            return false;
        // Who loses should have come close.
        if (trial.close.played >= 10 && trial.close.Rate() < 0.5f) return false;
        ordinary.won += trial.ordinary.won;
        ordinary.played += trial.ordinary.played;
        return plan.number > 1 || IsFirstLesson(levelTemplate, sequence);
    }

    // Who knows the plan nearly always wins, unless a kind of card does something that the plan doesn't know.
    void CheckPlanned(const Score& intended) {
        planned.won += intended.won;
        planned.played += intended.played;
        if (planned.played >= HopelessDeals * intended.played && planned.Rate() < 0.5f)
            Fail(Fmt("who follows the plan wins {0:F0} %; does this tool know what its special cards do?",
                     planned.Rate() * 100));
    }

    // It also teaches to draw. And since nothing helps a player who is stuck in the first level, he must
    // never be.
    bool IsFirstLesson(const LevelTemplate& levelTemplate, const CardNumSeqEntity& sequence) {
        TriPeaksTable table(Deal(layout, levelTemplate, sequence, 0, dice), dice);
        if (FindDeadEnd(table)) return false;
        return EveryDrawHelps(table) && static_cast<int>(table.Stock().size()) < layout.StockNodeCount;
    }

    const LevelPlan& plan;
    const DesignTables& tables;
    Random dice;
    bool isLesson;  // dealt the same way every time
    Score tried;    // by ordinary players, in all deals so far
    Score planned;  // by who knows the plan
    int refusals = 0;
    int deals = 0;  // tried with this hand
    bool cameNear = false;
    LevelData layout;
};

}  // namespace

std::vector<CombinationRouteEntity> MakeRoutes() {
    constexpr int LongestGroup = 10, RoutesPerCount = 20, WidestRange = 5;
    Random dice(1);
    std::vector<CombinationRouteEntity> routes;
    for (int count = 2; count <= LongestGroup + 1; ++count) {
        std::vector<CombinationRouteEntity> found;
        for (int steps = 0; steps < 1 << (count - 1); ++steps) {
            std::vector<int> offsets{0};
            for (int i = 0; i + 1 < count; ++i) offsets.push_back(offsets.back() + (steps >> i & 1 ? 1 : -1));
            const auto [lowest, highest] = std::minmax_element(offsets.begin(), offsets.end());
            const int range = *highest - *lowest + 1;
            if (range <= WidestRange) found.push_back({0, count, 0, range, offsets});
        }
        dice.Shuffle(found);
        found.resize(std::min<size_t>(found.size(), RoutesPerCount));
        for (size_t i = 0; i < found.size(); ++i) {
            found[i].SerialNo = static_cast<int>(i) + 1;
            found[i].CombinationRouteId = count * 100 + found[i].SerialNo;
        }
        routes.insert(routes.end(), found.begin(), found.end());
    }
    return routes;
}

DesignedLevel Design(const LevelPlan& plan, const DesignTables& tables) {
    return Designer(plan, tables).Design();
}

}  // namespace Tools

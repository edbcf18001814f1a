/*
 * Measures how long it takes to deal a level, with ranks prepared beforehand and with ranks
 * searched for each deal. Both benchmarks build an artificial level with MakeLevel and hand their
 * deal to Run, which also relates the time to that of a plain shuffle, a figure that depends less
 * on the machine than seconds do.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "game/cards/card_numbers.h"
#include "game/tripeaks/levels/card_number_generator.h"
#include "tools/levels/design.h"
#include "tools/levels/layout.h"

using namespace Game;

namespace {

// A level with `desk` cards in groups of four.
ActiveLevel MakeLevel(int desk) {
    ActiveLevel level(GameCategory::TriPeaks, PlayMode::Normal);
    level.LevelData = Tools::MakeLayout(1, std::vector<Tools::Place>(desk));
    // In whole numbers: 12 cards on the desk go with a hand of 5 + 4 = 9.
    Tools::SetHand(level.LevelData, 5 + desk / 3);
    level.Template.emplace();
    for (int first = 0; first < desk; first += 4) {
        GroupEntity& group = level.Template->Groups.emplace_back();
        group.GroupNumber = first / 4 + 1;
        // Serials count from 0 and groups from 1. The last group takes what is left: 10 cards
        // would make groups of 4, 4 and 2.
        for (int serial = first; serial < std::min(first + 4, desk); ++serial)
            group.SerialNoList.push_back(serial);
    }
    return level;
}

CardNumberGenerator::Routes MakeRoutes() {
    // Static, because byCount points into this list and the returned function refers to byCount
    // long after this call. A card count without routes makes at() throw.
    static const auto all = Tools::MakeRoutes();
    static const auto byCount = [] {
        std::map<int, std::vector<const CombinationRouteEntity*>> lists;
        for (const CombinationRouteEntity& route : all) lists[route.CardCount].push_back(&route);
        return lists;
    }();
    return [](int cardCount) -> auto& {
        return byCount.at(cardCount);
    };
}

// Shuffling the level's decks is the least a deal can take.
double ShuffleSeconds(const ActiveLevel& level) {
    constexpr int times = 2000;
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < times; ++i) {
        auto numbers = CardNumbers::GenerateDeckNumbers(level.LevelData.InitialDeck);
        Dice().Shuffle(numbers);
        // Keeps the compiler from dropping the shuffle, whose result nobody reads.
        benchmark::DoNotOptimize(numbers);
    }
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / times;
}

// Deals again and again, and notes how many shuffles a deal takes.
template <class Deal>
void Run(benchmark::State& state, const ActiveLevel& level, Deal deal) {
    const auto start = std::chrono::steady_clock::now();
    for (auto _ : state) deal();
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    state.SetItemsProcessed(state.iterations());
    state.SetComplexityN(state.range(0));
    // Seconds per deal over seconds per shuffle: 1000 deals in one second take 1 ms each, which at
    // 0.01 ms a shuffle gives 100.
    state.counters["shuffles"] =
        seconds.count() / static_cast<double>(state.iterations()) / ShuffleSeconds(level);
}

// The usual way: ranks from the level files.
void DealStoredSequence(benchmark::State& state) {
    ActiveLevel level = MakeLevel(static_cast<int>(state.range(0)));
    const CardNumSeqEntity stored = CardNumberGenerator(level).GenerateSeq(MakeRoutes());
    Run(state, level, [&] {
        // Each deal starts from a fresh copy, so it can't change the ranks for the next. The
        // copying is timed as well.
        CardNumSeqEntity sequence = stored;
        benchmark::DoNotOptimize(CardNumberGenerator(level).Generate(sequence, true));
    });
}

// Without them: the generator searches ranks first.
void DealWithSearch(benchmark::State& state) {
    ActiveLevel level = MakeLevel(static_cast<int>(state.range(0)));
    const auto routes = MakeRoutes();
    Run(state, level, [&] {
        CardNumSeqEntity sequence = CardNumberGenerator(level).GenerateSeq(routes);
        benchmark::DoNotOptimize(CardNumberGenerator(level).Generate(sequence, true));
    });
}

}  // namespace

// Runs with 12, 24, 36, 48 and 60 cards; Complexity fits the growth to the count that Run has set.
BENCHMARK(DealStoredSequence)->DenseRange(12, 60, 12)->Complexity();
BENCHMARK(DealWithSearch)->DenseRange(12, 60, 12)->Complexity();

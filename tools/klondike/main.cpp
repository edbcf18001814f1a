/*
 * Makes and checks the list of preset Klondike deals. Build draws a stock of candidates that the
 * solver can win, rates each by simulated play, picks those closest to an even slope of difficulty
 * and writes them in order. Check reads the file back, solves each deal again and prints a table.
 * The simulated player measures how hard a deal is, and the solver proves that it can be won at
 * all.
 */
#include <algorithm>
#include <iostream>

#include "game/cards/card_numbers.h"
#include "game/klondike/klondike_normal_handler.h"
#include "tools/klondike/player.h"
#include "tools/klondike/solver.h"
#include "tools/texts/texts.h"

using namespace Game;
using namespace Tools;

namespace {

using Deal = KlondikeNormalHandler::Deal;

constexpr const char* Usage =
    "klondike build RESOURCES   makes the preset deals\n"
    "klondike check RESOURCES   proves that they can be won, and prints how often people win them\n";
constexpr const char* DealFile = "levels/Klondike/Normal/klondike.txt";

constexpr int DealCount = 150, Patience = 20000;
constexpr double Overlooks = 0.15;
// How often people win the first and the last deal.
constexpr float Gentlest = 0.99f, Hardest = 0.3f;

float Rate(const Deal& deal, int games) {
    return WinRate(deal, Overlooks, games);
}

struct Candidate {
    Deal deal;
    float rate;
};

// Deals that can be won, as many as it takes to have every degree of difficulty.
std::vector<Candidate> Draw(int count) {
    // The fixed seed makes the dice repeat the same shuffles in every run.
    Random dice(1);
    std::vector<Candidate> candidates;
    while (static_cast<int>(candidates.size()) < count) {
        Deal deal = CardNumbers::GenerateDeckNumbers(1);
        dice.Shuffle(deal);
        // Twenty games sort out hopeless deals cheaply: 2 wins are 0.1, below 0.15, and the rate
        // becomes 0; 3 wins earn the full 300 games.
        const float rate = Rate(deal, 20) < Hardest / 2 ? 0 : Rate(deal, 300);
        // The solver comes last, so it runs only for deals that people win often enough. Those it
        // cannot solve within Patience are dropped, even if they could be won.
        if (rate >= Hardest && Solve(deal, Patience)) candidates.push_back({std::move(deal), rate});
    }
    return candidates;
}

std::string Line(const Deal& deal) {
    std::string line;
    for (const int number : deal) line += (line.empty() ? "" : ",") + std::to_string(number);
    return line + "\n";
}

int Build(const fs::path& resources) {
    std::vector<Candidate> candidates = Draw(DealCount * 4), chosen;
    for (int i = 0; i < DealCount; ++i) {
        // The wanted rates fall evenly from 0.99 at i = 0 to 0.3 at i = 149, by about 0.0046 a
        // step.
        const float wanted = Gentlest + (Hardest - Gentlest) * static_cast<float>(i) / (DealCount - 1);
        const auto nearest =
            std::min_element(candidates.begin(), candidates.end(), [&](const auto& a, const auto& b) {
                return std::abs(a.rate - wanted) < std::abs(b.rate - wanted);
            });
        chosen.push_back(std::move(*nearest));
        // A chosen deal has to leave the list: it has been moved from, and it must not be picked
        // twice. Four candidates for each place keep the list from running empty.
        candidates.erase(nearest);
    }
    // The nearest candidate may lie on either side of the wanted rate, so the picks can be
    // slightly out of order until they are sorted here.
    std::stable_sort(chosen.begin(), chosen.end(),
                     [](const auto& a, const auto& b) { return a.rate > b.rate; });
    std::string text = "// Made by tools/klondike: deals that can be won, the gentle ones first.\n";
    for (const Candidate& candidate : chosen) text += Line(candidate.deal);
    fs::create_directories((resources / DealFile).parent_path());
    WriteFile(resources / DealFile, text);
    return 0;
}

int Check(const fs::path& resources) {
    std::vector<Deal> deals =
        KlondikeNormalHandler::ReadDeals(WithoutComments(ReadFile(resources / DealFile)));
    // The game's first deal is checked too. It gets number 0 in the table, so the deals of the
    // file count from 1.
    deals.insert(deals.begin(), KlondikeNormalHandler::FirstDeal());
    std::cout << "deal\tmoves\tpeople win\n";
    bool isProven = true;
    for (size_t i = 0; i < deals.size(); ++i) {
        const auto solved = Solve(deals[i], Patience);
        isProven &= solved.has_value();
        std::cout << Fmt("{0}\t{1}\t{2:F0}\n", i, solved ? std::to_string(solved->moves) : "not proven",
                         Rate(deals[i], 100) * 100);
    }
    // True becomes exit code 1: a single deal without proof fails the check, but only after the
    // whole table is printed.
    return !isProven;
}

}  // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> args(arguments + 1, arguments + count);
    try {
        if (args.size() == 2 && args[0] == "build") return Build(args[1]);
        if (args.size() == 2 && args[0] == "check") return Check(args[1]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    std::cerr << Usage;
    return 2;
}

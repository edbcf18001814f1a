/*
 * Lays out the table and estimates how much of a deal can be cleared. PlaceOf turns a position in
 * the deal into a place on the screen, and MostCleared plays random games on the same rows and
 * columns. A card number here mostly means such a position; deck[position] is the card that lies
 * there.
 */
#include "app/demo/peaks.h"

#include <cmath>
#include <vector>

#include "engine/basics/random.h"
#include "engine/scene/transform.h"

namespace Demo {
namespace {

// From the middle, in distances of two cards side by side; each row lies on the one before.
constexpr float Columns[PeakCards] = {-3,   0,    3,                                   // top
                                      -3.5, -2.5, -0.5, 0.5,  2.5,  3.5,               //
                                      -4,   -3,   -2,   -1,   0,    1,   2,   3,   4,  //
                                      -4.5, -3.5, -2.5, -1.5, -0.5, 0.5, 1.5, 2.5, 3.5, 4.5};

int RowOf(int card) {
    return card < 3 ? 0 : card < 9 ? 1 : card < FirstFreeCard ? 2 : 3;
}

bool Covers(int upper, int lower) {
    // Positions 3 and 4, at -3.5 and -2.5, both cover position 0 at -3; position 5 at -0.5 does
    // not.
    return RowOf(upper) == RowOf(lower) + 1 && std::abs(Columns[upper] - Columns[lower]) <= 0.5f;
}

bool AreNeighbours(int a, int b) {
    // Suits do not count. A distance of 12 joins king and ace.
    const int distance = std::abs(a % 13 - b % 13);
    return distance == 1 || distance == 12;
}

int ClearedInOneTry(const Deck& deck, Engine::Random& dice) {
    std::vector<int> left;
    for (int card = 0; card < PeakCards; ++card) left.push_back(card);
    for (int top = PeakCards; top < CardCount; ++top) {
        int last = deck[top];
        for (;;) {
            // Holds indices into left, not positions; it is built anew after each play, as that
            // may uncover others.
            std::vector<size_t> playable;
            for (size_t i = 0; i < left.size(); ++i) {
                const auto covers = [&](int other) { return Covers(other, left[i]); };
                if (AreNeighbours(deck[left[i]], last) && std::none_of(left.begin(), left.end(), covers))
                    playable.push_back(i);
            }
            if (playable.empty()) break;
            const auto played = left.begin() + static_cast<std::ptrdiff_t>(dice.Pick(playable));
            last = deck[*played];
            left.erase(played);
        }
    }
    return PeakCards - static_cast<int>(left.size());
}

}  // namespace

Place PlaceOf(int card) {
    if (card < PeakCards) return {{Columns[card] * 92, 540 - static_cast<float>(RowOf(card)) * 104}, 0, 0.7f};
    constexpr float radius = 860, spread = 52;
    // Runs from -0.5 for card 28 to 0.5 for card 51, so the fan spans 26 degrees to either side.
    const float share = static_cast<float>(card - PeakCards) / (CardCount - PeakCards - 1) - 0.5f;
    const float angle = share * spread * Engine::DegreesToRadians;
    return {{radius * std::sin(angle), radius * std::cos(angle) - 1400}, -share * spread, 0.8f};
}

int MostCleared(const Deck& deck) {
    // The fixed seed gives the same deck the same count each time. The result is a lower bound: a
    // better game may exist that no try found.
    Engine::Random dice(1);
    int most = 0;
    for (int i = 0; i < 1000 && most < PeakCards; ++i) most = std::max(most, ClearedInOneTry(deck, dice));
    return most;
}

}  // namespace Demo

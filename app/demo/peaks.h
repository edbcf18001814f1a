#pragma once

#include <array>

#include "engine/basics/geometry.h"

// Three peaks of 28 cards, and the other 24 in a fan below them.
namespace Demo {

constexpr int CardCount = 52, PeakCards = 28, FirstFreeCard = 18;

using Deck = std::array<int, CardCount>;  // suit * 13 + rank, rank from 0

struct Place {
    Engine::Vec2 at;
    float turn = 0;
    float scale = 1;
};
Place PlaceOf(int card);

// How many cards of the peaks can be cleared, as far as many quick tries find out. Takes its time.
int MostCleared(const Deck& deck);

}  // namespace Demo

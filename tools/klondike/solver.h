#pragma once

#include <optional>
#include <vector>

#include "game/klondike/rules/klondike_table.h"

namespace Tools {

// Plays a deal with all cards open. A line it finds has been played to its end by the game's own rules.
struct SolvedDeal {
    int moves = 0;      // without draws
    int positions = 0;  // looked at until it was found
};
std::optional<SolvedDeal> Solve(const std::vector<int>& numbers, int patience);

}  // namespace Tools

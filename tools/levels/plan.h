#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "game/cards/card_types.h"

namespace Tools {

// What a designer wants of a level.
struct LevelPlan {
    int number = 0;
    std::string name;
    std::vector<std::string> strokes;                   // of its shape, see shape.h
    std::vector<std::pair<Game::CardType, int>> kinds;  // how many cards of each special kind
    float winRate = 0;                                  // of an ordinary player, 0 to 1
};

// Reads resources/level_plan.txt. Throws std::runtime_error with the line that is wrong.
std::vector<LevelPlan> ReadPlan(const std::filesystem::path& file);

}  // namespace Tools

#pragma once

#include <filesystem>
#include <vector>

#include "tools/levels/shape.h"

namespace Tools {

struct Board {
    std::string title;
    Game::LevelData level;
};

// One picture of all boards as the game shows them, with the shop's first cards. `pictures` is the folder of
// packed pictures.
void DrawSheet(const std::vector<Board>& boards, int columns, const std::filesystem::path& pictures,
               const std::filesystem::path& output);

}  // namespace Tools

#pragma once

#include <filesystem>

#include "tools/levels/design.h"

// The level files and the tables that go with them, as sources in resources/.
namespace Tools {

// What a player of the level earns for clearing cards in a row.
std::vector<Game::StreakEntity> StreaksOf(int level, const std::filesystem::path& resources);

DesignedLevel ReadLevel(int number, const std::filesystem::path& resources);
void WriteLevel(const DesignedLevel& level, const std::filesystem::path& resources);
void WriteRoutes(const std::vector<Game::CombinationRouteEntity>& routes,
                 const std::filesystem::path& resources);

// Writes into LevelConf what follows from the designs: layout, difficulties, and the guides to new kinds of
// card. `levels` has them all.
void UpdateLevelConf(const std::vector<LevelPlan>& plans, const std::vector<DesignedLevel>& levels,
                     const std::filesystem::path& resources);

}  // namespace Tools

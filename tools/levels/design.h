#pragma once

#include "engine/basics/random.h"
#include "game/tripeaks/levels/card_number_generator.h"
#include "tools/levels/plan.h"

namespace Tools {

// Ways through the ranks for groups of 1 to 10 cards: up and down in steps of one, and never far, so that
// neighbouring groups don't get in each other's way.
std::vector<Game::CombinationRouteEntity> MakeRoutes();

struct DesignedLevel {
    Game::LevelData layout;
    std::vector<Game::LevelTemplate> templates;
    std::vector<Game::CardNumSeqEntity> sequences;
};

// What the design may rely on.
struct DesignTables {
    std::vector<Game::CombinationRouteEntity> routes;
    std::vector<Game::StreakEntity> streaks;  // of this level
};

// Chooses the special cards, the size of the hand, the groups and their ranks so that the deals can be won
// and are as hard as planned. The same plan always gives the same level.
DesignedLevel Design(const LevelPlan& plan, const DesignTables& tables);

}  // namespace Tools

#pragma once

#include <map>
#include <optional>

#include "engine/basics/random.h"
#include "game/modes/level_data.h"
#include "game/modes/level_template.h"

namespace Tools {

// An order in which a desk can be cleared, cut into groups.
struct GroupPlan {
    std::vector<Game::GroupEntity> groups;
    // For cards that take hits: the first group before which there is time for them.
    std::map<int, int> hitsBeforeGroup;
    // For cards whose number changes: how often it does until their turn comes.
    std::map<int, int> changes;
};

// Any order that the special kinds allow, by chance; nothing where it comes to a dead end.
std::optional<GroupPlan> PlanGroups(const Game::LevelData& layout, Engine::Random& dice);

}  // namespace Tools

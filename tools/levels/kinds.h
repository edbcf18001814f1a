#pragma once

#include "engine/basics/random.h"
#include "game/modes/level_data.h"
#include "tools/levels/plan.h"

namespace Tools {

// Turns common cards of the desk into the special kinds of the plan, by chance, where they do their work.
// False where the shape has no place for them.
bool PutKinds(Game::LevelData& layout, const LevelPlan& plan, Engine::Random& dice);

}  // namespace Tools

#pragma once

#include "engine/basics/random.h"
#include "game/modes/card_num_seq.h"
#include "game/tripeaks/levels/card_number_generator.h"
#include "tools/levels/groups.h"

namespace Tools {

// Ranks for a template, found by the game's own search, and the cards between the keys: what hits stones and
// bombs in time, and fillers that don't begin the next group. Throws Game::DealError where they don't fit.
Game::CardNumSeqEntity MakeSequence(const Game::LevelData& layout, const Game::LevelTemplate& levelTemplate,
                                    const GroupPlan& plan,
                                    const std::vector<Game::CombinationRouteEntity>& routes,
                                    Engine::Random& dice);

}  // namespace Tools

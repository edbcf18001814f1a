#pragma once

#include "game/modes/card_num_seq.h"
#include "game/modes/level_data.h"
#include "game/modes/level_template.h"

// What the readers take, and a game could not be played with. The checks throw std::invalid_argument.
namespace Game {

// Ranges beyond the cards, cards without what their kind needs, covering in a circle.
void CheckPlayable(const LevelData& level);

// What a designer has forgotten on a desk card; empty when it is ready. A game could still be played with it.
std::string DesignFault(const CardData& card);

// Cards that the layout doesn't have, ranks that no card has.
void CheckFits(const LevelTemplate& levelTemplate, const LevelData& layout);
void CheckFits(const CardNumSeqEntity& sequence, const LevelData& layout);

}  // namespace Game

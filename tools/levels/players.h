#pragma once

#include <functional>
#include <optional>
#include <set>

#include "game/tripeaks/rules/tri_peaks_table.h"

// Who tries the levels out. Each answers whether the level was won.
namespace Tools {

// Is told what every move has changed.
using Watch = std::function<void(const Game::Changes&)>;

// Knows the plan of the deal: waits for the key of each group and plays the group in its order.
bool PlayIntended(Game::TriPeaksTable& table, const Game::LevelTemplate& plan);

// Takes any card that fits.
bool PlayCarelessly(Game::TriPeaksTable& table, Engine::Random& dice);

// Looks for the longest way through the cards he sees, and frees covered ones where he can.
bool PlayCarefully(Game::TriPeaksTable& table, Engine::Random& dice);

// Looks a few cards ahead, overlooks some, and has one undo and sometimes a wild card: as people play.
bool PlayOrdinarily(Game::TriPeaksTable& table, Engine::Random& dice, const Watch& watch = {});

// A position from which the level can't be won any more, if one can be reached; tries all of them.
struct DeadEnd {
    std::string desk, top;
    int stock = 0;
};
std::optional<DeadEnd> FindDeadEnd(const Game::TriPeaksTable& start);

}  // namespace Tools

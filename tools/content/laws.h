#pragma once

#include <string>
#include <vector>

namespace Tools {

// What the tables must hold beyond their form, so that no player runs into a gap. Each broken law comes with
// file, line and reason. Expects the game's tables loaded, its pictures and English texts at hand.
std::vector<std::string> BrokenLaws();

}  // namespace Tools

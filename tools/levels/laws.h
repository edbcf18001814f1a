#pragma once

#include "tools/levels/design.h"

namespace Tools {

// What the game relies on in its levels without checking it, and what players would miss. Empty when all is
// well.
std::vector<std::string> BrokenLaws(const DesignedLevel& level);

}  // namespace Tools

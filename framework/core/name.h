#pragma once

#include <string>
#include <vector>

namespace Pellam {

// Given names for new players and for simulated ones.
namespace Name {

const std::vector<std::string>& Boys();
const std::vector<std::string>& Girls();

}  // namespace Name

}  // namespace Pellam

#pragma once

#include <string>
#include <string_view>

namespace Game {

// Letters, digits, punctuation and Chinese characters, at most 50 of them: what reports can carry.
std::string CleanDeviceName(std::string_view name);

}  // namespace Game

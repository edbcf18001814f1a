/*
 * Helpers without state of their own for time, names, layout and random numbers.
 */
#include "framework/core/comm_utils.h"

#include <stdexcept>

#include "engine/basics/random.h"
#include "framework/core/name.h"
#include "framework/core/platform/game_context.h"

namespace Pellam::CommUtils {

double SystemTimeInMilliseconds() {
    return GameContext::UtcNow().ToUnixSeconds() * 1000;
}

std::string GenerateName() {
    const bool girl = Dice().Between(0, 99) > 49;
    return Dice().Pick(girl ? Name::Girls() : Name::Boys());
}

Vec2 SwitchToLayoutRect(const Node& from, const Node& to) {
    return to.WorldToLocal(from.WorldPosition().Flat());
}

std::set<int> Random(int min, int max, int num) {
    // Subtracted in 64 bits, as the span may not fit an int. Without this check the loop below
    // could not end.
    if (num > static_cast<int64_t>(max) - min) throw std::invalid_argument("fewer numbers than asked for");
    // The set ignores a number it already holds, which is then drawn again.
    std::set<int> numbers;
    while (static_cast<int>(numbers.size()) < num) numbers.insert(Dice().Between(min, max - 1));
    return numbers;
}

}  // namespace Pellam::CommUtils

#pragma once

#include <set>
#include <string>

#include "engine/scene/node.h"
#include "framework/core/common.h"

namespace Pellam::CommUtils {

// Milliseconds since 1970 by the accurate clock, with their fraction.
double SystemTimeInMilliseconds();

std::string GenerateName();

// Where the pivot of `from` lies, counted from the pivot of `to` in the latter's own units.
Vec2 SwitchToLayoutRect(const Node& from, const Node& to);

// `num` different numbers from `min` up to, but without, `max`. Throws when there are not so many.
std::set<int> Random(int min, int max, int num);

}  // namespace Pellam::CommUtils

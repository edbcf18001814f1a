#pragma once

#include <set>
#include <string>

namespace Pellam::CommUtils {

// Milliseconds since 1970 by the accurate clock, with their fraction.
double SystemTimeInMilliseconds();

std::string GenerateName();

// `num` different numbers from `min` up to, but without, `max`. Throws when there are not so many.
std::set<int> Random(int min, int max, int num);

}  // namespace Pellam::CommUtils

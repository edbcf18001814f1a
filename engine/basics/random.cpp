#include "engine/basics/random.h"

namespace Engine {

namespace {

// All 64 bits: the ids that tell players apart are drawn from here.
uint64_t MachineSeed() {
    std::random_device machine;
    return uint64_t{machine()} << 32 | machine();
}

}  // namespace

int Random::Between(int lowest, int highest) {
    if (highest <= lowest) return lowest;
    const double count = static_cast<double>(highest) - lowest + 1;
    return static_cast<int>(lowest + static_cast<int64_t>(Unit() * count));
}

float Random::Float(float from, float to) {
    const float value = from + static_cast<float>(Unit()) * (to - from);
    return value < to ? value : from;
}

Random& Dice() {
    static Random dice(MachineSeed());
    return dice;
}

}  // namespace Engine

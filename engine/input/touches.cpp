/*
 * Keeps the fingers that are down in two parallel vectors, where the same index means the same
 * finger, so every change must touch both.
 */
#include "engine/input/touches.h"

#include <algorithm>

namespace Engine {
namespace {
std::vector<int64_t> fingers;
std::vector<Vec2> positions;
}  // namespace

void Touches::Press(int64_t finger, Vec2 at) {
    // A finger pressed again without a release is dropped first, so no id is listed twice and it
    // counts as the latest.
    Release(finger);
    fingers.push_back(finger);
    positions.push_back(at);
}

void Touches::Move(int64_t finger, Vec2 to) {
    const auto found = std::ranges::find(fingers, finger);
    if (found != fingers.end()) positions[static_cast<size_t>(found - fingers.begin())] = to;
}

void Touches::Release(int64_t finger) {
    const auto found = std::ranges::find(fingers, finger);
    if (found == fingers.end()) return;
    positions.erase(positions.begin() + (found - fingers.begin()));
    fingers.erase(found);
}

const std::vector<Vec2>& Touches::Positions() {
    return positions;
}

}  // namespace Engine

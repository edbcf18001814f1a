#pragma once

#include <cstdint>
#include <vector>

#include "engine/basics/geometry.h"

namespace Engine {

// The fingers on a touch screen, in the order they came down. The first one also moves the Pointer; what two
// mean together is for whoever asks here.
class Touches {
public:
    static void Press(int64_t finger, Vec2 at);
    static void Move(int64_t finger, Vec2 to);
    static void Release(int64_t finger);

    static const std::vector<Vec2>& Positions();
    static size_t Count() { return Positions().size(); }
};

}  // namespace Engine

#pragma once

#include <vector>

#include "engine/basics/geometry.h"
#include "game/common.h"

namespace Game {

// A hand or an arrow outside of what it points at. It is mirrored where there is no room for it.
struct Pointing {
    Vec2 tip, mirror{1, 1};
    Rect area;  // that it covers
};

// `shape` is what it covers, seen from its tip. The tip reaches `inset` over the target's edge. It stands
// where it is seen best and covers least of the `others`.
Pointing PointAt(const Rect& target, const Rect& shape, float inset, const Rect& screen,
                 const std::vector<Rect>& others = {});

// A speech bubble beside what it speaks of, with a tail towards it.
struct BubblePlace {
    Vec2 center;
    Vec2 tail;  // where it leaves the bubble, seen from the middle
    float angle = 0;
    bool isNear = true;  // else something lies between them, and a tail would point at that
};

// Over the subject, else under it, else beside it: where the bubble covers neither this nor anything else
// that has to be seen. It never leaves the screen.
BubblePlace PlaceBubble(Vec2 size, const Rect& subject, const std::vector<Rect>& others, const Rect& screen);

}  // namespace Game

#include "game/shell/guide/pointing.h"

#include <algorithm>
#include <limits>

namespace Game {

namespace {

constexpr float Gap = 62;        // for the tail
constexpr float TailPlace = 100;  // from the bubble's nearer edge
constexpr float Corner = 64;      // where no tail can leave

Rect Around(Vec2 center, Vec2 size) {
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

Rect Mirrored(const Rect& rect, Vec2 mirror) {
    return Around(rect.Center() * mirror, rect.Size());
}

// Whoever is larger than the screen stands in its middle.
float Within(float at, float half, float from, float to) {
    return to - from < 2 * half ? (from + to) / 2 : std::clamp(at, from + half, to - half);
}

}  // namespace

Pointing PointAt(const Rect& target, const Rect& shape, float inset, const Rect& screen) {
    Pointing best;
    float mostSeen = -1;
    for (const Vec2 mirror : {Vec2{1, 1}, {-1, 1}, {1, -1}, {-1, -1}}) {
        Rect area = Mirrored(shape, mirror);
        const float edge = area.Center().y > 0 ? target.Top() - inset : target.y + inset;
        const Vec2 tip{target.Center().x, edge};
        area.x += tip.x;
        area.y += tip.y;
        const float seen = Overlap(area, screen);
        if (seen <= mostSeen + 1) continue;
        mostSeen = seen;
        best = {tip, mirror, area};
    }
    return best;
}

BubblePlace PlaceBubble(Vec2 size, const Rect& subject, const std::vector<Rect>& others, const Rect& screen) {
    const Vec2 half = size * 0.5f, middle = subject.Center();
    const float over = subject.Top() + Gap + half.y, under = subject.y - Gap - half.y;
    const float toTheLeft = middle.x + TailPlace - half.x, toTheRight = middle.x - TailPlace + half.x;
    const float right = subject.Right() + Gap + half.x, left = subject.x - Gap - half.x;
    const struct {
        Vec2 center;
        Vec2 towards;  // the subject
        float angle;
    } places[] = {{{toTheLeft, over}, {0, -1}, 0},     {{toTheRight, over}, {0, -1}, 0},
                  {{toTheLeft, under}, {0, 1}, 180},   {{toTheRight, under}, {0, 1}, 180},
                  {{right, middle.y}, {-1, 0}, -90},   {{left, middle.y}, {1, 0}, 90}};

    BubblePlace best;
    float leastCovered = std::numeric_limits<float>::infinity();
    const Rect withTail = Around(middle, subject.Size() + Vec2{2 * Gap, 2 * Gap});
    for (const auto& place : places) {
        const Vec2 center{Within(place.center.x, half.x, screen.x, screen.Right()),
                          Within(place.center.y, half.y, screen.y, screen.Top())};
        const Rect bubble = Around(center, size);
        float covered = Overlap(bubble, withTail);
        for (const Rect& other : others) covered += Overlap(bubble, other);
        if (covered >= leastCovered - 1) continue;
        leastCovered = covered;
        const Vec2 room{std::max(0.f, half.x - Corner), std::max(0.f, half.y - Corner)};
        const Vec2 aside{std::clamp(middle.x - center.x, -room.x, room.x),
                         std::clamp(middle.y - center.y, -room.y, room.y)};
        best = {center, place.towards.x == 0 ? Vec2{aside.x, place.towards.y * half.y}
                                             : Vec2{place.towards.x * half.x, aside.y},
                place.angle};
    }
    return best;
}

}  // namespace Game

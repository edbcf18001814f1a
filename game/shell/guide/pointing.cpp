/*
 * Finds places on the screen for a pointing hand and for a speech bubble by trying a handful of
 * candidates and measuring overlapping areas. PointAt mirrors its shape four ways and keeps the
 * one with the most area on the screen, less what it covers of the others. PlaceBubble tries six
 * places around the subject and keeps the one that covers least. Both depend on their arguments
 * alone, and y grows upwards. Candidates are listed by preference, since a later one has to be
 * clearly better to win.
 */
#include "game/shell/guide/pointing.h"

#include <algorithm>
#include <limits>

namespace Game {

namespace {

constexpr float Gap = 62;         // for the tail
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

Pointing PointAt(const Rect& target, const Rect& shape, float inset, const Rect& screen,
                 const std::vector<Rect>& others) {
    Pointing best;
    float mostWorth = -std::numeric_limits<float>::infinity();
    // The unmirrored shape comes first and stays unless a later one is better by more than one
    // unit of area, so rounding can't flip the hand.
    for (const Vec2 mirror : {Vec2{1, 1}, {-1, 1}, {1, -1}, {-1, -1}}) {
        Rect area = Mirrored(shape, mirror);
        // A shape whose middle lies above its tip stands on the target's top edge, any other hangs
        // from the bottom one. With an inset of 10 and a target from 100 to 200, the tip is at 190
        // or at 110.
        const float edge = area.Center().y > 0 ? target.Top() - inset : target.y + inset;
        // Along the edge, as far as it has to go for the whole of it to be seen.
        const float middle = target.Center().x, half = target.width / 2;
        const float seenFrom = screen.x - area.x, seenTo = screen.Right() - area.Right();
        // The inner clamp brings the whole shape onto the screen, the outer one has the last word
        // and keeps the tip on the target. For a target from 250 to 350 and a seenTo of 270 the
        // tip is at 270; for a seenTo of 200 it stops at 250.
        const Vec2 tip{std::clamp(std::clamp(middle, seenFrom, seenTo), middle - half, middle + half), edge};
        area.x += tip.x;
        area.y += tip.y;
        float worth = Overlap(area, screen);
        for (const Rect& other : others) worth -= Overlap(area, other);
        if (worth <= mostWorth + 1) continue;
        mostWorth = worth;
        best = {tip, mirror, area};
    }
    return best;
}

BubblePlace PlaceBubble(Vec2 size, const Rect& subject, const std::vector<Rect>& others, const Rect& screen) {
    const Vec2 half = size * 0.5f, middle = subject.Center();
    std::vector<Rect> kept = others;
    // The subject has to stay free as well, with the tail's gap around it. A bubble exactly Gap
    // away only touches this area, which adds nothing to the covered sum.
    kept.push_back(Around(middle, subject.Size() + Vec2{2 * Gap, 2 * Gap}));
    // How far the tail may slide from the middle of a side: 136 for a half width of 200, and 0 for
    // a bubble too small to have a straight part.
    const Vec2 room{std::max(0.f, half.x - Corner), std::max(0.f, half.y - Corner)};

    // The bubble stands beside the subject; where that covers something, beyond this.
    Rect around = subject;
    BubblePlace best;
    float leastCovered = std::numeric_limits<float>::infinity();
    const auto consider = [&](Vec2 wanted, Vec2 towards, float angle) {
        const Vec2 center{Within(wanted.x, half.x, screen.x, screen.Right()),
                          Within(wanted.y, half.y, screen.y, screen.Top())};
        float covered = 0;
        for (const Rect& area : kept) covered += Overlap(Around(center, size), area);
        // Infinity lets the first candidate through, so there is a result even when everything is
        // covered. After that only a gain of at least one unit counts.
        if (covered > leastCovered - 1) return;
        leastCovered = covered;
        const Vec2 aside{std::clamp(middle.x - center.x, -room.x, room.x),
                         std::clamp(middle.y - center.y, -room.y, room.y)};
        best = {
            center,
            {towards.x == 0 ? aside.x : towards.x * half.x, towards.y == 0 ? aside.y : towards.y * half.y},
            angle,
            around == subject};
    };
    // The first round goes around the subject alone. Each further round takes one more of the
    // others into the rectangle to stand beside, which leads the bubble farther out and usually
    // clears isNear.
    for (size_t i = 0; i <= others.size(); ++i) {
        const float over = around.Top() + Gap + half.y, under = around.y - Gap - half.y;
        for (const float y : {over, under})
            for (const float side : {-1.f, 1.f})
                consider({middle.x + side * (half.x - TailPlace), y}, {0, y == over ? -1.f : 1.f},
                         y == over ? 0 : 180.f);
        consider({around.Right() + Gap + half.x, middle.y}, {-1, 0}, -90);
        consider({around.x - Gap - half.x, middle.y}, {1, 0}, 90);
        if (i < others.size()) around = Union(around, others[i]);
    }
    return best;
}

}  // namespace Game

/*
 * Evaluates a cubic Hermite curve through the points. The slope at each point is that of the line
 * between its neighbours; at either end the point itself stands in for the missing one.
 */
#include "engine/motion/animation_curve.h"

#include <algorithm>

namespace Engine {
namespace {

float Slope(Vec2 from, Vec2 to) {
    return to.x > from.x ? (to.y - from.y) / (to.x - from.x) : 0;
}

}  // namespace

float AnimationCurve::Evaluate(float t) const {
    if (points.empty()) return t;
    if (t <= points.front().x) return points.front().y;
    if (t >= points.back().x) return points.back().y;
    // The checks above leave t strictly inside, so a point exists on both sides and the width
    // below is above zero.
    const auto after = std::find_if(points.begin(), points.end(), [t](Vec2 point) { return point.x > t; });
    const Vec2 from = after[-1], to = *after;
    const Vec2 before = after - 1 == points.begin() ? from : after[-2];
    const Vec2 next = after + 1 == points.end() ? to : after[1];

    const float width = to.x - from.x, u = (t - from.x) / width;
    const float leaving = Slope(before, to) * width, arriving = Slope(from, next) * width;
    const float rest = 1 - u;
    return from.y * (1 + 2 * u) * rest * rest + leaving * u * rest * rest + to.y * u * u * (3 - 2 * u) -
           arriving * u * u * rest;
}

}  // namespace Engine

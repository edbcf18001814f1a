/*
 * Cuts the hole in the dark layer anew each frame while there is a target, using the target's
 * outline in the mask's own units. `closed` runs from 0 to 1 and blends the hole from its start
 * size to the final one. Guide starts that blend, and Reset drops target, hole, window and
 * margins.
 */
#include "game/shell/guide/guide_controller.h"

#include <cmath>
#include <numbers>

namespace Game {

COMPONENT(GuideController)

namespace {
constexpr float RotatedMargin = 5, CornerRadius = 56;

Polygon RoundedCorners(Vec2 center, Vec2 half) {
    constexpr int steps = 8;  // a corner
    // A half size of 100 by 30 gets radius 30 instead of 56, so its short ends become half
    // circles.
    const float radius = std::min({CornerRadius, half.x, half.y});
    const Vec2 inner = half - Vec2{radius, radius};
    Polygon corners;
    for (int i = 0; i < 4 * (steps + 1); ++i) {
        const int corner = i / (steps + 1);
        const float angle = std::numbers::pi_v<float> / 2 * (corner + float(i % (steps + 1)) / steps);
        const Vec2 side{corner == 0 || corner == 3 ? 1.f : -1.f, corner < 2 ? 1.f : -1.f};
        corners.push_back(center + inner * side + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    return corners;
}

}  // namespace

void GuideController::SetHollowExtraParams(float x, float y, float r) {
    widths = x;
    heights = y;
    radius = r;
}

void GuideController::SetCanvasGroup(float alpha, bool block) {
    auto& group = GetNode().GetOrAdd<CanvasGroup>();
    group.alpha = alpha;
    group.blocksRaycasts = block;
}

void GuideController::Reset() {
    target = lit = nullptr;
    mask->SetHole(Polygon{});
    mask->SetWindow({});
    SetCanvasGroup(0, false);
    SetHollowExtraParams(0, 0, 0);
}

void GuideController::Guide(Node& newTarget, GuideShapeType newShape, float scale, float time) {
    target = newTarget;
    shape = newShape;
    startScale = scale;
    // An older tween would go on writing `closed` as well.
    closing.Kill();
    closed = time > 0 ? 0 : 1;
    if (time > 0)
        closing = Tweens::Float(
            GetNode(), [this] { return closed; }, [this](float value) { closed = value; }, 1, time);
    Cut();
}

void GuideController::OnFrame() {
    if (target) Cut();
}

Polygon GuideController::OutlineOf(const Node& node) const {
    Polygon corners;
    for (const Vec2 corner : Corners(node.LocalRect()))
        corners.push_back(mask->GetNode().WorldToLocal(node.LocalToWorld(corner)));
    return corners;
}

void GuideController::Cut() {
    // Without a lit node the window is left alone; Reset clears it.
    if (lit) mask->SetWindow(Grown(OutlineOf(*lit), RotatedMargin));
    const Polygon corners = OutlineOf(*target);
    const Vec2 center = (corners[0] + corners[2]) * 0.5f;
    const Vec2 half{std::abs(corners[2].x - corners[0].x) / 2, std::abs(corners[2].y - corners[0].y) / 2};
    // With a half width of 50, scale 3 and margin 8, this shrinks from 150 to 58.
    const auto size = [&](float own, float margin) {
        return std::lerp(own * startScale, own + margin, closed);
    };

    if (shape == GuideShapeType::Circle)
        return mask->SetHole(center, size(std::hypot(half.x, half.y), radius));
    // A turned target keeps its own outline, grown evenly; the extra width and height don't apply.
    // With half.x 50 and scale 3 the growth falls from 100 to 5.
    if (std::abs(target->LocalEuler().z) > 0.01f)
        return mask->SetHole(Grown(corners, std::lerp(half.x * (startScale - 1), RotatedMargin, closed)));
    mask->SetHole(RoundedCorners(center, {size(half.x, widths), size(half.y, heights)}));
}

}  // namespace Game

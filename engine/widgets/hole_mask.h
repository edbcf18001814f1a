#pragma once

#include "engine/graphics/clip.h"
#include "engine/scene/graphic.h"

namespace Engine {

// Covers its rectangle but for one hole, given in own coordinates, and a window that is only looked through.
class HoleMask final : public Graphic {
public:
    bool touchThrough = false;  // what lies behind the hole can be touched
    float softness = 0;         // how far its edge fades outwards

    void SetHole(Polygon corners);  // convex; none: no hole
    void SetHole(const Rect& rect) { SetHole(rect.width > 0 && rect.height > 0 ? Corners(rect) : Polygon{}); }
    void SetHole(Vec2 center, float radius) { SetHole(Circle(center, radius)); }  // no radius: no hole

    void SetWindow(Polygon corners);  // convex; none: no window

    bool Meets(Vec2 point) const override;

protected:
    void OnCreate() override;
    void Build(GraphicMeshes& meshes, const Rect& rect) override;

private:
    Polygon hole, window;
    Rect opening;  // the hole at first
    bool round = false;
    TEMPLATE_FIELDS(HoleMask, Graphic, touchThrough, softness, opening, round)
};

}  // namespace Engine

/*
 * Builds a covering mesh with a convex hole and an optional window cut out of it, and decides
 * which touches the cover takes.
 */
#include "engine/widgets/hole_mask.h"

#include <algorithm>

#include "engine/graphics/image_mesh.h"

namespace Engine {

COMPONENT(HoleMask)

void HoleMask::OnCreate() {
    Graphic::OnCreate();
    round ? SetHole(opening.Center(), opening.width / 2) : SetHole(opening);
}

void HoleMask::SetHole(Polygon corners) {
    const auto isSame = [](Vec2 a, Vec2 b) { return (a - b).Length() < 0.01f; };
    hole = std::move(corners);
    // Drops corners that nearly coincide, including a last one that repeats the first, so no edge
    // has almost no length.
    hole.erase(std::unique(hole.begin(), hole.end(), isSame), hole.end());
    while (hole.size() > 1 && isSame(hole.front(), hole.back())) hole.pop_back();
    MarkChanged();
}

void HoleMask::SetWindow(Polygon corners) {
    window = std::move(corners);
    MarkChanged();
}

bool HoleMask::Meets(Vec2 point) const {
    // Only the hole lets touches through; the window does not count here.
    return Graphic::Meets(point) && !(touchThrough && Contains(hole, point));
}

void HoleMask::Build(GraphicMeshes& meshes, const Rect& rect) {
    meshes.face.push_back(HoleMesh(rect, hole, color, softness));
    if (!window.empty()) CutOut(meshes.face.back(), window);
}

}  // namespace Engine

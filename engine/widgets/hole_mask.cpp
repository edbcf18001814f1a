#include "engine/widgets/hole_mask.h"

#include "engine/graphics/image_mesh.h"

namespace Engine {

COMPONENT(HoleMask)

void HoleMask::OnCreate() {
    Graphic::OnCreate();
    round ? SetHole(opening.Center(), opening.width / 2) : SetHole(opening);
}

void HoleMask::SetHole(Polygon corners) {
    hole = std::move(corners);
    MarkChanged();
}

bool HoleMask::Meets(Vec2 point) const {
    return Graphic::Meets(point) && !(touchThrough && Contains(hole, point));
}

void HoleMask::Build(GraphicMeshes& meshes, const Rect& rect) {
    meshes.face.push_back(HoleMesh(rect, hole, color, softness));
}

}  // namespace Engine

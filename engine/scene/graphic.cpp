/*
 * Keeps a graphic's meshes between frames and builds them anew only when it is marked or its
 * rectangle or the window's scale changes.
 */
#include "engine/scene/graphic.h"

namespace Engine {

COMPONENT(Graphic)

void Graphic::SetColor(Color value) {
    if (value == color) return;
    color = value;
    MarkChanged();
}

const GraphicMeshes& Graphic::Meshes() {
    const Rect rect = GetNode().LocalRect();
    if (!changed && rect == builtFor && pixelsPerUnit == builtScale) return meshes;
    // Cleared before Build, so a mark set while building counts for the next call.
    changed = false;
    builtFor = rect;
    builtScale = pixelsPerUnit;
    meshes = {};
    Build(meshes, rect);
    for (MeshModifier* modifier : GetNode().GetAll<MeshModifier>()) modifier->ModifyMeshes(meshes);
    return meshes;
}

}  // namespace Engine

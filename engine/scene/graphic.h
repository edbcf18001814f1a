#pragma once

#include <vector>

#include "engine/graphics/mesh.h"
#include "engine/scene/node.h"

namespace Engine {

// What a graphic draws: its face, and what lies under it (outline, shadow).
struct GraphicMeshes {
    std::vector<Mesh> under, face;
};

// On the same node as a graphic: may rewrite what it draws; most only want the triangles of its face.
class MeshModifier {
public:
    virtual ~MeshModifier() = default;
    virtual void ModifyMesh(std::vector<Vertex>&) {}
    virtual void ModifyMeshes(GraphicMeshes& meshes) {
        for (Mesh& mesh : meshes.face) ModifyMesh(mesh.vertices);
    }
};

// Something to be seen: triangles in the node's own coordinates, built again only when marked or resized.
class Graphic : public Component {
public:
    Color GetColor() const { return color; }
    void SetColor(Color value);
    void MarkChanged() { changed = true; }
    const GraphicMeshes& Meshes();

    // How many pixels a unit has in the window: what is drawn from outlines wants to be made for it.
    static inline float pixelsPerUnit = 1;

    bool touchable = true;
    // Whether a touch at this point, in own coordinates, meets the graphic.
    virtual bool Meets(Vec2 point) const { return GetNode().LocalRect().Contains(point); }

protected:
    virtual void Build(GraphicMeshes& meshes, const Rect& rect) = 0;
    void OnCreate() override { GetNode().graphic = this; }
    void OnDestroy() override { GetNode().graphic = nullptr; }

    Color color;

private:
    GraphicMeshes meshes;
    Rect builtFor;
    float builtScale = 0;
    bool changed = true;
    TEMPLATE_FIELDS(Graphic, Component, color, touchable)
};

}  // namespace Engine

#pragma once

#include "engine/scene/graphic.h"

namespace Engine {

// Hangs between two nodes, wherever they go. The picture repeats along it.
class Rope final : public Graphic {
public:
    OptionalHandle<Node> from, to;
    float sag = 0;  // how deep its middle hangs

    bool Meets(Vec2) const override { return false; }

protected:
    void Build(GraphicMeshes& meshes, const Rect& rect) override;

private:
    const Sprite* sprite = nullptr;
    TEMPLATE_FIELDS(Rope, Graphic, from, to, sag, sprite)
};

}  // namespace Engine

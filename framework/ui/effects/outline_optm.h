#pragma once

#include "engine/scene/graphic.h"
#include "framework/core/common.h"

namespace Pellam {

// A border in one colour round the text or picture on its node.
class OutlineOptm final : public Component, public MeshModifier {
public:
    Color OutlineColor;
    int OutlineWidth = 0;

    // After either has been changed.
    void RefreshUI() {
        if (auto* graphic = GetNode().Get<Graphic>()) graphic->MarkChanged();
    }
    void ModifyMeshes(GraphicMeshes& meshes) override;

private:
    TEMPLATE_FIELDS(OutlineOptm, Component, OutlineColor, OutlineWidth)
};

// A line through a text, such as a price that no longer holds.
class TextLine final : public Component, public MeshModifier {
public:
    void ModifyMeshes(GraphicMeshes& meshes) override;

private:
    TEMPLATE_FIELDS(TextLine, Component)
};

}  // namespace Pellam

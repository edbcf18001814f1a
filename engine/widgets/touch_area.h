#pragma once

#include "engine/scene/graphic.h"

namespace Engine {

// Nothing to be seen, but it takes touches.
class TouchArea final : public Graphic {
protected:
    void Build(GraphicMeshes&, const Rect&) override {}
    TEMPLATE_FIELDS(TouchArea, Graphic)
};

}  // namespace Engine

#pragma once

#include "engine/layout/layout.h"
#include "engine/scene/scene.h"

namespace Engine {

// The node takes the size of its content: of its group or its text. Inside a group it needs none: there
// ChildSize::Content does the same.
class ContentFitter final : public LayoutRule {
public:
    bool fitWidth = false, fitHeight = true;
    void FitSelf(Axis axis) override;
    TEMPLATE_FIELDS(ContentFitter, LayoutRule, fitWidth, fitHeight)
};

// Says what a page was drawn for. The logical screen always has that size, so nothing is scaled by it.
class CanvasScaler final : public Component {
public:
    Vec2 referenceResolution = ScreenSize;
    float match = 0;  // 0: the width decides, 1: the height
    TEMPLATE_FIELDS(CanvasScaler, Component, referenceResolution, match)
};

}  // namespace Engine

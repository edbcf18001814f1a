#pragma once

#include "engine/scene/node.h"

namespace Engine {

// Holds for its node and all below: opacity multiplies down the tree, the two switches can only forbid.
class CanvasGroup final : public Component {
public:
    float alpha = 1;
    bool interactable = true;    // false: touches are swallowed
    bool blocksRaycasts = true;  // false: touches go through to what lies behind

protected:
    void OnCreate() override { GetNode().canvasGroup = this; }
    void OnDestroy() override { GetNode().canvasGroup = nullptr; }
    TEMPLATE_FIELDS(CanvasGroup, Component, alpha, interactable, blocksRaycasts)
};

// Shows its descendants only inside its own rectangle, and lets them be touched only there.
class ClipArea final : public Component {
protected:
    void OnCreate() override { GetNode().clipArea = this; }
    void OnDestroy() override { GetNode().clipArea = nullptr; }
    TEMPLATE_FIELDS(ClipArea, Component)
};

}  // namespace Engine

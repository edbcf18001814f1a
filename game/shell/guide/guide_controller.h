#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/canvas_group.h"
#include "engine/widgets/hole_mask.h"
#include "framework/core/behaviour/singleton_component.h"
#include "game/common.h"
#include "game/data/records/guid_parameters.h"

namespace Game {

// The dark layer of a guide, with a hole around what it points at. The hole follows its target.
class GuideController final : public SingletonComponent<GuideController> {
public:
    // With a time, the hole closes in from `scale` times the target's size.
    void Guide(Node& target, GuideShapeType shape, float scale = 1, float time = 0);
    // Stays bright as well, but takes no touches.
    void Light(Handle<Node> node) { lit = node; }
    // Added to the hole's half width, half height, or radius.
    void SetHollowExtraParams(float x, float y, float r);
    void SetCanvasGroup(float alpha, bool block);
    void Reset();

protected:
    void OnFrame() override;

private:
    void Cut();
    Polygon OutlineOf(const Node& node) const;

    Handle<HoleMask> mask;
    Handle<Node> target, lit;
    GuideShapeType shape = GuideShapeType::Rect;
    float widths = 0, heights = 0, radius = 0;
    float startScale = 1, closed = 1;  // from the start size to the final one
    Tween closing;
    TEMPLATE_FIELDS(GuideController, SingletonComponent<GuideController>, mask)
};

}  // namespace Game

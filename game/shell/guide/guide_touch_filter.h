#pragma once

#include "engine/scene/graphic.h"
#include "game/common.h"

namespace Game {

// The dark of a guide takes every touch, whatever its hole looks like, but for taps that arrive at the
// target.
class GuideTouchFilter final : public Graphic {
public:
    void LetTap(Node& newTarget);
    void LetNothing();
    bool Meets(Vec2 point) const override;

    // At this place of the screen, as if the guide were not there.
    bool CanTap(const Node& node, Vec2 place) const;
    bool CanSee(const Node& node, Vec2 place) const;

protected:
    void Build(GraphicMeshes&, const Rect&) override {}

private:
    class NoDrag;

    Handle<Node> target;
    Handle<NoDrag> noDrag;
    TEMPLATE_FIELDS(GuideTouchFilter, Graphic)
};

}  // namespace Game

#pragma once

#include "engine/scene/node.h"

namespace Engine {

enum class Axis { X, Y };
inline float& Along(Vec2& v, Axis axis) {
    return axis == Axis::X ? v.x : v.y;
}
inline float Along(const Vec2& v, Axis axis) {
    return axis == Axis::X ? v.x : v.y;
}

// A component that sizes its own node or places the children. All widths are settled before any height, so
// that the height of a text can follow from its width.
class LayoutRule : public Component {
public:
    virtual void FitSelf(Axis) {}        // children come before their parents
    virtual void PlaceChildren(Axis) {}  // parents come before their children

protected:
    void OnActivate() override;
    void OnDeactivate() override;
};

// Something on a node that knows how large it would like to be.
class Measured {
public:
    virtual ~Measured() = default;
    virtual float ContentSize(Axis axis) const = 0;
};

class Layout {
public:
    // Everything that is shown; the scene does it once a frame, after the game's code.
    static void Settle();
    // At once, for a node with all below it, shown or not: when places are asked for right after a change.
    static void Settle(Node& top);

    // What the node's content takes; its own size when nothing there has an opinion.
    static float ContentSize(const Node& node, Axis axis);
};

// A child's say in the groups above it.
class LayoutElement final : public Component {
public:
    bool ignoreLayout = false;                        // keeps its own place, and takes no room
    float preferredWidth = -1, preferredHeight = -1;  // instead of its content's
    TEMPLATE_FIELDS(LayoutElement, Component, ignoreLayout, preferredWidth, preferredHeight)
};

}  // namespace Engine

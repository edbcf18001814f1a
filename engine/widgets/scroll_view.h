#pragma once

#include "engine/basics/event.h"
#include "engine/input/pointer.h"
#include "engine/layout/layout.h"
#include "engine/motion/tween.h"

namespace Engine {

// A window onto a larger content, which is its direct child and is pulled with the finger or the wheel. The
// content's pivot says where it rests while it is smaller than the window.
class ScrollView : public Component, public DragListener, public WheelListener {
public:
    Handle<Node> content;
    bool enabled = true;
    bool horizontal = false, vertical = true;
    bool elastic = true;   // may be pulled beyond its end, and springs back
    bool inertia = true;   // moves on after the finger is gone
    float slowing = 0.1f;  // what is left of its speed after a second

    // How far it is scrolled, from 0 at the left or bottom to 1 at the right or top.
    float Position(Axis axis) const;
    void SetPosition(Axis axis, float value);
    Tween MoveTo(Axis axis, float position, float seconds);
    Tween MoveTo(Vec2 position, float seconds);

    void StopMovement() { velocity = wheelWay = {}; }

    Event<> OnMoved;

    // A derived view may keep a drag from its base, or hand it to another view.
    void OnTouched(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnWheel(const PointerEvent& event, float notches) override;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDeactivate() override;

private:
    bool Scrolls(Axis axis) const { return axis == Axis::X ? horizontal : vertical; }
    Rect ContentRect() const;
    float Overhang(Axis axis) const;
    float GapAtEnd(Axis axis) const;
    void Move(Axis axis, float way);
    void Coast(Axis axis, float seconds);
    void TellIfMoved();

    bool dragging = false;
    Vec2 dragFrom, contentFrom;  // where finger and content were when the drag began
    Vec2 velocity, lastPlace, wheelWay;
    Rect told;
    Tween tween;
    TEMPLATE_FIELDS(ScrollView, Component, content, enabled, horizontal, vertical, elastic, inertia, slowing)
};

}  // namespace Engine

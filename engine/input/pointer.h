#pragma once

#include "engine/scene/node.h"

namespace Engine {

struct PointerEvent {
    Vec2 position;  // on the screen, its middle being the origin
    Vec2 movement;  // since the last event of the drag
    Vec2 pressPosition;
};

// What a component implements to be touched. An event goes to the touched node or its nearest ancestor that
// listens, there to all who do. A press ends with a release at the same node, wherever the finger is then.
// What could have been dragged and was not is clicked, also when something has come to lie on it meanwhile.
class PointerListener {
public:
    virtual ~PointerListener() = default;
    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerClick(const PointerEvent&) {}
};

class DragListener {
public:
    virtual ~DragListener() = default;
    virtual void OnTouched(const PointerEvent&) {}  // a drag may follow
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}
};

class WheelListener {
public:
    virtual ~WheelListener() = default;
    virtual void OnWheel(const PointerEvent& event, float notches) = 0;
};

// The one finger. The window's mouse and the playtest tool both move it.
class Pointer {
public:
    static Pointer& Instance();

    void Press(Vec2 at);
    void Move(Vec2 to);
    void Release(Vec2 at);
    void Lose();  // as when the window loses it: what it held is let go, nothing is clicked
    void Wheel(Vec2 at, float notches);

    bool IsDown() const { return down; }
    bool WentDownThisFrame() const;
    Vec2 Position() const { return event.position; }

    // Who would hear a press there, and what lies on top there.
    static PointerListener* ListenerAt(Vec2 point);
    static Node* TopmostAt(Vec2 point);

private:
    Pointer() = default;
    void LetGo(bool clicks);

    bool down = false, dragging = false;
    unsigned pressedInFrame = 0;
    PointerEvent event;
    Handle<Node> pressed, dragged;
};

}  // namespace Engine

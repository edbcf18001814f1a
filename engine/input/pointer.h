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

// What appears as a whole, like a page.
class Sight {
public:
    virtual ~Sight() = default;
    virtual double AppearedAt() const = 0;  // by the clock's real seconds
};

// The one finger. The window's mouse and the playtest tool both move it. A press that can't be meant for what
// lies there reaches nobody: nobody has seen that yet, or it is the rest of a double tap on what lay there.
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
    // Whether a press there would be taken as meant for what lies there.
    bool CanMean(Vec2 point) const;

private:
    Pointer() = default;
    bool CanMean(Vec2 point, const Sight* sight) const;
    void LetGo(bool clicks);

    bool down = false, dragging = false;
    unsigned pressedInFrame = 0;
    PointerEvent event;
    Handle<Node> pressed, dragged;

    double pressedAt = -1e9, meantAt = -1e9;  // the last press, and the last that was meant
    const Sight* meant = nullptr;             // only to be compared: it may be gone
};

}  // namespace Engine

#include "engine/input/pointer.h"

#include "engine/scene/draw_list.h"
#include "engine/scene/scene.h"

namespace Engine {
namespace {

constexpr float DragThreshold = 16;

// The nearest component from the node upwards that listens in this way.
template <class Listener>
Component* FindListener(Node* node) {
    for (; node; node = node->Parent())
        if (auto* listener = node->Get<Listener>()) return dynamic_cast<Component*>(listener);
    return nullptr;
}

Node* TouchedNode(Vec2 point) {
    const DrawList list(Scene::Current().Root());
    const DrawList::Item* item = list.Touched(point);
    return item && item->interactable ? &item->graphic->GetNode() : nullptr;
}

template <class Listener, class Call>
void Tell(const Handle<Component>& component, Call call) {
    if (!component) return;
    Guard(component->ClassName(), [&] { call(dynamic_cast<Listener&>(*component)); });
}

}  // namespace

Pointer& Pointer::Instance() {
    static Pointer pointer;
    return pointer;
}

Node* Pointer::TopmostAt(Vec2 point) {
    const DrawList list(Scene::Current().Root());
    const DrawList::Item* item = list.Touched(point);
    return item ? &item->graphic->GetNode() : nullptr;
}

PointerListener* Pointer::ListenerAt(Vec2 point) {
    return dynamic_cast<PointerListener*>(FindListener<PointerListener>(TouchedNode(point)));
}

bool Pointer::WentDownThisFrame() const {
    return pressedInFrame == Scene::Current().FrameNumber();
}

void Pointer::Press(Vec2 at) {
    if (down) Release(at);
    down = true;
    dragging = false;
    pressedInFrame = Scene::Current().FrameNumber() + 1;  // input comes before the frame it belongs to
    event = {at, {}, at};
    Node* node = TouchedNode(at);
    pressed = FindListener<PointerListener>(node);
    dragged = FindListener<DragListener>(node);
    Tell<PointerListener>(pressed, [&](auto& listener) { listener.OnPointerDown(event); });
}

void Pointer::Move(Vec2 to) {
    event.movement = to - event.position;
    event.position = to;
    if (!down || !dragged) return;
    if (!dragging) {
        if ((to - event.pressPosition).Length() < DragThreshold) return;
        dragging = true;
        event.movement = to - event.pressPosition;
        Tell<DragListener>(dragged, [&](auto& listener) { listener.OnBeginDrag(event); });
    }
    Tell<DragListener>(dragged, [&](auto& listener) { listener.OnDrag(event); });
}

void Pointer::Release(Vec2 at) {
    if (!down) return;
    Move(at);
    down = false;
    Tell<PointerListener>(pressed, [&](auto& listener) { listener.OnPointerUp(event); });
    if (dragging) {
        dragging = false;
        Tell<DragListener>(dragged, [&](auto& listener) { listener.OnEndDrag(event); });
    } else if (pressed && FindListener<PointerListener>(TouchedNode(at)) == pressed.Get()) {
        Tell<PointerListener>(pressed, [&](auto& listener) { listener.OnPointerClick(event); });
    }
    pressed = dragged = nullptr;
}

void Pointer::Wheel(Vec2 at, float notches) {
    event.position = at;
    Tell<WheelListener>(FindListener<WheelListener>(TouchedNode(at)),
                        [&](auto& listener) { listener.OnWheel(event, notches); });
}

}  // namespace Engine

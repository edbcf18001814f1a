/*
 * Turns presses, moves and releases into calls on the listeners of the touched node or its nearest
 * listening parents. Press looks for click and drag listeners separately and keeps both until
 * LetGo; a press that travels far enough becomes a drag and gives no click. A press that CanMean
 * refuses still counts as down but reaches nobody.
 */
#include "engine/input/pointer.h"

#include "engine/basics/clock.h"
#include "engine/scene/draw_list.h"
#include "engine/scene/scene.h"

namespace Engine {
namespace {

constexpr float DragThreshold = 16;

// The nearest node upwards on which something listens in this way.
template <class Listener>
Node* FindListening(Node* node) {
    while (node && !node->Get<Listener>()) node = node->Parent();
    return node;
}

Node* TouchedNode(Vec2 point) {
    const DrawList list(Scene::Current().Root());
    const DrawList::Item* item = list.Touched(point);
    // What cannot be interacted with still covers what lies beneath it: then nothing is touched.
    return item && item->interactable ? &item->graphic->GetNode() : nullptr;
}

const Sight* SightOf(const Node* node) {
    return node ? node->GetInParents<Sight>() : nullptr;
}

template <class Listener, class Call>
void Tell(const Handle<Node>& node, Call call) {
    if (!node) return;
    // A listener may destroy the node, so the handle is tested again before each call.
    for (Listener* listener : node->GetAll<Listener>())
        if (node) Guard(node->name, [&] { call(*listener); });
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
    const Node* node = FindListening<PointerListener>(TouchedNode(point));
    return node ? node->Get<PointerListener>() : nullptr;
}

bool Pointer::WentDownThisFrame() const {
    return pressedInFrame == Scene::Current().FrameNumber();
}

bool Pointer::CanMean(Vec2 point) const {
    return CanMean(point, SightOf(TouchedNode(point)));
}

// Refuses a press on what has only just appeared, and a quick second one nearby that would hit
// another sight than the first. Say a tap on A at 10.0 opens B at 10.05. A tap there at 10.4 is
// refused, although B is old enough. One at 11.05 still repeats the refused tap, but A was meant
// more than a second ago, so it counts.
bool Pointer::CanMean(Vec2 point, const Sight* sight) const {
    constexpr double reaction = 0.3, doubleTap = 0.7, impatience = 1;
    constexpr float samePlace = 100;
    const double now = Clock::Current().RealSeconds();
    if (sight && now - sight->AppearedAt() < reaction) return false;
    const bool repeats = now - pressedAt < doubleTap && (point - event.pressPosition).Length() < samePlace;
    return !repeats || sight == meant || now - meantAt > impatience;
}

void Pointer::Press(Vec2 at) {
    if (down) Release(at);
    down = true;
    dragging = false;
    pressedInFrame = Scene::Current().FrameNumber() + 1;  // input comes before the frame it belongs to
    Node* node = TouchedNode(at);
    const Sight* sight = SightOf(node);
    // Must be asked before `event` and `pressedAt` are overwritten, as it compares with the press
    // before.
    const bool isMeant = CanMean(at, sight);
    event = {at, {}, at};
    pressedAt = Clock::Current().RealSeconds();
    if (!isMeant) {
        node = nullptr;
    } else if (node) {
        meant = sight;
        meantAt = pressedAt;
    }
    pressed = FindListening<PointerListener>(node);
    dragged = FindListening<DragListener>(node);
    Tell<DragListener>(dragged, [&](auto& listener) { listener.OnTouched(event); });
    Tell<PointerListener>(pressed, [&](auto& listener) { listener.OnPointerDown(event); });
}

void Pointer::Move(Vec2 to) {
    event.movement = to - event.position;
    event.position = to;
    if (!down || !dragged) return;
    if (!dragging) {
        if ((to - event.pressPosition).Length() < DragThreshold) return;
        dragging = true;
        // The first step covers the whole way from the press, so the threshold is not lost:
        // pressed at x 100, moved to 110 and then to 120, it is 20, not 10.
        event.movement = to - event.pressPosition;
        Tell<DragListener>(dragged, [&](auto& listener) { listener.OnBeginDrag(event); });
    }
    Tell<DragListener>(dragged, [&](auto& listener) { listener.OnDrag(event); });
}

void Pointer::Release(Vec2 at) {
    if (!down) return;
    // Brings the last stretch to the drag listeners first; it may even begin the drag, and then
    // there is no click.
    Move(at);
    LetGo(true);
}

void Pointer::Lose() {
    if (down) LetGo(false);
}

void Pointer::LetGo(bool clicks) {
    down = false;
    Tell<PointerListener>(pressed, [&](auto& listener) { listener.OnPointerUp(event); });
    if (dragging) {
        dragging = false;
        // A click needs the release to find the same listening node as the press. `pressed` is
        // tested again because OnPointerUp may have destroyed it.
        Tell<DragListener>(dragged, [&](auto& listener) { listener.OnEndDrag(event); });
    } else if (clicks && pressed &&
               FindListening<PointerListener>(TouchedNode(event.position)) == pressed.Get()) {
        Tell<PointerListener>(pressed, [&](auto& listener) { listener.OnPointerClick(event); });
    }
    pressed = dragged = nullptr;
}

void Pointer::Wheel(Vec2 at, float notches) {
    event.position = at;
    Tell<WheelListener>(FindListening<WheelListener>(TouchedNode(at)),
                        [&](auto& listener) { listener.OnWheel(event, notches); });
}

}  // namespace Engine

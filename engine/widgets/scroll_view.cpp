/*
 * Moves the content by changing its anchored position, driven by a drag, the wheel, a tween or its
 * own speed. While a drag lasts, OnFrame only measures the speed; afterwards Coast uses up the
 * wheel's way, springs back from a gap or lets the content glide, unless a tween is running. All
 * of these measure against ContentRect, and TellIfMoved raises OnMoved once that rectangle differs
 * from the one last told.
 */
#include "engine/widgets/scroll_view.h"

#include "engine/scene/canvas_group.h"
#include "engine/scene/game_time.h"
#include "engine/widgets/touch_area.h"

namespace Engine {

COMPONENT(ScrollView)

namespace {

constexpr Axis bothAxes[] = {Axis::X, Axis::Y};
constexpr float wheelStep = 150;

}  // namespace

// The gaps between rows can be touched, too.
void ScrollView::OnCreate() {
    GetNode().GetOrAdd<ClipArea>();
    // Added only if the node has no graphic yet.
    if (!GetNode().Get<Graphic>()) GetNode().Add<TouchArea>();
}

void ScrollView::OnDeactivate() {
    dragging = false;
    StopMovement();
}

// ---- where the content is

// In own coordinates; at least as large as the window.
Rect ScrollView::ContentRect() const {
    const Affine place = content->ToParent();
    const Rect rect = content->LocalRect(), view = GetNode().LocalRect();
    const Vec2 min = place.Project(rect.Min()), size = place.Project(rect.Max()) - min;
    const Vec2 missing{std::max(0.f, view.width - size.x), std::max(0.f, view.height - size.y)};
    // What is missing is shared out by the pivot. A content 300 high in a window of 400 lacks 100;
    // with a pivot of 1 all of it is added below, so the content rests at the top.
    const Vec2 corner = min - missing * content->Pivot();
    return {corner.x, corner.y, size.x + missing.x, size.y + missing.y};
}

float ScrollView::Overhang(Axis axis) const {
    return Along(ContentRect().Size(), axis) - Along(GetNode().Size(), axis);
}

// The way back to where no gap shows at either end.
float ScrollView::GapAtEnd(Axis axis) const {
    const Rect view = GetNode().LocalRect(), inside = ContentRect();
    const float before = Along(view.Min(), axis) - Along(inside.Min(), axis);
    const float after = Along(view.Max(), axis) - Along(inside.Max(), axis);
    // For a window from 0 to 100, a content from 10 to 210 gives -10 and one from -120 to 80 gives
    // 20. ContentRect is never smaller than the window, so there cannot be a gap at both ends.
    const float gap = before < 0 ? before : std::max(after, 0.f);
    return std::abs(gap) < 0.01f ? 0 : gap;
}

float ScrollView::Position(Axis axis) const {
    const float overhang = Overhang(axis);
    // With nothing to scroll, it stands at the left and at the top.
    if (overhang < 0.01f) return axis == Axis::X ? 0 : 1;
    return (Along(GetNode().LocalRect().Min(), axis) - Along(ContentRect().Min(), axis)) / overhang;
}

void ScrollView::SetPosition(Axis axis, float value) {
    Layout::Settle(*content);
    // The content moves against the position: from 0.25 to 0.75 with an overhang of 200 it goes by
    // -100. The layout is settled first because the overhang depends on the content's size.
    Move(axis, (Position(axis) - value) * Overhang(axis));
    TellIfMoved();
}

Tween ScrollView::MoveTo(Axis axis, float position, float seconds) {
    StopMovement();
    tween = Tweens::Float(
        GetNode(), [this, axis] { return Position(axis); },
        [this, axis](float value) { SetPosition(axis, value); }, position, seconds);
    return tween;
}

Tween ScrollView::MoveTo(Vec2 position, float seconds) {
    StopMovement();
    const Vec2 from{Position(Axis::X), Position(Axis::Y)};
    // One tween from 0 to 1 drives both axes, so they arrive together and a single handle controls
    // them.
    tween = Tweens::Float(
        GetNode(), [] { return 0.f; },
        [this, from, position](float way) {
            const Vec2 now = Lerp(from, position, way);
            for (const Axis axis : bothAxes) SetPosition(axis, Along(now, axis));
        },
        1, seconds);
    return tween;
}

void ScrollView::Move(Axis axis, float way) {
    Vec2 at = content->AnchoredPosition();
    Along(at, axis) += way;
    content->SetAnchoredPosition(at);
}

void ScrollView::TellIfMoved() {
    const Rect now = ContentRect();
    // The new rectangle is stored before the event is raised, so a listener that scrolls again is
    // compared with the present state.
    if (std::exchange(told, now) != now) OnMoved();
}

// ---- finger and wheel

void ScrollView::OnTouched(const PointerEvent&) {
    // A touch stops the gliding and the wheel's way; a running tween ends only when a drag begins
    // or the wheel turns.
    StopMovement();
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (!enabled) return;
    tween.Kill();
    dragging = true;
    dragFrom = GetNode().WorldToLocal(event.position);
    contentFrom = content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!dragging) return;
    const Vec2 way = GetNode().WorldToLocal(event.position) - dragFrom;
    for (const Axis axis : bothAxes) {
        if (!Scrolls(axis)) continue;
        // Reckoned from the start of the drag, not from the last event, so that the reduced pull
        // beyond the end does not add up.
        Move(axis, Along(contentFrom, axis) + Along(way, axis) - Along(content->AnchoredPosition(), axis));
        const float back = GapAtEnd(axis);
        Move(axis, back);
        // The further it is pulled beyond its end, the less it follows.
        const float view = Along(GetNode().Size(), axis);
        // The content is at its end now and goes out again by a part of the pull: 100 too far in a
        // window of 400 shows as about 67. However far the finger goes, it stays below half the
        // window.
        if (elastic && back != 0) Move(axis, -back * view / (2 * std::abs(back) + view));
    }
    TellIfMoved();
}

void ScrollView::OnEndDrag(const PointerEvent&) {
    dragging = false;
}

void ScrollView::OnWheel(const PointerEvent&, float notches) {
    if (!enabled || dragging) return;
    tween.Kill();
    velocity = {};
    // Only collects the way, which Coast then covers over several frames. When both axes scroll,
    // the wheel moves the vertical one.
    if (vertical)
        wheelWay.y -= notches * wheelStep;
    else
        wheelWay.x += notches * wheelStep;
}

// ---- moving by itself

void ScrollView::OnFrame() {
    const float seconds = GameTime::RealFrame();
    if (!content || seconds <= 0) return;
    if (dragging) {
        const Vec2 now = (content->AnchoredPosition() - lastPlace) * (1 / seconds);
        // Blended over a few frames, a quarter at 60 frames a second, so one uneven frame does not
        // set the speed and a finger that rests before letting go throws nothing.
        velocity = Lerp(velocity, now, std::min(1.f, seconds * 15));
    } else if (enabled && !tween.Running()) {
        for (const Axis axis : bothAxes)
            if (Scrolls(axis)) Coast(axis, seconds);
    }
    lastPlace = content->AnchoredPosition();
    TellIfMoved();
}

void ScrollView::Coast(Axis axis, float seconds) {
    float& speed = Along(velocity, axis);
    float& wheel = Along(wheelWay, axis);
    if (wheel != 0) {
        // Each frame takes a share of what is left, at 60 frames a second about 42 of 150. A rest
        // below 1 is taken whole, so that the way really reaches 0.
        const float way = std::abs(wheel) < 1 ? wheel : wheel * (1 - std::exp(-20 * seconds));
        Move(axis, way);
        Move(axis, GapAtEnd(axis));
        wheel -= way;
        return;
    }
    const float gap = GapAtEnd(axis);
    if (gap != 0) {
        // A spring that comes to rest without swinging.
        constexpr float stiffness = 16;
        const float pull = speed - stiffness * gap;
        const float fading = std::exp(-stiffness * seconds);
        // The exact solution for a critically damped spring, which stays stable in long frames.
        // `left` is the distance from rest after this frame, so the content moves by the whole gap
        // and then back out by `left`.
        const float left = (-gap + pull * seconds) * fading;
        speed = (speed - stiffness * pull * seconds) * fading;
        const bool rests = !elastic || (std::abs(left) < 0.5f && std::abs(speed) < 10);
        Move(axis, rests ? gap : gap + left);
        if (rests) speed = 0;
        return;
    }
    // With `slowing` at 0.1, about 32% of the speed is left after half a second, whatever the
    // frame rate. Speeds of 5 or less end at once, or the glide would never stop.
    speed = inertia && std::abs(speed) > 5 ? speed * std::pow(slowing, seconds) : 0;
    Move(axis, speed * seconds);
    if (!elastic) Move(axis, GapAtEnd(axis));
}

}  // namespace Engine

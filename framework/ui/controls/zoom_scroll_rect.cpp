/*
 * Scales the content about a screen point and holds back dragging while several fingers are down.
 */
#include "framework/ui/controls/zoom_scroll_rect.h"

#include "engine/input/touches.h"

namespace Pellam {

COMPONENT(ZoomScrollRect)

void ZoomScrollRect::SetScale(Vec2 place, float scale) {
    const Vec2 point = content->WorldToLocal(place);
    content->SetLocalScale(scale);
    // Scaling shifts the content point that lay under `place`; this measures the shift in the
    // node's own space, where it is then taken back.
    const Vec2 gone = GetNode().WorldToLocal(content->LocalToWorld(point)) - GetNode().WorldToLocal(place);
    content->SetAnchoredPosition(content->AnchoredPosition() - gone);
    for (const Axis axis : {Axis::X, Axis::Y}) SetPosition(axis, std::clamp(Position(axis), 0.f, 1.f));
}

void ZoomScrollRect::OnDrag(const PointerEvent& event) {
    if (Engine::Touches::Count() > 1) {
        held = true;
        return;
    }
    if (std::exchange(held, false)) OnBeginDrag(event);  // goes on from where the other finger left the map
    ScrollView::OnDrag(event);
}

}  // namespace Pellam

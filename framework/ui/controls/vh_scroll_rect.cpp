/*
 * Sends each whole drag to one view: OnBeginDrag compares the directions, and isSelf keeps the
 * choice until OnEndDrag has passed the event on.
 */
#include "framework/ui/controls/vh_scroll_rect.h"

namespace Pellam {

COMPONENT(VHScrollRect)

void VHScrollRect::OnCreate() {
    ScrollView::OnCreate();
    parentScroll = GetNode().Parent()->GetInParents<ScrollView>();
}

void VHScrollRect::OnBeginDrag(const PointerEvent& event) {
    const Vec2 way = event.position - event.pressPosition;
    // A drag by (3, 10) stays in a vertical view; equal parts go to the parent.
    isSelf = vertical ? std::abs(way.x) < std::abs(way.y) : std::abs(way.x) > std::abs(way.y);
    isSelf ? ScrollView::OnBeginDrag(event) : parentScroll->OnBeginDrag(event);
}

void VHScrollRect::OnDrag(const PointerEvent& event) {
    isSelf ? ScrollView::OnDrag(event) : parentScroll->OnDrag(event);
}

void VHScrollRect::OnEndDrag(const PointerEvent& event) {
    isSelf ? ScrollView::OnEndDrag(event) : parentScroll->OnEndDrag(event);
    isSelf = true;
}

}  // namespace Pellam

#pragma once

#include "engine/widgets/scroll_view.h"
#include "framework/core/common.h"

namespace Pellam {

// Inside another scroll view, the nearest around it: takes the drags along its own direction and hands on the others.
class VHScrollRect final : public ScrollView {
public:
    void OnBeginDrag(const PointerEvent& event) override {
        const Vec2 way = event.position - event.pressPosition;
        isSelf = vertical ? std::abs(way.x) < std::abs(way.y) : std::abs(way.x) > std::abs(way.y);
        isSelf ? ScrollView::OnBeginDrag(event) : parentScroll->OnBeginDrag(event);
    }
    void OnDrag(const PointerEvent& event) override {
        isSelf ? ScrollView::OnDrag(event) : parentScroll->OnDrag(event);
    }
    void OnEndDrag(const PointerEvent& event) override {
        isSelf ? ScrollView::OnEndDrag(event) : parentScroll->OnEndDrag(event);
        isSelf = true;
    }

protected:
    void OnCreate() override {
        ScrollView::OnCreate();
        parentScroll = GetNode().Parent()->GetInParents<ScrollView>();
    }

private:
    Handle<ScrollView> parentScroll;
    bool isSelf = true;
    TEMPLATE_FIELDS(VHScrollRect, ScrollView)
};

}  // namespace Pellam

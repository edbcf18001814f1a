#pragma once

#include "engine/widgets/scroll_view.h"
#include "framework/core/common.h"

namespace Pellam {

// Moves its content with one finger; the wheel is its owner's, to zoom with, and so are two fingers.
class ZoomScrollRect final : public ScrollView {
public:
    Event<const PointerEvent&, float> OnZoom;  // notches of the wheel, up being positive

    // Scales the content about a point of the screen, which stays where it is unless a gap would show.
    void SetScale(Vec2 place, float scale);

    void OnDrag(const PointerEvent& event) override;
    void OnWheel(const PointerEvent& event, float notches) override { OnZoom(event, notches); }

private:
    bool held = false;  // by more than one finger
    TEMPLATE_FIELDS(ZoomScrollRect, ScrollView)
};

}  // namespace Pellam

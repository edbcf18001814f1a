#pragma once

#include "engine/widgets/scroll_view.h"
#include "framework/core/common.h"

namespace Pellam {

// Moves its content with the finger; the wheel is its owner's, to zoom with.
class ZoomScrollRect final : public ScrollView {
public:
    Event<const PointerEvent&, float> OnZoom;  // notches of the wheel, up being positive

    void OnWheel(const PointerEvent& event, float notches) override { OnZoom(event, notches); }

private:
    TEMPLATE_FIELDS(ZoomScrollRect, ScrollView)
};

}  // namespace Pellam

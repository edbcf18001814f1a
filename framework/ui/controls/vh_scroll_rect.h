#pragma once

#include "engine/widgets/scroll_view.h"
#include "framework/core/common.h"

namespace Pellam {

// Inside another scroll view, the nearest around it: takes the drags along its own direction and hands on the
// others.
class VHScrollRect final : public ScrollView {
public:
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

protected:
    void OnCreate() override;

private:
    Handle<ScrollView> parentScroll;
    bool isSelf = true;
    TEMPLATE_FIELDS(VHScrollRect, ScrollView)
};

}  // namespace Pellam

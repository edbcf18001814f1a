#pragma once

#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"

namespace Game {

// The way to the hunt for clovers while it lasts, with the time left.
class ActivityButton final : public YQButton {
public:
    using YQButton::SetActive;
    void SetActive(bool isActive);

private:
    Handle<CountDownControl> countDownControl;
    TEMPLATE_FIELDS(ActivityButton, YQButton, countDownControl)
};

}  // namespace Game

#pragma once

#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"

namespace Game {

// The way from the home screen to free coins. It counts a break from ads down, and isn't there without ads.
class WatchAdButton final : public YQButton {
protected:
    void OnStart() override;

private:
    void AddTimer();

    Handle<CountDownControl> countDown;
    TEMPLATE_FIELDS(WatchAdButton, YQButton, countDown)
};

}  // namespace Game

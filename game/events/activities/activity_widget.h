#pragma once

#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"
#include "game/data/services/activities.h"

namespace Game {

// Beside the button that starts a level: an ad that makes it cheaper, and the run of wins while it lasts.
class ActivityWidget final : public UIBaseBehaviour {
public:
    // KeepWinActivity shows its time and its way; None stands for the ad.
    void Show(GameActivityCategory category, bool show);
    void Hide();

protected:
    void Init() override;

private:
    Handle<Node> watchAdContainer, keepWinContainer;
    Handle<YQButton> watchAdButton, keepWinButton;
    Handle<YQText> watchAdDiscount;
    Handle<CountDownControl> countdown;
    TEMPLATE_FIELDS(ActivityWidget, UIBaseBehaviour, watchAdContainer, keepWinContainer, watchAdButton,
                    keepWinButton, watchAdDiscount, countdown)
};

}  // namespace Game

#pragma once

#include "engine/widgets/effects.h"
#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"
#include "game/data/services/activities.h"

namespace Game {

// Beside a page's main button: an ad that makes the next level cheaper, and the row of wins while it lasts.
class ActivityWidget final : public UIBaseBehaviour {
public:
    // KeepWinActivity shows its time and its way; None stands for the ad.
    void Show(GameActivityCategory category, bool show);
    void Hide();

protected:
    void Init() override;

private:
    void ShowWins(int progress);
    void AnimWinIcon(int current, int pre);

    Handle<Node> watchAdContainer, keepWinContainer;
    Handle<YQButton> watchAdButton, keepWinButton;
    Handle<YQText> watchAdDiscount;
    Handle<CountDownControl> countdown;
    Handle<Image> winIcon, winIconPre;
    Handle<Shine> shiny;
    int _LasStage = -1;  // that the icon has shown
    TEMPLATE_FIELDS(ActivityWidget, UIBaseBehaviour, watchAdContainer, keepWinContainer, watchAdButton,
                    keepWinButton, watchAdDiscount, countdown, winIcon, winIconPre, shiny)
};

}  // namespace Game

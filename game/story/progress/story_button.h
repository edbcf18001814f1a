#pragma once

#include "engine/widgets/figure.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"

namespace Game {

// Leads from the home screen to the story. Its gift box waves when stars are left to spend.
class StoryButton final : public YQButton {
public:
    // Also renews what it shows.
    void SetActive(bool show, bool playAnim) override;
    void UpdateText();

protected:
    void Init() override;

private:
    Handle<Node> normalContainer, completedContainer;
    Handle<ProgressBar> progressbar;
    Handle<Figure> giftBoxSklGraphy;
    TEMPLATE_FIELDS(StoryButton, YQButton, normalContainer, completedContainer, progressbar, giftBoxSklGraphy)
};

}  // namespace Game

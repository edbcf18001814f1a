#pragma once

#include "engine/widgets/figure.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/widgets/count_badge.h"
#include "framework/ui/yq_button.h"
#include "game/modes/home_feature.h"

namespace Game {

// Leads from the home screen to the story. Its gift box waves when there are stars enough to go on, and a
// badge says for how many pieces.
class StoryButton final : public YQButton, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::Story; }
    void Renew() override { SetActive(true, false); }
    bool Offer() override;
    // Also renews what it shows.
    void SetActive(bool show, bool playAnim) override;

protected:
    void Init() override;

private:
    void PrepareTasks();
    void UpdateText();

    Handle<Node> normalContainer, completedContainer;
    Handle<ProgressBar> progressbar;
    Handle<Figure> giftBoxSklGraphy;
    Handle<CountBadge> affordable;
    TEMPLATE_FIELDS(StoryButton, YQButton, normalContainer, completedContainer, progressbar, giftBoxSklGraphy,
                    affordable)
};

}  // namespace Game

#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/controls/progress_bar.h"
#include "game/common.h"

namespace Game {

// Shows how far long combos have brought the level's three stars.
class StarProgressWidget final : public UIBaseBehaviour {
public:
    void Begin(int deskCards);
    void SetProgress(int progress);
    // Lights the stars that the bar has reached and greys the others, from the level's first move to its end.
    Routine GameOverAnim();
    const std::array<int, 3>& Steps() const { return _Steps; }

private:
    void AnimStar(Image& star);
    void GreyStar(Image& star);

    Handle<ProgressBar> progressBar;
    std::vector<Handle<Image>> stars;
    std::array<int, 3> _Steps{};
    int progress = 0;
    TEMPLATE_FIELDS(StarProgressWidget, UIBaseBehaviour, progressBar, stars)
};

}  // namespace Game

#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/controls/progress_bar.h"
#include "game/common.h"

namespace Game {

// Shows how far long combos have brought the level's three stars. Their stands turn golden on the way; they
// themselves are lit when the level is won.
class StarProgressWidget final : public UIBaseBehaviour {
public:
    void Begin(int deskCards);
    void SetProgress(int progress);
    // Lights the stars that the bar has reached, also while it is still filling.
    Routine GameOverAnim();
    const std::array<int, 3>& Steps() const { return _Steps; }

private:
    void ShowReached(int count);
    void AnimStand(Image& stand);
    void AnimStar(Image& star);

    Handle<ProgressBar> progressBar;
    std::vector<Handle<Image>> stars, stands;
    std::array<int, 3> _Steps{};
    int progress = 0, reached = 0;
    TEMPLATE_FIELDS(StarProgressWidget, UIBaseBehaviour, progressBar, stars, stands)
};

}  // namespace Game

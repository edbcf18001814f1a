#pragma once

#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/yq_button.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

// How experienced the player is in building. Every level brings a reward; a tap shows the next one.
class LevelProgressWidget final : public YQButton {
public:
    void SetLvlPrefix(const std::string& prefix) { _LevelPrefix = prefix; }
    void Renew();

    // The experience is the player's at once, and so are the rewards, should the game end before they show.
    void AddExp(int exp);
    // Fills the bar up to what was added, and ends when all rewards have been collected.
    Routine ShowGain();

protected:
    void Init() override;

private:
    struct Gained {
        int Level;
        CollectReward Reward;
    };

    void Show(int level, int exp);

    Handle<ProgressBar> progressBar;
    Handle<YQText> levelText;
    std::string _LevelPrefix;
    std::vector<Gained> gained;  // yet to be shown
    TEMPLATE_FIELDS(LevelProgressWidget, YQButton, progressBar, levelText)
};

}  // namespace Game

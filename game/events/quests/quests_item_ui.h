#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/events/quests/quest_entity.h"

namespace Game {

// A quest: what it asks for, how far it is, what it pays and how long it lasts.
class QuestsItemUI final : public UIBaseBehaviour {
public:
    Quest Data;

    // None, or one that is over: an empty place, which says why.
    void Initial(const Quest& quest, bool ranOut, std::function<void(const Quest&)> onCollect);
    void UpdateUI();

private:
    void SetEmpty();
    void ShowReward();
    void ShowProgress();
    void ShowCollectButton(bool show);
    void TurnIntoButton();

    Handle<Node> emptyContainer, contentContainer, done, timeUp;
    Handle<Image> headerImage, rewardImg;
    Handle<YQText> doneText, titleText, describeText, rewardText;
    Handle<ProgressBar> progressBar;
    Handle<YQButton> collectButton;
    Handle<CountDownControl> countDownControl;
    TEMPLATE_FIELDS(QuestsItemUI, UIBaseBehaviour, emptyContainer, contentContainer, done, timeUp, doneText,
                    headerImage, rewardImg, titleText, describeText, rewardText, progressBar, collectButton,
                    countDownControl)
};

}  // namespace Game

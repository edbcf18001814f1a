#pragma once

#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/pages/popup.h"
#include "game/events/quests/quest_entity.h"
#include "game/modes/home_feature.h"

namespace Game {

// Stars fill a bar; a full one is a turn of the lucky wheel. Only shown to players who have this quest.
class CollectStarQuestButton final : public YQButton, public HomeFeature {
public:
    void Renew() override { SetActive(true, false); }
    void SetActive(bool show, bool playAnim) override;
    void AddStar(int num, bool anim);

protected:
    void Init() override;

private:
    void Click();
    void SetCollectStatus();
    Routine TextAnim(int from, int to, int total);

    Handle<Node> normalContainer, completedContainer, treasureBox;
    Handle<ProgressBar> progressBar;
    TEMPLATE_FIELDS(CollectStarQuestButton, YQButton, normalContainer, completedContainer, treasureBox,
                    progressBar)
};

// Says how many stars are missing, and leads to the next level.
class CollectStarInstructionPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    Handle<YQText> remark;
    Handle<YQButton> okButton;
    TEMPLATE_FIELDS(CollectStarInstructionPopup, Popup, remark, okButton)
};

}  // namespace Game

#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_inputs.h"

namespace Game {

// A stop on the path.
class KeepWinItem final : public UIBaseBehaviour {
public:
    void SetReward(const Sprite* picture) { rewardImage->SetSprite(picture); }
    void SetActive(bool isLock, bool isSelected);
    void SetLock(bool isLock, float animTime = 0);
    void SetRewardFade(bool show, float animTime);
    void FillBridge(float to, float animTime);

private:
    Handle<Node> lockContainer, doneMark;
    Handle<Image> bkg, rewardImage;
    OptionalHandle<Image> bridge;  // to the next stop
    TEMPLATE_FIELDS(KeepWinItem, UIBaseBehaviour, lockContainer, doneMark, bkg, rewardImage, bridge)
};

// A path that is walked with every level won in a row. Whoever is about to give up a level sees what that
// costs, and closes it as cancelled if he does.
class KeepWinPopup final : public PopupWith<std::optional<KeepWinQuestion>> {
public:
    std::string Id() const override;
    void LoadData() override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<KeepWinQuestion>& question) override;
    // Who doesn't answer the question plays on.
    void CloseButtonClick() override { Close(!questionContainer->ActiveSelf()); }

private:
    int Progress() const;
    void LayOut(int stage);
    Routine NormalShow(int progress);
    Routine Jump(int from, int to);
    Routine GiveUp();

    std::vector<Handle<KeepWinItem>> items;
    Handle<Node> flower, normalContainer, questionContainer;
    Handle<YQButton> giveUpButton, continueButton;
    int _LasStage = -1;  // where the flower stands
    TEMPLATE_FIELDS(KeepWinPopup, Popup, items, flower, normalContainer, questionContainer, giveUpButton,
                    continueButton)
};

}  // namespace Game

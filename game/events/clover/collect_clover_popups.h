#pragma once

#include "engine/widgets/image.h"
#include "engine/widgets/scroll_view.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/pages/popup.h"
#include "framework/ui/widgets/count_down_control.h"
#include "game/common.h"
#include "game/events/activities/activity_show_reward_widget.h"
#include "game/events/clover/clover.h"
#include "game/rewards/reward_item_ui.h"

namespace Game {

// The stage that somebody is at, and what waits at its end.
class CollectCloverActivityWidget final : public UIBaseBehaviour {
public:
    void UpdateUI();
    // Pays, and shows stage after stage what the clovers bring.
    Routine Add(int clovers, ActivityShowRewardWidget& prize);
    // Those that were paid but not yet shown fly to the player.
    void CollectUnseen();
    // Several rewards come in a box.
    static void Show(const Rewards& rewards, Image& icon, YQText& number);

private:
    Routine Begin(int stage);
    Routine FillBar(Clover::Place from, int to);
    void AnimAddNumTxt(bool show, int clovers = 0);

    Handle<ProgressBar> progressBar;
    Handle<Image> rewardIcon;
    Handle<YQText> rewardNum, addCloverNum;
    std::vector<CollectReward> _Unseen;
    TEMPLATE_FIELDS(CollectCloverActivityWidget, UIBaseBehaviour, progressBar, rewardIcon, rewardNum,
                    addCloverNum)
};

// Either clover page: that every stage is complete.
struct CloversComplete {};

// Says what the hunt for clovers is about; once all are found, that it is over.
class CollectCloverPopup final : public PopupWith<std::optional<CloversComplete>> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<CloversComplete>& complete) override;
    void BeforeClose() override { cloverWidget->CollectUnseen(); }
    // Somebody has found more, and watches.
    void Add(int clovers) { StartCoroutine(cloverWidget->Add(clovers, *prize)); }

private:
    Handle<CollectCloverActivityWidget> cloverWidget;
    Handle<ActivityShowRewardWidget> prize;
    Handle<YQText> descriptionTxt;
    Handle<YQButton> goButton;
    Handle<CountDownControl> countDownTimer;
    Handle<Node> grandPrizeContainer;
    TEMPLATE_FIELDS(CollectCloverPopup, Popup, cloverWidget, descriptionTxt, goButton, countDownTimer,
                    grandPrizeContainer, prize)
};

// A stage in the list.
class CollectCloverRewardItem final : public UIBaseBehaviour {
public:
    void Initial(int stage, std::function<void(CollectCloverRewardItem&)> click);
    void UpdateUI(int currentStage);
    int Stage() const { return stage; }

private:
    Handle<Image> circle;
    Handle<YQText> stageNum, rewardNum;
    Handle<Node> stripe, lockIcon, collectedIcon, currentStageLight;
    Handle<YQButton> rewardIcon;
    int stage = 0;
    TEMPLATE_FIELDS(CollectCloverRewardItem, UIBaseBehaviour, circle, stageNum, rewardNum, stripe, lockIcon,
                    collectedIcon, currentStageLight, rewardIcon)
};

// All stages with their rewards. Told that they are complete, it ends the hunt.
class CollectCloverRewardDetailPopup final : public PopupWith<std::optional<CloversComplete>> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<CloversComplete>& complete) override;

private:
    void LocateCurrentStage(int currentStage);
    void ShowContents(CollectCloverRewardItem& item);
    void OpenHelp();

    Handle<CollectCloverActivityWidget> cloverWidget;
    Handle<ScrollView> scrollRect;
    Handle<YQButton> helpButton, goButton;
    Handle<CountDownControl> countDownTimer;
    Prefab rewardItemPrefab;
    Handle<RewardItemUI> rewardInstructionContainer;
    std::vector<Handle<CollectCloverRewardItem>> _RewardItems;
    bool _FirstOpen = true, _CompleteAllStage = false;
    TEMPLATE_FIELDS(CollectCloverRewardDetailPopup, Popup, cloverWidget, scrollRect, helpButton, goButton,
                    countDownTimer, rewardItemPrefab, rewardInstructionContainer)
};

}  // namespace Game

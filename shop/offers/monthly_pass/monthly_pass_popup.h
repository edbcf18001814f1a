/*
 * Holds the page that presents the pass: a scrolling track with a gold and a free row, a separate
 * final reward, the progress of the current stage and the way to the purchase. The open and close
 * hooks drive it, and the slower work sits in coroutines started from BeforeOpen. The items are
 * kept from one opening to the next and refreshed each time.
 */
#pragma once

#include "engine/widgets/effects.h"
#include "engine/widgets/scroll_view.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/pages/popup.h"
#include "framework/ui/widgets/count_down_control.h"
#include "game/rewards/reward_item_ui.h"
#include "shop/offers/monthly_pass/monthly_pass_item.h"

namespace Game {

// The two tracks of the month, side by side from stage to stage.
class MonthlyPassPopup final : public Popup {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;
    void BeforeClose() override;

private:
    void GoTo(const char* popupId);
    Routine Display();
    Routine MakeItems();
    void UpdateItems();
    void SetPurchaseBtnStatus();
    void SetStageProgress();
    void LocateCurrentStage();
    Routine ShowUnlockAnim();
    // Serves the track items and the final one alike; show false puts the bubble away.
    void Click(MonthlyPassItem& item, bool show);

    Handle<ScrollView> scrollRect;
    Handle<Node> scrollContentRect, indicateIcon;
    Prefab rewardItemPrefab;
    Handle<MonthlyPassFinalGoldItem> finalGoldReward;
    Handle<ProgressBar> progressBar;
    Handle<YQText> progressStageTxt, goldPassLockDesc, goldPassUnlockDesc;
    Handle<Image> progressStageIcon;
    std::vector<const Sprite*> stageIconList;  // completed, in progress
    Handle<CountDownControl> countDownTimer;
    Handle<YQButton> helpButton, purchaseButton, maskBtn;
    Handle<Node> goldPassUnlockIcon, rewardInstructionContainer;
    Handle<Shine> goldPassShiny;
    Handle<RewardItemUI> rewardInstruction;

    // Empty until Display first runs, which is how it knows that the items have to be made. Index
    // 0 is the first stage; the final reward is not among them.
    std::vector<MonthlyPassItem*> _GoldItems, _FreeItems;  // by stage
    // Lets the track glide to the current stage once; after that LocateCurrentStage jumps there.
    bool _FirstOpen = true;
    bool _ShowUnlockAnim = false;  // the gold pass has just been bought
    TEMPLATE_FIELDS(MonthlyPassPopup, Popup, scrollRect, scrollContentRect, indicateIcon, rewardItemPrefab,
                    finalGoldReward, progressBar, progressStageTxt, goldPassLockDesc, goldPassUnlockDesc,
                    progressStageIcon, stageIconList, countDownTimer, helpButton, purchaseButton, maskBtn,
                    goldPassUnlockIcon, rewardInstructionContainer, goldPassShiny, rewardInstruction)
};

}  // namespace Game

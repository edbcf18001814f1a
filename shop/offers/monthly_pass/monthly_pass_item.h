#pragma once

#include "framework/ui/yq_button.h"
#include "shop/offers/monthly_pass/monthly_pass_manager.h"

namespace Game {

// What one stage brings on one of the tracks.
class MonthlyPassItem : public UIBaseBehaviour {
public:
    // `show`: there is more in it than its picture says.
    using Clicked = std::function<void(MonthlyPassItem&, bool show)>;

    void Initial(const Rewards& rewardDic, MonthlyPassCategory category, int stageIdx, Clicked click);
    virtual void UpdateUI();
    // The lock springs open, and shows what waited behind it.
    void UnlockAnim();

    MonthlyPassCategory Category() const { return category; }
    const Rewards& RewardDic() const { return _RewardDic; }

protected:
    virtual void SetRewardItemUI();

    bool IsFinalGoldReward() const { return _StageIdx == MonthlyPassManager::Instance().Context.StageNum; }

    Handle<YQText> rewardNum;

private:
    void Claim();
    void ShowStage();

    Handle<Image> rewardBkg;
    Handle<YQButton> rewardIcon, claimBtn;
    Handle<Node> lockContainerCg, lockIconTop, collectedIcon;
    OptionalHandle<Image> stageIcon;
    OptionalHandle<YQText> stageNum;
    OptionalHandle<Node> stageContainer, stripe, stripeBkg;
    std::vector<const Sprite*> categoryBkg;  // free, gold
    std::vector<const Sprite*> stageBkg;     // passed, not yet

    MonthlyPassCategory category{};
    int _StageIdx = 0;
    Rewards _RewardDic;
    TEMPLATE_FIELDS(MonthlyPassItem, UIBaseBehaviour, rewardNum, rewardBkg, rewardIcon, claimBtn,
                    lockContainerCg, lockIconTop, collectedIcon, stageIcon, stageNum, stageContainer, stripe,
                    stripeBkg, categoryBkg, stageBkg)
};

// The chest at the end of the gold track.
class MonthlyPassFinalGoldItem final : public MonthlyPassItem {
public:
    void UpdateUI() override;

protected:
    void SetRewardItemUI() override {}
    TEMPLATE_FIELDS(MonthlyPassFinalGoldItem, MonthlyPassItem)
};

}  // namespace Game

#pragma once

#include "framework/ui/yq_button.h"
#include "game/rewards/collect_reward_popup.h"

namespace Game {

// Lies over an event's page and shows what a stage has brought, until the player takes it.
class ActivityShowRewardWidget final : public UIBaseBehaviour {
public:
    Routine ShowUI(CollectReward reward);
    void HideUI();

protected:
    void Init() override;

private:
    void Fill(CollectRewardContext& reward);

    Handle<YQText> remark;
    Handle<Node> largeContainer, smallContainer;
    std::vector<Handle<CollectRewardSubUI>> largeRewards, smallRewards;
    Handle<YQButton> claimButton;
    bool _IsClaimed = false;
    TEMPLATE_FIELDS(ActivityShowRewardWidget, UIBaseBehaviour, remark, largeContainer, smallContainer,
                    largeRewards, smallRewards, claimButton)
};

}  // namespace Game

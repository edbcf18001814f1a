#pragma once

#include "engine/widgets/particles.h"
#include "framework/ui/pages/popup.h"
#include "game/rewards/collect_reward_context.h"
#include "game/rewards/reward_item_ui.h"

namespace Game {

struct AssetProgressData {
    int Level = 0;              // that ends with it
    bool HasCompleted = false;  // else only a look at what will come
    CollectReward RewardContext;
};

// What a level of building experience brings. Reached, it is the player's however the popup closes.
class AssetProgressRewardPopup final : public PopupWith<AssetProgressData> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const AssetProgressData& data) override;
    void BeforeClose() override;

private:
    Handle<Node> unCompletedContainer, completedContainer, message;
    Handle<YQText> levelTitle;
    Handle<Particles> titlePtcl;
    Handle<RewardItemUI> rewardItemContainerUncompl, rewardItemContainerCompleted;
    Handle<YQButton> collectButton;
    AssetProgressData _AssetProgressData;
    TEMPLATE_FIELDS(AssetProgressRewardPopup, Popup, unCompletedContainer, completedContainer, message,
                    levelTitle, titlePtcl, rewardItemContainerUncompl, rewardItemContainerCompleted,
                    collectButton)
};

}  // namespace Game

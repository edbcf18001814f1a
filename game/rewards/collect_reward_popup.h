#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/services/ads.h"

namespace Game {

struct CollectRewardContext {
    std::string Title;  // names the payout in events; with "txtReward_" before it, in texts
    std::string RewardType;
    int RewardQuantity = 0;
    int WatchAdCoins = 0;  // more, for whoever watches an ad
    std::string Remark{};  // for events
};

// Congratulates and shows what was won. It is the player's already: nothing is lost when the game ends here.
// Opened with a CollectRewardContext.
class CollectRewardPopup final : public PopupWith<CollectRewardContext> {
public:
    std::string Id() const override;
    bool EnableRepeatInQueue() const override { return true; }
    void BeforeFirstOpen() override;
    void BeforeOpen(const CollectRewardContext& context) override;

    // Gives the reward, and shows it next.
    static void Collect(const CollectRewardContext& context);

private:
    void WatchAd();
    static void Give(const CollectRewardContext& context, const RewardInfo& reward, const std::string& title);

    Handle<YQText> titleText, numberText;
    Handle<Image> icon;
    Handle<Node> light;
    Handle<YQButton> claimButton, watchAdButton;
    CollectRewardContext _Data;
    TEMPLATE_FIELDS(CollectRewardPopup, Popup, titleText, numberText, icon, light, claimButton, watchAdButton)
};

}  // namespace Game

/*
 * Declares the popup that presents a reward context and the cell that draws one line of it. The
 * popup lends a line by reference to its cell, which also notes in it where the icons start. The
 * context itself is shared, and held from BeforeOpen until BeforeClose passes it on.
 */
#pragma once

#include "engine/widgets/image.h"
#include "engine/widgets/particles.h"
#include "framework/ui/pages/popup.h"
#include "game/data/services/ads.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

// One of the things that were won.
class CollectRewardSubUI final : public UIBaseBehaviour {
public:
    void SetRewardUi(RewardEntity& reward);
    void StopLight();
    YQText& Number() const { return *NumberText; }

private:
    // A cell may lack one, so it is tested before use.
    OptionalHandle<Node> Light;
    Handle<Image> Icon;
    Handle<YQText> NumberText;
    TEMPLATE_FIELDS(CollectRewardSubUI, UIBaseBehaviour, Light, Icon, NumberText)
};

// Congratulates and shows what was won. However it closes, the reward then flies to the player.
class CollectRewardPopup final : public PopupWith<CollectReward> {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    bool EnableRepeatInQueue() const override { return true; }
    void WhenOpenFailed(const PageData& data) override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const CollectReward& reward) override;
    void BeforeClose() override;

private:
    void Display();
    void ShowWatchAd();
    void SetButtonsInteractable(bool interactable);
    void WatchAd();
    // watched is the context that was open when the ad began; without a reward, the ad earned
    // nothing.
    void AfterAd(const CollectReward& watched, const std::optional<RewardInfo>& reward);
    Routine CountUp(int from, int to);

    Handle<YQText> titleText, remark;
    Handle<Node> largeContainer, smallContainer;
    // Their sizes decide the layout. The front large cell must exist once there is a line to show.
    std::vector<Handle<CollectRewardSubUI>> largeRewards, smallRewards;
    Handle<YQButton> claimButton, watchAdButton;
    Handle<Particles> titlePtcl;
    // Null once closed.
    CollectReward _Data;
    TEMPLATE_FIELDS(CollectRewardPopup, Popup, titleText, remark, largeContainer, smallContainer,
                    largeRewards, smallRewards, claimButton, watchAdButton, titlePtcl)
};

}  // namespace Game

/*
 * Declares the popup that plays the treasure box for a reward context. The show is made of
 * routines and a delayed button, whose handles are kept so that BeforeClose can end it at whatever
 * point it is. The context is held from opening to closing and then goes on to the next popup.
 */
#pragma once

#include "framework/ui/pages/popup.h"
#include "game/data/services/ads.h"
#include "game/rewards/reward_card_item.h"

namespace Game {

// A treasure box drops in, opens and deals up to three rewards. However it closes, they then fly to the
// player.
class RewardBoxCollectAnimPopup final : public PopupWith<CollectReward> {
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
    void DealCards();
    Routine BoxAnim();
    Routine DropIn();
    void OpenBox();
    void Squeeze(float x, float y, float seconds);
    void Hop(float height, float seconds);
    Routine AnimBoxLight();
    void ShowButton(bool show);
    void WatchAd();
    void AfterAd(const CollectReward& watched, const std::optional<RewardInfo>& reward);

    Handle<Node> boxContainer, openBoxPtcl;
    Handle<Image> boxClosed, boxOpened, boxLight;
    // Dealing uses indices 0 to 2, with the middle card at 1.
    std::vector<Handle<RewardCardItem>> rewardCardItems;
    Handle<YQButton> claimButton, doubleButton, directClaimButton;
    // Null once closed; compared with the context that an ad was started for.
    CollectReward _Data;
    // Points into rewardCardItems, in the order of the rewards; refilled at each opening, before
    // BoxAnim walks it.
    std::vector<RewardCardItem*> dealt;
    Vec2 _BoxContainerAnimBeginPos;
    RoutineHandle boxAnim, lightAnim;
    Tween laterButton;
    TEMPLATE_FIELDS(RewardBoxCollectAnimPopup, Popup, boxContainer, openBoxPtcl, boxClosed, boxOpened,
                    boxLight, rewardCardItems, claimButton, doubleButton, directClaimButton)
};

}  // namespace Game

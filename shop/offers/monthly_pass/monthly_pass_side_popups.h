/*
 * Holds the two popups reached from the pass page, one that explains the pass and one that sells
 * the gold track. Each sets itself up anew in BeforeOpen; the purchase popup also opens its
 * checkout there and closes it in BeforeClose.
 */
#pragma once

#include "game/rewards/reward_item_ui.h"
#include "shop/ads_purchases/billing/checkout.h"

namespace Game {

// How the pass works, in three pictures.
class MonthlyPassIntroductionPopup final : public Popup {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    void ResetUI();
    Routine Display();

    // Shown in turn: panel 0, arrow 0, panel 1 and so on.
    std::vector<Handle<Node>> introTranList, arrowImages;
    Handle<Node> goldPassTran, tapTip;
    Handle<YQButton> tapArea;
    TEMPLATE_FIELDS(MonthlyPassIntroductionPopup, Popup, introTranList, arrowImages, goldPassTran, tapTip,
                    tapArea)
};

// Sells the gold pass of the month.
class MonthlyPassPurchasePopup final : public Popup {
public:
    MonthlyPassPurchasePopup();

    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;
    void BeforeClose() override { checkout.Close(); }

private:
    void Buy();

    Handle<YQText> titleTxt;
    Handle<RewardItemUI> ultimateRewardInstruction;
    Handle<YQButton> purchaseButton;
    // Its callback holds a pointer to this popup, so it has to be a member and not outlive it.
    IAP::Checkout checkout;
    TEMPLATE_FIELDS(MonthlyPassPurchasePopup, Popup, titleTxt, ultimateRewardInstruction, purchaseButton)
};

}  // namespace Game

/*
 * Declares the three views of the pig: the home-screen button, the popup that sells it and the
 * card in the store. The amounts and flags live in the manager, so the views keep little more than
 * handles. Only the button has state of its own, the running flight and a pending offer, which
 * AfterLevel sets and Offer uses up.
 */
#pragma once

#include "engine/widgets/particles.h"
#include "framework/core/behaviour/obj_pool.h"
#include "game/modes/home_feature.h"
#include "shop/ads_purchases/billing/checkout.h"
#include "shop/ads_purchases/store/store_item_ui.h"

namespace Game {

// The pig on the home screen. After a level its coins fly in.
class PiggyBankButton final : public YQButton, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::PiggyBank; }
    void Renew() override;
    // Gives back the flight it has started, or an empty handle when there is nothing to play.
    RoutineHandle AfterLevel(const LevelCompletedData& level) override;
    // True only if the popup has been put in the queue.
    bool Offer() override;
    void SetActive(bool show, bool playAnim) override;

protected:
    void Init() override;

private:
    Routine PiggyBankAnim(int coinFrom, int coinTo);
    Routine FullPiggyBankAnim();
    void ShowPig();
    // The first coin starts a wobble that only Punch stops.
    void Land(bool isFirst, int coins);
    void Punch(int coins);

    Handle<Node> piggyContainer, fullPiggyContainer, fullFlag, UIContainer, animContainerTran;
    Prefab coinIcon;
    // Empty until Init builds it from coinIcon and the container; both animations use it without
    // asking, so Init must have run.
    std::optional<ObjPool> piggyCoinPool;
    // Kept so that SetActive can tell whether coins are still flying.
    RoutineHandle coinsFly;
    bool isDue = false;  // has something to offer
    TEMPLATE_FIELDS(PiggyBankButton, YQButton, piggyContainer, fullPiggyContainer, fullFlag, UIContainer,
                    animContainerTran, coinIcon)
};

// Sells what is in the pig.
class PiggyBankPopup final : public Popup {
public:
    PiggyBankPopup();

    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;
    void BeforeClose() override;

private:
    void Display();
    void Buy();

    Handle<Node> defaultContainer, maxedOutContainer, backGroundLight, discountContainer;
    Handle<YQButton> purchaseButton;
    Handle<YQText> coinText, discountText;
    Handle<Particles> particleBG;
    // Its callback captures the popup; as a member it is destroyed together with it.
    IAP::Checkout checkout;
    TEMPLATE_FIELDS(PiggyBankPopup, Popup, defaultContainer, maxedOutContainer, backGroundLight,
                    discountContainer, purchaseButton, coinText, discountText, particleBG)
};

// The same in the store.
class PiggyBankStoreItem final : public StoreItemUI {
public:
    Product Offer() const override;
    void UpdateButton(bool showItem) override;

private:
    Handle<Node> bonus;
    Handle<YQText> bonusText;
    TEMPLATE_FIELDS(PiggyBankStoreItem, StoreItemUI, bonus, bonusText)
};

}  // namespace Game

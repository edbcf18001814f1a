/*
 * Declares the cards, popups and home-screen buttons through which gift, starter and welcome
 * packages are offered. The cards build on StoreItemUI and override UpdateButton, and the popups
 * hold them through handles. Each popup also owns a Checkout by value and closes it in
 * BeforeClose. The two home buttons renew themselves by sending their present state through their
 * own SetActive again.
 */
#pragma once

#include "framework/ui/widgets/count_down_control.h"
#include "game/modes/home_feature.h"
#include "shop/ads_purchases/billing/checkout.h"
#include "shop/ads_purchases/store/store_item_ui.h"

namespace Game {

// A package on its card, with the time that is left for it.
class GiftPackage final : public StoreItemUI {
public:
    void UpdateButton(bool showItem) override;
    // Answers from Data alone, so a card that has been given no product reports that it can't be
    // shown.
    bool EnableShow() const override { return Data != nullptr; }

private:
    Handle<CountDownControl> countDownControl;
    Handle<Node> backGroundLight;
    TEMPLATE_FIELDS(GiftPackage, StoreItemUI, countDownControl, backGroundLight)
};

class GiftPackagePopup final : public PopupWith<Product> {
public:
    GiftPackagePopup();
    std::string Id() const override;
    void BeforeOpen(const Product& package) override;
    // The checkout lives as long as the popup object, not just while the popup is open, so closing
    // has to end it by hand.
    void BeforeClose() override { checkout.Close(); }

private:
    Handle<GiftPackage> giftPackage;
    IAP::Checkout checkout;
    TEMPLATE_FIELDS(GiftPackagePopup, Popup, giftPackage)
};

// The way to the package from the home screen, while one runs.
class GiftPackageButton final : public YQButton, public HomeFeature {
public:
    // Asks for the state the button already has and for no animation: Renew by itself never asks
    // for a hidden button to appear, while a visible one goes through SetActive's conditions
    // again.
    void Renew() override { SetActive(ActiviSelf(), false); }
    void SetActive(bool show, bool playAnim) override;

protected:
    void Init() override;

private:
    Handle<CountDownControl> countDownControl;
    TEMPLATE_FIELDS(GiftPackageButton, YQButton, countDownControl)
};

// The card of a starter or welcome pack. What costs nothing says so.
class IndependentPcakageItem final : public StoreItemUI {
public:
    void UpdateButton(bool showItem) override;
    TEMPLATE_FIELDS(IndependentPcakageItem, StoreItemUI)
};

class StarterPackagePopup final : public Popup {
public:
    StarterPackagePopup();
    std::string Id() const override;
    void BeforeOpen() override;
    void BeforeClose() override { checkout.Close(); }

private:
    Handle<IndependentPcakageItem> item;
    IAP::Checkout checkout;
    TEMPLATE_FIELDS(StarterPackagePopup, Popup, item)
};

// A gift, a product, and a second gift for whoever has bought it.
class WelcomePackagePopup final : public Popup {
public:
    WelcomePackagePopup();
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;
    void BeforeClose() override { checkout.Close(); }

private:
    void RenewStatus();
    void OnPurchase(StoreItemUI& card);
    void CollectGift(const IAP::ProductEntity& gift);

    Handle<IndependentPcakageItem> item1, item2, item3;
    // The numbers follow item1 to item3, so each card has its own mark, while one lockContainer
    // serves the whole popup.
    Handle<Node> collectedFalg1, collectedFalg2, collectedFalg3, lockContainer;
    IAP::Checkout checkout;
    TEMPLATE_FIELDS(WelcomePackagePopup, Popup, item1, item2, item3, collectedFalg1, collectedFalg2,
                    collectedFalg3, lockContainer)
};

class WelcomePackButton final : public YQButton, public HomeFeature {
public:
    void Renew() override { SetActive(ActiviSelf(), false); }
    void SetActive(bool show, bool playAnim) override;

protected:
    void Init() override;

private:
    Handle<CountDownControl> countDownControl;
    TEMPLATE_FIELDS(WelcomePackButton, YQButton, countDownControl)
};

}  // namespace Game

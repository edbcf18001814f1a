#pragma once

#include "engine/widgets/scroll_view.h"
#include "framework/ui/pages/popup.h"
#include "game/data/services/ads.h"
#include "shop/ads_purchases/billing/checkout.h"
#include "shop/ads_purchases/store/store_item_ui.h"

namespace Game {

// The coin store: a shelf for every kind of goods, and free coins for an ad.
class StorePopup final : public Popup {
public:
    StorePopup();

    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;
    void BeforeClose() override;
    void CloseButtonClick() override;

private:
    void Listen();
    Routine ShowList();
    void ShowOffers();
    void Refresh();
    void Add(const Product& product, const Prefab& card, Node& shelf);
    void Bind(StoreItemUI& card, const Product& product);
    void OnPurchase(StoreItemUI& card);
    void OpenPopupOf(const IAP::ProductEntity& product);
    void AfterPurchase(bool bought);
    void WatchAd();
    void AfterAd(const RewardInfo& reward);

    Handle<ScrollView> scrollView;
    Handle<Node> oneTimeContainer, dealContainer, removeAdsContainer, freeRewardContainer;
    Handle<StoreItemUI> removeAds;
    std::vector<Handle<StoreItemUI>> offers;  // cards that know by themselves what they sell, if anything
    Prefab oneTimeCard, dealCard;
    Handle<YQButton> watchAd;

    OrderedMap<std::string, Handle<StoreItemUI>> StoreItems;  // by product
    Handle<StoreItemUI> CurrentItem;                          // whose purchase is under way
    IAP::Checkout checkout;
    std::vector<int> listeners;
    bool hasPurchase = false;
    bool HasRenew = true;  // the list must be made anew at the next opening
    TEMPLATE_FIELDS(StorePopup, Popup, scrollView, oneTimeContainer, dealContainer, removeAdsContainer,
                    freeRewardContainer, removeAds, offers, oneTimeCard, dealCard, watchAd)
};

}  // namespace Game

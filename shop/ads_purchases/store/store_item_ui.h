#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/yq_button.h"
#include "game/data/tables/game_data.h"
#include "game/rewards/reward_item_ui.h"
#include "shop/ads_purchases/store/iap_label_ui.h"

namespace Game {

// A card that sells a product: what one gets and what it costs. Offers derive theirs from it.
class StoreItemUI : public YQButton {
public:
    Product Data;
    bool ShowAnimWhenClick = true;

    void Initial(const Product& product, std::function<void(StoreItemUI&)> onPurchase);

    // For a card that stands in the store by itself: what it sells now, if anything.
    virtual Product Offer() const { return nullptr; }
    virtual bool EnableShow() const;  // what can be bought only once is gone afterwards
    virtual void DoWhenHide() { Hide(); }
    virtual void UpdateButton(bool showItem);
    virtual void Hide() { SetActive(false, false); }
    virtual void OnPurchaseSuccess() { UpdateButton(true); }
    virtual void OnPurchaseFailed() { UpdateButton(true); }
    virtual void ShowDiscountAnim() {}

    void SetImage(bool changeHeadImage);
    void OnPointerDown(const PointerEvent& event) override;

protected:
    void ShowDiscount();

private:
    void ShowTexts();
    void ShowPrice();

    OptionalHandle<RewardItemUI> rewardItem;
    OptionalHandle<Image> headerImage;
    OptionalHandle<YQText> titleText, discountText, tipText, currencyCodeText;
    OptionalHandle<Node> discountContainer, removeAds, textContinaer;
    OptionalHandle<IapLabelUI> label;
    TEMPLATE_FIELDS(StoreItemUI, YQButton, rewardItem, headerImage, titleText, discountText, tipText,
                    currencyCodeText, discountContainer, removeAds, textContinaer, label)
};

}  // namespace Game

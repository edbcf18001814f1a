/*
 * Fills a store card from the product it holds and passes a tap on to whoever set the card up.
 * Initial stores the product and runs UpdateButton, which either hides the card or redraws its
 * parts from Data. By default both outcomes of a purchase run UpdateButton again, so a bought
 * one-time product disappears and any other card can be tapped again.
 */
#include "shop/ads_purchases/store/store_item_ui.h"

#include "engine/motion/tween.h"
#include "framework/core/reports/log.h"
#include "framework/ui/widgets/sprite_sheet_manager.h"
#include "game/data/extension_method.h"
#include "game/data/player/user_info.h"
#include "shop/ads_purchases/billing/purchase_outcome.h"

namespace Game {

COMPONENT(StoreItemUI)

void StoreItemUI::Initial(const Product& product, std::function<void(StoreItemUI&)> onPurchase) {
    Data = product;
    UpdateButton(true);
    // The store calls Initial on the same offer cards at each opening; listeners left from before
    // would start one purchase several times.
    RemoveAllListeners();
    AddListener([this, onPurchase = std::move(onPurchase)] {
        // Blocks a second tap while the purchase is under way; UpdateButton lifts the block.
        SetInteractable(false);
        onPurchase(*this);
    });
}

bool StoreItemUI::EnableShow() const {
    if (!Data) return false;
    // A consumable sells again and again, unless it is OnTime: then one purchase ends it, like a
    // product that isn't consumable.
    if (Data->ProductCagetory != IAP::ProductCagetory::OnTime && Data->IsConsumable) return true;
    return !UserInfo::Instance().HasPurchase(Data->ProductId);
}

void StoreItemUI::UpdateButton(bool showItem) {
    if (!EnableShow()) {
        if (Data) Log::Info("StoreItemUI", "[" + Data->ProductId + "]购买后移除");
        return DoWhenHide();
    }
    SetInteractable(true);
    SetActive(showItem, false);
    SetImage(true);
    // Off after each update, so a derived card with a discount has to call ShowDiscount
    // afterwards.
    if (discountContainer) discountContainer->SetActive(false);
    if (rewardItem) rewardItem->Initial(ExtensionMethod::GetRewards(*Data));
    if (removeAds) removeAds->SetActive(Data->RemoveAds && Data->ProductId != GameData::RemoveAdsProductId);
    if (label) label->Set(Data->Label);
    ShowTexts();
    ShowPrice();
}

void StoreItemUI::ShowTexts() {
    if (textContinaer) textContinaer->SetActive(!Data->Describe.empty());
    if (tipText && !Data->Describe.empty()) tipText->SetText(CommHelper::GetProductText(Data->Describe));
    if (titleText && !Data->ProductName.empty())
        titleText->SetText(CommHelper::GetProductText(Data->ProductName));
}

void StoreItemUI::ShowDiscount() {
    if (!discountContainer) return;
    discountContainer->SetActive(Data->Discount > 0);
    discountText->SetText(Fmt("+{0}%", Data->Discount));
}

void StoreItemUI::ShowPrice() {
    const IAP::LocalPriceInfo price = CommHelper::GetLocalPrice(*Data);
    if (Text()) Text()->SetText(price.LocalPriceString);
    if (currencyCodeText) currencyCodeText->SetText(price.CurrencyCode);
}

void StoreItemUI::SetImage(bool changeHeadImage) {
    if (!headerImage || !changeHeadImage) return;
    headerImage->GetNode().SetActive(true);
    if (Data->ImageName.empty()) return;
    const Sprite* picture = SpriteSheetManager::GetSprite(SpriteSheetManager::Iap, Data->ImageName);
    // Without a sprite of that name the card keeps the picture it had.
    if (picture) ExtensionMethod::SetImageWithOriginSize(*headerImage, picture);
}

void StoreItemUI::OnPointerDown(const PointerEvent& event) {
    YQButton::OnPointerDown(event);
    if (!ShowAnimWhenClick) return;
    Tweens::Scale(GetNode(), 1.05f, 0.3f).OnComplete([this] { Tweens::Scale(GetNode(), 1, 0.3f); });
}

}  // namespace Game

/*
 * Follows one purchase for a popup from the press to its result. Buy notes the product and covers
 * the popup; the store's events then lead to End, which uncovers it and calls `ended`. Open and
 * Close must come in pairs, because Close removes the listeners that Open added.
 */
#include "shop/ads_purchases/billing/checkout.h"

#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/ui/widgets/loading_mask_layer.h"
#include "game/data/comm_events.h"
#include "shop/ads_purchases/billing/iap_manager.h"
#include "shop/ads_purchases/billing/purchase_book.h"
#include "shop/ads_purchases/billing/purchase_outcome.h"

namespace Pellam::IAP {

void Checkout::Open() {
    IAP::IAPEvent& events = IAPManager::Instance().IAPEvent();
    purchased = events.OnProductPurchased += [this](const PurchaseSuccessEntity& entity) {
        // The events tell of purchases made elsewhere too, so those for another sku are passed
        // over.
        if (underWay && underWay->SkuId == entity.SkuId) End(true);
    };
    failed = events.OnProductPurchasedFailed += [this](const ResultEntity& result) { AfterFailure(result); };
}

void Checkout::Close() {
    IAP::IAPEvent& events = IAPManager::Instance().IAPEvent();
    events.OnProductPurchased -= purchased;
    events.OnProductPurchasedFailed -= failed;
    // A purchase still under way is let go without calling `ended`; only the mask must not stay
    // behind.
    if (std::exchange(underWay, nullptr)) LoadingMaskLayer::Instance()->Hide();
}

void Checkout::Buy(const Game::Product& product) {
    if (underWay) return;
    underWay = product;
    LoadingMaskLayer::Instance()->Show(&popup.GetNode());
    // Comes before the request to the store, so the promise is on record before a result can
    // arrive.
    Game::PurchaseBook::Instance().Promise(*product);
    IAPManager::Instance().BuyProduct(popup.Id(), product->SkuId);
    EventLog::Instance().Info(Game::CommHelper::CreateEventEntity(
        popup.Id(), EventCategory::Purchase, popup.Id(), product->ProductId,
        Fmt("购买{0}[{1}],金额:{2}", goods, product->SkuId, product->Price)));
}

void Checkout::AfterFailure(const ResultEntity& result) {
    if (!underWay || underWay->SkuId != result.Data.ToString()) return;
    Game::CommHelper::DealPurchaseFailed(*underWay, result, popup.Id());
    End(false);
}

void Checkout::End(bool bought) {
    Log::Info(popup.Id(), bought ? "购买成功" : "购买失败");
    LoadingMaskLayer::Instance()->Hide();
    // underWay is emptied before the callback runs, so the callback may call Buy again.
    ended(*std::exchange(underWay, nullptr), bought);
}

}  // namespace Pellam::IAP

/*
 * Joins the billing's events to the game and starts the service. A confirmed order is matched with
 * its product and passed to DealWhenPurchaseSuccess; orders owned for good are merged into the
 * player's record by Restore; a failed start is reported as an event. InitialIAP must load the
 * book and subscribe before it calls Initial, since orders of earlier runs can come in as soon as
 * the billing is set up.
 */
#include "shop/ads_purchases/billing/purchase_start.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_events.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "shop/ads_purchases/billing/iap_manager.h"
#include "shop/ads_purchases/billing/purchase_book.h"
#include "shop/ads_purchases/billing/purchase_outcome.h"

namespace Game {

namespace {

constexpr auto LogTag = "ServiceLoader";

void AfterPurchase(const IAP::PurchaseSuccessEntity& entity) {
    // An order whose sku has neither a promise nor a catalogue entry is logged and not consumed,
    // so it stays open at the billing.
    if (const Product product = PurchaseBook::Instance().Promised(entity.SkuId))
        return CommHelper::DealWhenPurchaseSuccess(*product, entity);
    Log::Error(LogTag, "找不到商品[" + entity.SkuId + "]");
}

// A sku without a price entry counts as not removing ads, so the prices have to be there before
// Restore runs.
bool RemovesAds(const std::string& sku) {
    const auto& prices = IAP::IAPManager::Instance().LocalPriceInfoSet;
    const auto price = prices.find(sku);
    return price != prices.end() && price->second.RemoveAds;
}

// What the player owns for good, and this record doesn't know of.
void Restore(const std::vector<IAP::OrderEntity>& orders) {
    UserInfo& user = UserInfo::Instance();
    bool isNew = false;
    for (const IAP::OrderEntity& order : orders) {
        if (user.HasPurchase(order.productId)) continue;
        if (RemovesAds(order.productId)) CommHelper::RemoveAds();
        user.AfterPurchase(order.productId);
        isNew = true;
    }
    // When all orders were known already, the product list stays as it is and no message goes out.
    if (!isNew) return;
    Log::Info(LogTag, "存在本地未存储的待消耗订单,刷新商品列表");
    GameData::Instance().RemoveUnpurchasableProduct();
    MessageHub::Instance().Broadcast(MessageId::ProductInfoChanged);
}

void AfterFailure(const std::string& describe, const std::string& error) {
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity(LogTag, EventCategory::IAPInitialFailed, error, "", describe));
}

}  // namespace

void InitialIAP() {
    // With an empty book, HasGranted would deny orders that earlier runs had granted, and their
    // goods would be given again.
    PurchaseBook::Instance().Initial();
    IAP::IAPManager& service = IAP::IAPManager::Instance();
    service.IAPEvent().OnProductPurchased += AfterPurchase;
    service.IAPEvent().OnPurchasedRetrieved += Restore;
    service.IAPEvent().OnInitializedFailed += AfterFailure;
    service.Initial(GameData::Instance().ProductList, ConfigHelper::Instance().IapKey);
}

}  // namespace Game

/*
 * Passes purchases to the billing helper and turns its reports into events. Initial hands over the
 * sku lists before the helper's set-up, whose result arrives later through OnIabSetupFinish.
 * BuyProduct remembers which popup asked, and the success or failure report takes that note away
 * again, so it belongs to one purchase at most. Price and order lists arrive as JSON and are
 * parsed here before the event goes out.
 */
#include "shop/ads_purchases/billing/android_iap.h"

#include <algorithm>

#include "framework/core/json.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"

namespace Pellam::IAP {

namespace {

constexpr auto LogTag = "AndroidIAP";

// Each sku ends with a comma, the last one too: "a" and "b" give "a,b,". No match gives an empty
// text.
std::string Skus(const std::vector<Game::Product>& products, bool consumable) {
    std::string skus;
    for (const Game::Product& product : products)
        if (product->IsConsumable == consumable) skus += product->SkuId + ",";
    return skus;
}

// What can't be read is as good as nothing.
template <class Row>
std::vector<Row> ReadRows(const std::string& json) {
    try {
        return JSon::Deserialize<std::vector<Row>>(json);
    } catch (const std::exception& error) {
        Log::Error(LogTag, error.what());
        return {};
    }
}

}  // namespace

void AndroidIAP::Initial(const std::vector<Game::Product>& list, const std::string& key) {
    try {
        iabHelpr->SetConsumableSkus(Skus(list, true));
        iabHelpr->SetUnconsumableSkus(Skus(list, false));
        iabHelpr->Init(*this, key);
        // Reached only if none of the calls above threw. After an exception IsInitialized stays
        // false.
        IsInitial = true;
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "Android IAP初始化", error);
    }
}

void AndroidIAP::BuyProduct(const std::string& source, const std::string& productId) {
    {
        // The lock is released before the helper is called, so a report that comes during the call
        // can take the source without a deadlock.
        const std::lock_guard guard(lock);
        Source = source;
    }
    iabHelpr->BuyProduct(productId);
}

// Reads and clears in one step under the lock, so no two reports get the same source.
std::string AndroidIAP::TakeSource() {
    const std::lock_guard guard(lock);
    return std::exchange(Source, "");
}

std::optional<PriceEntity> AndroidIAP::GetProductInformation(const std::string& skudId) const {
    // Before the first price list there is nothing to search; an unknown sku also gives an empty
    // result.
    if (!productList) return {};
    const auto row = std::ranges::find(*productList, skudId, &PriceEntity::skuId);
    return row == productList->end() ? std::nullopt : std::optional(*row);
}

// ---- what the helper reports

void AndroidIAP::OnIabSetupFinish(const std::string& error) {
    if (error == "0") {
        Log::Info(LogTag, "IAP初始化成功");
        return IAPEvent.InitialSuccess();
    }
    Log::Error(LogTag, "IAP初始化失败," + error);
    IAPEvent.InitalFailed("Please login to app store first and purchase again", error);
}

void AndroidIAP::OnPurchaseSucceed(const std::string& productId, const std::string& receipt,
                                   const std::string& transactionIdentifier) {
    Log::Info(LogTag, "购买商品[{0}]成功,订单:{1}", productId, transactionIdentifier);
    // A paid order that the helper reports again, with no purchase under way, carries an empty
    // Source.
    IAPEvent.PurchaseSuccess(
        {.OrderId = transactionIdentifier, .SkuId = productId, .Receipt = receipt, .Source = TakeSource()});
}

void AndroidIAP::OnPurchaseFailed(const std::string& productId, const std::string& errorCode,
                                  const std::string& errorMsg) {
    // Drops the source, so that a later success isn't credited to the popup of this failed
    // purchase.
    TakeSource();
    // A cancelled purchase is the player's choice, so it is logged as information and not as a
    // warning. The event goes out in both cases.
    if (errorCode == ErrorCode::Cancel)
        Log::Info(LogTag, "取消购买商品[" + productId + "]");
    else
        Log::Warn(LogTag, "购买商品[{0}]失败,{1}({2}),{3}", productId, errorMsg, errorCode, productId);
    ResultEntity result;
    result.Data = productId;
    IAPEvent.PurchaseFailed(result.SetValue(false, errorMsg, errorCode));
}

void AndroidIAP::OnProductConsumeFinished(const std::string& productId, const std::string& result) {
    Log::Info(LogTag, " OnProductConsumeFinished productid = " + productId + " result = " + result);
}

void AndroidIAP::OnProductsRetrieved(const std::string& products) {
    Log::Info(LogTag, " OnProductsRetrieved products = " + products);
    // Replaces the whole list. Unreadable text gives an empty one, and the event still follows.
    productList = std::make_shared<const std::vector<PriceEntity>>(ReadRows<PriceEntity>(products));
    IAPEvent.InitialPriceCompleted();
}

// The text itself bears the orders' tokens.
void AndroidIAP::OnPurchasedRetrieved(const std::string& purchases) {
    const auto orders = ReadRows<OrderEntity>(purchases);
    std::string ids;
    for (const OrderEntity& order : orders) ids += order.productId + ",";
    // Logs the product ids only, in place of the received text.
    Log::Info(LogTag, "未消耗订单:" + ids);
    IAPEvent.PurchasedRetrieved(orders);
}

}  // namespace Pellam::IAP

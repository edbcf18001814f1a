/*
 * Plays the store for the game: it reports prices and open orders after set-up, sells through a
 * PurchaseSheet and keeps its orders in a ledger file. A purchase runs from BuyProduct through
 * AfterSheet to Sell, which writes the order with Keep and reports it with Confirm; Fault bends
 * this path at several points. An order starts as Paid, and Consume makes it Owned or Consumed. As
 * long as it is Paid, it is confirmed again at each successful set-up. Init must come before
 * purchases, because the answers go through `callbacks`.
 */
#include "shop/ads_purchases/billing/sandbox/sandbox_billing.h"

#include <algorithm>
#include <random>

#include "engine/basics/base64.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"
#include "engine/platform/shipped_settings.h"
#include "engine/scene/templates.h"
#include "framework/core/extension_helper.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/signature.h"
#include "game/data/tables/game_data.h"
#include "game/shell/boot/ui_controller.h"
#include "online/service/local_keys.h"
#include "shop/ads_purchases/billing/iap_manager.h"
#include "shop/ads_purchases/billing/sandbox/purchase_sheet.h"

namespace Pellam::IAP {

namespace {

constexpr auto LogTag = "SandboxBilling";
// SecondsTooLate counts from the time-out, not from the player's choice: a late sale comes 8 + 4 =
// 12 seconds after the sheet closes.
constexpr float SecondsToSetUp = 0.3f, SecondsToAnswer = 8, SecondsTooLate = 4;

std::filesystem::path LedgerFile() {
    return Paths::Device() / "billing";
}

std::vector<OrderEntity> ReadLedger() {
    try {
        return JSon::Deserialize<std::vector<OrderEntity>>(ReadWholeFile(LedgerFile()).value_or(""));
    } catch (const std::exception& error) {
        Log::Error(LogTag, "{0}: {1}", KeepAside(LedgerFile()).string(), error.what());
        return {};
    }
}

std::set<std::string> ToSet(const std::string& skus) {
    const auto list = ExtensionHelper::Split(skus, ',');
    return {list.begin(), list.end()};
}

std::string NewId() {
    std::random_device chance;  // never the game's dice, which may repeat
    std::string id = "sandbox-";
    // Gives 24 hexadecimal digits after the prefix. Order ids and purchase tokens are both made
    // this way.
    for (int digit = 0; digit < 24; ++digit) id += "0123456789abcdef"[chance() % 16];
    return id;
}

}  // namespace

SandboxBilling::SandboxBilling() : orders(ReadLedger()) {}

void SandboxBilling::SetConsumableSkus(const std::string& skus) {
    consumables = ToSet(skus);
}

void SandboxBilling::SetUnconsumableSkus(const std::string& skus) {
    unconsumables = ToSet(skus);
}

void SandboxBilling::Init(BillingCallbacks& newCallbacks, const std::string& newPublicKey) {
    callbacks = &newCallbacks;
    publicKey = newPublicKey;
    // While a set-up is waiting, another Init replaces the callbacks and the key but starts no
    // second routine. SetUp clears the flag after its wait, so a later Init can try again.
    if (!std::exchange(setsUp, true)) Routines::Start(SetUp(), nullptr, nullptr);
}

Routine SandboxBilling::SetUp() {
    co_await RealSeconds(SecondsToSetUp);
    setsUp = false;
    // Confirm checks receipts against the public key, so without one the set-up counts as failed.
    hasSetup = Fault != BillingFault::NoSetup && !publicKey.empty();
    callbacks->OnIabSetupFinish(hasSetup ? "0" : "3");
    if (!hasSetup) co_return;
    // Prices go ahead of the orders, because restoring an order looks up in the price list whether
    // it removes ads.
    callbacks->OnProductsRetrieved(PriceList());
    ReportOrders();
}

void SandboxBilling::ReportOrders() {
    std::vector<OrderEntity> owned;
    // Confirm may lead straight back to Consume, which changes an order's state but not the length
    // of `orders`, so the loop stays valid. An order that becomes Owned in this way is listed as
    // owned from the next report on.
    for (const OrderEntity& order : orders)
        if (order.purchaseState == Paid)
            Confirm(order);
        else if (order.purchaseState == Owned)
            owned.push_back(order);
    callbacks->OnPurchasedRetrieved(JSon::Serialize(owned));
}

// The catalogue's number is used unconverted for whatever currency is set: 4.99 becomes 4990000
// micros, and only the symbol and the code differ. An empty setting means USD.
std::string SandboxBilling::PriceList() const {
    const std::string chosen = ShippedSetting("test_store_currency"),
                      currency = chosen.empty() ? "USD" : chosen;
    std::vector<PriceEntity> prices;
    for (const Game::Product& product : Game::GameData::Instance().ProductList)
        prices.push_back({.skuId = product->SkuId,
                          .price_amount_micros = product->Price * Decimal(1'000'000),
                          .price = Fmt("{0}{1}", IAPManager::SymbolOf(currency), product->Price),
                          .price_currency_code = currency});
    return JSon::Serialize(prices);
}

// ---- buying

void SandboxBilling::BuyProduct(const std::string& productId) {
    // Who has paid and not received must not pay again.
    const auto earlier = std::ranges::find_if(orders, [&](const OrderEntity& order) {
        return order.productId == productId && order.purchaseState != Consumed;
    });
    // A Paid order is confirmed again without a sheet, and an Owned one is refused. Consumed
    // orders were passed over in the search, so those goods can be bought anew.
    if (earlier != orders.end() && earlier->purchaseState == Paid) return Confirm(*earlier);
    if (earlier != orders.end()) return callbacks->OnPurchaseFailed(productId, "7", "It is owned already");
    // The callback holds its own copy of productId, since the sheet answers long after this call
    // has returned.
    Templates::Create("Store/PurchaseSheet", Game::UIController::Instance()->SpecialContainer())
        .Get<PurchaseSheet>()
        ->Open(productId, [=, this](const std::string& errorCode) { AfterSheet(productId, errorCode); });
}

void SandboxBilling::AfterSheet(const std::string& productId, const std::string& errorCode) {
    // The player's own answer comes first; the faults apply only when he chose to pay.
    if (!errorCode.empty())
        return callbacks->OnPurchaseFailed(productId, errorCode, "The player chose this answer");
    if (Fault == BillingFault::Refuse)
        return callbacks->OnPurchaseFailed(productId, PurchaseSheet::Refused, "The sandbox refuses");
    // Late and Lost both report a failure after 8 seconds and sell after 12. They part in Sell,
    // where Late is confirmed and Lost is merely kept.
    const bool sellsLate = Fault == BillingFault::Late || Fault == BillingFault::Lost;
    if (sellsLate || Fault == BillingFault::TimeOut) {
        Routines::Start(TimeOut(productId, sellsLate), nullptr, nullptr);
        return;
    }
    Sell(productId);
}

// The sku is taken by value: a reference could dangle once the routine is suspended.
Routine SandboxBilling::TimeOut(std::string productId, bool sellsLate) {
    co_await RealSeconds(SecondsToAnswer);
    callbacks->OnPurchaseFailed(productId, "-3", "The sandbox doesn't answer");
    if (!sellsLate) co_return;
    co_await RealSeconds(SecondsTooLate);
    Sell(productId);
}

void SandboxBilling::Sell(const std::string& productId) {
    const OrderEntity order{.orderId = NewId(),
                            .packageName = "sandbox",
                            .productId = productId,
                            .purchaseTime = ExtensionHelper::ToDatetimeStr(GameContext::Now()),
                            .purchaseState = Paid,
                            .purchaseToken = NewId()};
    // The order is in the ledger before the game hears of it, so a game killed in between gets it
    // at the next start. A forged sale skips the ledger and leaves no order behind.
    if (Fault != BillingFault::Forged && !Keep(order))
        return callbacks->OnPurchaseFailed(productId, PurchaseSheet::Refused, "The ledger can't be written");
    // The order stays Paid in the ledger, where ReportOrders finds it at the next set-up.
    if (Fault == BillingFault::Lost) return;
    Confirm(order);
    // The same order id both times, so the receiver has to recognise the repeat.
    if (Fault == BillingFault::Twice) Confirm(order);
}

// Nobody pays for what the store would forget.
bool SandboxBilling::Keep(const OrderEntity& order) {
    // Save writes the whole list, so the order must be in it first; if the write fails it is taken
    // out again, and memory matches the file.
    orders.push_back(order);
    if (Guard(LogTag, [&] { Save(); })) return true;
    orders.pop_back();
    return false;
}

void SandboxBilling::Confirm(const OrderEntity& order) {
    const std::string receipt = JSon::Serialize(order);
    // For a forged receipt another text is signed, so the check below fails and the purchase ends
    // as a failure.
    const std::string signature = Cloud::SignReceipt(Fault == BillingFault::Forged ? "another" : receipt);
    if (!IsSigned(receipt, FromBase64(signature), publicKey))
        return callbacks->OnPurchaseFailed(order.productId, "-1003", "The receipt bears no valid signature");
    callbacks->OnPurchaseSucceed(order.productId, receipt, order.orderId);
}

void SandboxBilling::Consume(const std::string& orderId) {
    const auto order = std::ranges::find(orders, orderId, &OrderEntity::orderId);
    // Unknown orders and those settled before are ignored, so a repeated Consume changes nothing
    // and sends no callback.
    if (order == orders.end() || order->purchaseState != Paid) return;
    const std::string productId = order->productId;
    // Whatever isn't listed as unconsumable becomes Consumed, so SetUnconsumableSkus has to be
    // called before orders are settled.
    order->purchaseState = unconsumables.contains(productId) ? Owned : Consumed;
    Save();
    callbacks->OnProductConsumeFinished(productId, "0");
}

// Writes the full ledger each time, Consumed orders included.
void SandboxBilling::Save() const {
    std::filesystem::create_directories(LedgerFile().parent_path());
    WriteFileAtomically(LedgerFile(), JSon::Serialize(orders));
}

}  // namespace Pellam::IAP

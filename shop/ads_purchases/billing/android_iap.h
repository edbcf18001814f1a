/*
 * Declares the link between the game and a billing helper. Calls go down through the owned helper,
 * and its reports come back through the overridden callbacks and leave as events. The helper gets
 * a reference to this object in Initial, so the object has to stay in place for as long as the
 * helper may report.
 */
#pragma once

#include <memory>
#include <mutex>
#include <optional>

#include "game/data/tables/game_data.h"
#include "shop/ads_purchases/billing/billing_helper.h"
#include "shop/ads_purchases/billing/iap_event.h"

namespace Pellam::IAP {

// The bridge to the billing helper: what that reports becomes events for the game.
class AndroidIAP final : public BillingCallbacks {
public:
    explicit AndroidIAP(std::unique_ptr<BillingHelper> helper) : iabHelpr(std::move(helper)) {}

    IAP::IAPEvent IAPEvent;

    void Initial(const std::vector<Game::Product>& list, const std::string& key);
    // Needs both: Initial has gone through without an exception, and the helper says that its own
    // set-up is done. Between the two, purchases aren't possible yet.
    bool IsInitialized() const { return IsInitial && iabHelpr->HasSetup(); }
    void BuyProduct(const std::string& source, const std::string& productId);
    void Consume(const std::string& orderId) { iabHelpr->Consume(orderId); }
    std::optional<PriceEntity> GetProductInformation(const std::string& skudId) const;

    void OnIabSetupFinish(const std::string& error) override;
    void OnPurchaseFailed(const std::string& productId, const std::string& errorCode,
                          const std::string& errorMsg) override;
    void OnPurchaseSucceed(const std::string& productId, const std::string& receipt,
                           const std::string& transactionIdentifier) override;
    void OnProductConsumeFinished(const std::string& productId, const std::string& result) override;
    void OnProductsRetrieved(const std::string& products) override;
    void OnPurchasedRetrieved(const std::string& purchases) override;

private:
    std::string TakeSource();

    const std::unique_ptr<BillingHelper> iabHelpr;
    bool IsInitial = false;
    // Guards Source, which the buyer writes and the helper's reports take.
    std::mutex lock;  // the helper calls back on threads of its own
    // Null until the first price list arrives.
    std::shared_ptr<const std::vector<PriceEntity>> productList;
    std::string Source;  // the popup whose purchase is under way
};

}  // namespace Pellam::IAP

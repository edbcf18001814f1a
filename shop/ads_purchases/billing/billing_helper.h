#pragma once

#include <string>

namespace Pellam::IAP {

// What the billing helper reports, from any thread. Lists are JSON.
struct BillingCallbacks {
    virtual ~BillingCallbacks() = default;
    virtual void OnIabSetupFinish(const std::string& error) = 0;  // "0" means success
    virtual void OnPurchaseFailed(const std::string& productId, const std::string& errorCode,
                                  const std::string& errorMsg) = 0;
    virtual void OnPurchaseSucceed(const std::string& productId, const std::string& receipt,
                                   const std::string& transactionIdentifier) = 0;
    virtual void OnProductConsumeFinished(const std::string& productId, const std::string& result) = 0;
    virtual void OnProductsRetrieved(const std::string& products) = 0;
    virtual void OnPurchasedRetrieved(const std::string& purchases) = 0;
};

// Takes the money: the way to a store outside the game. After its set-up it reports every order again that
// has been paid and not been consumed.
class BillingHelper {
public:
    virtual ~BillingHelper() = default;
    // Skus are a list in which each ends with a comma.
    virtual void SetConsumableSkus(const std::string& skus) = 0;
    virtual void SetUnconsumableSkus(const std::string& skus) = 0;
    virtual void Init(BillingCallbacks& callbacks, const std::string& publicKey) = 0;
    virtual bool HasSetup() const = 0;
    virtual void BuyProduct(const std::string& productId) = 0;
    virtual void Consume(const std::string& orderId) = 0;
};

}  // namespace Pellam::IAP

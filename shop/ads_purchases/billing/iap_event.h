#pragma once

#include <string>
#include <vector>

#include "engine/basics/event.h"
#include "framework/core/result_entity.h"
#include "shop/ads_purchases/billing/purchase_records.h"

namespace Pellam::IAP {

// What becomes of purchases. It is told from any thread and heard on the main one, a moment later.
class IAPEvent {
public:
    Engine::Event<> OnInitializedSuccessfully;
    Engine::Event<const std::string& /*describe*/, const std::string& /*error*/> OnInitializedFailed;
    // The goods have been granted by then.
    Engine::Event<const PurchaseSuccessEntity&> OnProductPurchased;
    Engine::Event<const ResultEntity&> OnProductPurchasedFailed;  // `Data` is the sku
    Engine::Event<> OnInitialPriceCompleted;
    Engine::Event<const std::vector<OrderEntity>&> OnPurchasedRetrieved;

    void InitialSuccess();
    void InitalFailed(const std::string& describe, const std::string& error);
    void PurchaseSuccess(const PurchaseSuccessEntity& entity);
    void PurchaseFailed(const ResultEntity& res);
    void InitialPriceCompleted();
    void PurchasedRetrieved(const std::vector<OrderEntity>& orders);
};

}  // namespace Pellam::IAP

#pragma once

#include <set>

#include "engine/basics/named_enum.h"
#include "engine/motion/routine.h"
#include "shop/ads_purchases/billing/billing_helper.h"
#include "shop/ads_purchases/billing/purchase_records.h"

namespace Pellam::IAP {

// How the sandbox fails. Refuse: no sale. TimeOut: no answer, no sale. Late: a sale that is confirmed only
// after the time-out. Lost: one that is confirmed only at the next start. Twice: it confirms two times.
// Forged: the receipt bears no valid signature. NoSetup: the store can't be reached.
NAMED_ENUM(BillingFault, None, Refuse, TimeOut, Late, Lost, Twice, Forged, NoSetup)

// A store that takes no money, and says so. It keeps its orders in a file that outlives the player's folder,
// as a real one would.
class SandboxBilling final : public BillingHelper {
public:
    inline static BillingFault Fault = BillingFault::None;

    SandboxBilling();

    void SetConsumableSkus(const std::string& skus) override;
    void SetUnconsumableSkus(const std::string& skus) override;
    void Init(BillingCallbacks& callbacks, const std::string& publicKey) override;
    bool HasSetup() const override { return hasSetup; }
    void BuyProduct(const std::string& productId) override;
    void Consume(const std::string& orderId) override;

private:
    enum State { Paid, Owned, Consumed };

    Engine::Routine SetUp();
    void ReportOrders();
    std::string PriceList() const;
    void AfterSheet(const std::string& productId, const std::string& errorCode);
    void Sell(const std::string& productId);
    Engine::Routine TimeOut(std::string productId, bool sellsLate);
    bool Keep(const OrderEntity& order);
    void Confirm(const OrderEntity& order);
    void Save() const;

    std::set<std::string> consumables, unconsumables;
    std::vector<OrderEntity> orders;
    BillingCallbacks* callbacks = nullptr;
    std::string publicKey;
    bool hasSetup = false, setsUp = false;
};

}  // namespace Pellam::IAP

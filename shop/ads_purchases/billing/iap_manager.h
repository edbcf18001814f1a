#pragma once

#include <map>
#include <memory>

#include "framework/core/single_instance.h"
#include "game/data/tables/game_data.h"
#include "shop/ads_purchases/billing/android_iap.h"

namespace Pellam::IAP {

// The purchase service: knows what things cost where the player lives, and takes orders to the billing.
// Popups sell through a Checkout.
class IAPManager final : public SingleInstanceBase<IAPManager> {
public:
    std::map<std::string, LocalPriceInfo> LocalPriceInfoSet;  // by sku

    IAP::IAPEvent& IAPEvent() { return Store().IAPEvent; }
    bool IsInitialized() const { return IAPStore && IAPStore->IsInitialized(); }
    // Again and again, until it is set up.
    void Initial(const std::vector<Game::Product>& productList, const std::string& IAPKey);

    // Answers with an event. `sourceId` is the popup that asks.
    void BuyProduct(const std::string& sourceId, const std::string& skudId);
    // Once the goods are saved: the order is settled, and is not reported again.
    void Consume(const std::string& orderId) { Store().Consume(orderId); }

    // None when nobody has told its price yet.
    const LocalPriceInfo* GetProductLocalPrice(const std::string& skudId);
    // Empty for those whose prices the game doesn't show.
    static std::string SymbolOf(const std::string& currencyCode);

private:
    AndroidIAP& Store();
    void OnInitialPriceCompleted();
    void LoadLocalPrice();
    void SaveData() const;

    std::unique_ptr<AndroidIAP> IAPStore;
};

}  // namespace Pellam::IAP

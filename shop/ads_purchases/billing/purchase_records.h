#pragma once

#include <string>

#include "engine/basics/record.h"

namespace Pellam::IAP {

// A price as the billing helper tells it.
struct PriceEntity {
    std::string skuId;
    Engine::Decimal price_amount_micros;  // in the store's currency, times a million
    std::string price;                    // as the store writes it
    std::string price_currency_code;
    RECORD(skuId, price_amount_micros, price, price_currency_code)
};

// An order that the billing helper still holds.
struct OrderEntity {
    std::string orderId;
    std::string packageName;
    std::string productId;
    std::string purchaseTime;
    int purchaseState = 0;
    std::string purchaseToken;  // secret
    RECORD(orderId, packageName, productId, purchaseTime, purchaseState, purchaseToken)
};

struct PurchaseSuccessEntity {
    std::string OrderId;
    std::string SkuId;
    std::string Receipt;  // secret
    std::string Source;   // the popup that asked for it; empty when none of this run did
};

struct LocalPriceInfo {
    std::string SkudId;
    Engine::Decimal LocalPrice;
    std::string LocalPriceString;
    std::string CurrencyCode;
    std::string CurrencySymbol;
    bool RemoveAds = false;
    RECORD(SkudId, LocalPrice, LocalPriceString, CurrencyCode, CurrencySymbol, RemoveAds)

    std::string ToString() const {
        return Engine::Fmt(
            "Id:{0},Price:{1},Price String:{2},Currency Code:{3},Currency Symbol:{4},Remove Ads:{5}", SkudId,
            LocalPrice, LocalPriceString, CurrencyCode, CurrencySymbol, RemoveAds);
    }
};

}  // namespace Pellam::IAP

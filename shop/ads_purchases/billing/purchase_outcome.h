#pragma once

#include "framework/core/result_entity.h"
#include "game/data/tables/game_data.h"
#include "shop/ads_purchases/billing/purchase_records.h"

// How a purchase ends for the player.
namespace Game::CommHelper {

// Grants an order once, whoever reports it and however often. The goods, the message to the offers and the
// order's id are kept in one write; only then is the order settled.
void DealWhenPurchaseSuccess(const IAP::ProductEntity& product, const IAP::PurchaseSuccessEntity& res);
void DealPurchaseFailed(const IAP::ProductEntity& entity, const ResultEntity& res, const std::string& type);
// Nobody pays for nothing, or nothing for something.
bool IsWorthSelling(const IAP::ProductEntity& product);
// Names are keys, or the text itself.
std::string GetProductText(const std::string& tag);
// The store's own price where its currency is known, else the catalogue's in US dollars.
IAP::LocalPriceInfo GetLocalPrice(const IAP::ProductEntity& product);

}  // namespace Game::CommHelper

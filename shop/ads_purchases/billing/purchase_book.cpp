/*
 * Keeps two records in the save: the last offer promised for each sku, and the ids of granted
 * orders. Promise saves at once, while Grant changes memory alone, so its caller must save the id
 * together with the goods. Initial has to run first, or the answers lack what earlier runs stored.
 */
#include "shop/ads_purchases/billing/purchase_book.h"

#include <algorithm>

#include "framework/core/storage/save_manager.h"

namespace Game {

namespace {

template <class T>
void Read(const ValueMap& record, const char* key, T& target) {
    const auto value = record.find(key);
    if (value == record.end()) return;
    // Guarded key by key, so that one unreadable value doesn't cost the other.
    Guard("PurchaseBook", [&] { ReadValue(value->second, target); });
}

}  // namespace

void PurchaseBook::Initial() {
    SaveManager::Instance().Register(*this);
    const ValueMap* record = SaveManager::Instance().LoadSave(*this);
    if (!record) return;
    Read(*record, "Promised", promised);
    Read(*record, "Granted", granted);
}

void PurchaseBook::Promise(const IAP::ProductEntity& product) {
    promised[product.SkuId] = product;
    SaveManager::Instance().Save();
}

Product PurchaseBook::Promised(const std::string& sku) const {
    const auto product = promised.find(sku);
    // A copy, which a later Promise for the same sku doesn't change.
    if (product != promised.end()) return std::make_shared<IAP::ProductEntity>(product->second);
    const auto known = GameData::Instance().GetProducts(
        [&](const IAP::ProductEntity& candidate) { return candidate.SkuId == sku; });
    return known.empty() ? nullptr : known.front();
}

bool PurchaseBook::HasGranted(const std::string& orderId) const {
    return std::ranges::count(granted, orderId) > 0;
}

std::optional<ValueMap> PurchaseBook::GetSaveData() {
    return ValueMap{{"Promised", ToValue(promised)}, {"Granted", ToValue(granted)}};
}

}  // namespace Game

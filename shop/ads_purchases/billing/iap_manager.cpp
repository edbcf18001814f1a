/*
 * Starts the store, sends purchases to it and keeps a local price for each sku. Initial registers
 * the products, fills in prices from the cache file and only then starts the store. When the
 * store's own prices arrive they overwrite the cached ones, and the whole set is saved for the
 * next start.
 */
#include "shop/ads_purchases/billing/iap_manager.h"

#include "engine/platform/paths.h"
#include "framework/core/json.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "shop/ads_purchases/billing/sandbox/sandbox_billing.h"

namespace Pellam::IAP {

namespace {

constexpr auto LogTag = "IAPManager";

const std::map<std::string, std::string> CurrencyCodeMapping{
    {"CNY", "CN¥"}, {"HKD", "HK$"}, {"TWD", "TW$"}, {"EUR", "€"},   {"GBP", "￡"},
    {"AUD", "AU$"}, {"SGD", "SG$"}, {"ZAR", "R"},   {"KRW", "KR₩"}, {"JPY", "JP¥"},
    {"SEK", "kr"},  {"CHF", "CHF"}, {"NZD", "NZ$"}, {"CAD", "CA$"},
};

std::filesystem::path PriceFile() {
    return Paths::Persistent() / "pd";
}

}  // namespace

AndroidIAP& IAPManager::Store() {
    // Made on first use. The price listener is added together with the store, so it is attached
    // once.
    if (!IAPStore) {
        IAPStore = std::make_unique<AndroidIAP>(std::make_unique<SandboxBilling>());
        IAPStore->IAPEvent.OnInitialPriceCompleted += [this] { OnInitialPriceCompleted(); };
    }
    return *IAPStore;
}

void IAPManager::Initial(const std::vector<Game::Product>& productList, const std::string& IAPKey) {
    // A repeated call does nothing once the store is ready, and an empty list starts nothing.
    if (IsInitialized() || productList.empty()) return;
    Log::Info(LogTag, "正在初始化IAP...");
    for (const Game::Product& product : productList) {
        // Keeps an entry that an earlier price lookup may have loaded from the cache; only the sku
        // and RemoveAds are renewed from the product table.
        LocalPriceInfo& price = LocalPriceInfoSet[product->SkuId];
        price.SkudId = product->SkuId;
        price.RemoveAds = product->RemoveAds;
    }
    LoadLocalPrice();
    Store().Initial(productList, IAPKey);
}

void IAPManager::BuyProduct(const std::string& sourceId, const std::string& skudId) {
    Log::Info(LogTag, "[来源:" + sourceId + "]正在购买商品:" + skudId + "..");
    if (!IsInitialized()) {
        Log::Warn(LogTag, "IAP未初始化");
        ResultEntity result;
        result.Data = skudId;
        result.Remark = sourceId;
        // The refusal takes the same way as a failure in the store, with the sku in Data, so a
        // waiting checkout recognises it and ends.
        return IAPEvent().PurchaseFailed(result.SetValue(false, "IAP未初始化", ErrorCode::UnInitial));
    }
    if (!LocalPriceInfoSet.contains(skudId)) Log::Error(LogTag, "商品[" + skudId + "]不存在");
    Store().BuyProduct(sourceId, skudId);
}

// ---- prices

const LocalPriceInfo* IAPManager::GetProductLocalPrice(const std::string& skudId) {
    // A lookup before Initial still finds the prices of the last run. The result points into the
    // set, and is null for an unknown sku.
    if (LocalPriceInfoSet.empty()) LoadLocalPrice();
    const auto price = LocalPriceInfoSet.find(skudId);
    return price == LocalPriceInfoSet.end() ? nullptr : &price->second;
}

std::string IAPManager::SymbolOf(const std::string& currencyCode) {
    const auto symbol = CurrencyCodeMapping.find(currencyCode);
    return symbol == CurrencyCodeMapping.end() ? "" : symbol->second;
}

void IAPManager::OnInitialPriceCompleted() {
    for (auto& [sku, info] : LocalPriceInfoSet) {
        // A product that the store doesn't list keeps the price it had, perhaps from the cache.
        if (const auto live = Store().GetProductInformation(sku)) {
            // The store counts in millionths: 1990000 becomes 1.99. Decimal keeps the division
            // exact.
            info.LocalPrice = live->price_amount_micros / Decimal(1'000'000);
            info.LocalPriceString = live->price;
            info.CurrencyCode = live->price_currency_code;
            // A currency without an entry in the table, such as USD, leaves the symbol as it was.
            if (const std::string symbol = SymbolOf(info.CurrencyCode); !symbol.empty())
                info.CurrencySymbol = symbol;
        }
        Log::Info(LogTag, "[" + sku + "]:" + info.ToString());
    }
    SaveData();
    Log::Info(LogTag, "本地化价格初始化完成");
}

void IAPManager::LoadLocalPrice() {
    try {
        const std::string text = FileHelper::ReadBinary(PriceFile(), true).value_or("");
        if (text.empty()) return;
        Log::Info(LogTag, "从缓存加载商品本地化价格信息," + text);
        // The text is parsed completely before the set is touched, so a broken file changes
        // nothing.
        const auto cached = JSon::Deserialize<std::map<std::string, LocalPriceInfo>>(text);
        for (const auto& [sku, info] : cached) {
            // A sku not yet known is taken over whole. A known one keeps its price if it has one;
            // otherwise it gets only the price and its text, so RemoveAds still follows the
            // product table.
            LocalPriceInfo& known = LocalPriceInfoSet.try_emplace(sku, info).first->second;
            if (!known.LocalPriceString.empty()) continue;
            known.LocalPrice = info.LocalPrice;
            known.LocalPriceString = info.LocalPriceString;
        }
        Log::Info(LogTag, "从缓存加载了{0}条商品本地化价格信息", cached.size());
    } catch (const std::exception& error) {
        Log::Error(LogTag, error.what());
    }
}

// A failed save is only logged. The prices stay in memory, and the next start finds the older
// cache or none.
void IAPManager::SaveData() const {
    try {
        FileHelper::SaveBinary(PriceFile(), JSon::Serialize(LocalPriceInfoSet), true);
    } catch (const std::exception& error) {
        Log::Error(LogTag, error.what());
    }
}

}  // namespace Pellam::IAP

/*
 * Builds the in-app purchase list and applies the player's grades to it. InitialIap turns the
 * built-in rows into shared entities, drops those the player can no longer buy, then fills the
 * rest from IapConf at the current StoreGrade. CheckData sets that grade, so it has to run before
 * InitialIap for the amounts to match the player's level. GetProduct and GetProducts hand out the
 * same shared entities, so a later refill shows through pointers already given out.
 */
#include <algorithm>

#include "framework/core/reports/log.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"

namespace Game {

using IAP::ProductType;

namespace {

constexpr auto LogTag = "GameData";

// The two flags come last and have defaults, so a row names them only when it differs. Setting
// isBoughtOnce means spelling out isShownOnStore as well.
struct BuiltInProduct {
    const char *id, *name, *image;
    ProductType type;
    const char* price;
    bool isShownOnStore = true, isBoughtOnce = false;
};
// Each id needs a row in IapConf with at least one detail, or FillFromTables takes the product off
// the store.
constexpr BuiltInProduct BuiltInProducts[] = {
    {"combi_offer_1", "Small Bundle", "GiftPackage1", ProductType::Combi, "4.99"},
    {"combi_offer_2", "Big Bundle", "GiftPackage2", ProductType::Combi, "7.99"},
    {"combi_offer_3", "Super Bundle", "GiftPackage3", ProductType::Combi, "14.99"},
    {"combi_offer_4", "Huge Bundle", "GiftPackage4", ProductType::Combi, "25.99"},
    {"combi_offer_5", "Mega Bundle", "GiftPackage5", ProductType::Combi, "39.99"},
    {"combi_offer_6", "Mega Bundle", "GiftPackage6", ProductType::Combi, "46.99"},
    {"deal_offer_1", "", "Coins3", ProductType::Single, "10.99"},
    {"deal_offer_2", "", "Coins5", ProductType::Single, "18.99"},
    {"starter_package_1", "Starter Kit", ResPath::GiftPackageDefaultImage, ProductType::StarterPackage,
     "1.99", false},
    {GameData::RemoveAdsProductId, "txtProduct_remove_ads", "RemoveAds", ProductType::Single, "2.99", true,
     true},
    {GameData::PiggyBankProductId, "txtPiggyBank", "PiggyBank", ProductType::PiggyBank, "4.99", false},
    {GameData::GoldPassProductId, "txtMonthlyPass_GoldPass", "GoldPass", ProductType::GoldPass, "9.99",
     false},
    {GameData::StarterProductId, "txtStarterPack", "StarterPackage", ProductType::IndependentPackage, "1.99",
     false},
    {GameData::WelcomeProductId, "txtWelcomePack", "WelcomePackage", ProductType::IndependentPackage, "4.99",
     false},
};

// IsConsumable and ProductCagetory both derive from isBoughtOnce, so they cannot disagree: the
// remove-ads row gets false and OnTime, the others true and MultiTimes.
Product MakeProduct(const BuiltInProduct& source) {
    auto product = std::make_shared<IAP::ProductEntity>();
    product->ProductId = product->SkuId = source.id;
    product->ProductName = source.name;
    product->ImageName = source.image;
    product->ProductType = source.type;
    product->Price = Decimal::Parse(source.price).value();
    product->IsShowOnStore = source.isShownOnStore;
    product->IsConsumable = !source.isBoughtOnce;
    product->ProductCagetory =
        source.isBoughtOnce ? IAP::ProductCagetory::OnTime : IAP::ProductCagetory::MultiTimes;
    product->RemoveAds = product->ProductId == GameData::RemoveAdsProductId;
    return product;
}

}  // namespace

// Works from the last passed level: at level 6, passed is 5, so entries up to level 5 set the
// grades and only those of level 5 itself are returned. With no entry for that level the result is
// empty.
std::vector<AdditionalEntity> GameData::CheckData() {
    const int passed = UserInfo::Instance().Level() - 1;
    for (const auto& [level, items] : LevelAdditional) {
        // Stopping here relies on LevelAdditional running in ascending level order. The same order
        // lets a later level's grade replace an earlier one, as the last match wins, not the
        // highest.
        if (level > passed) break;
        for (const AdditionalEntity& item : items) {
            if (item.Type == AdditionalType::IncreaseStoreGrade) StoreGrade = item.RelationId;
            if (item.Type == AdditionalType::IncreaseToolGrade) BoosterToolGrade = item.RelationId;
        }
    }
    Log::Info(LogTag, "当前商店等级:{0},当前增强道具等级:{1}", StoreGrade, BoosterToolGrade);
    const auto now = LevelAdditional.find(passed);
    return now == LevelAdditional.end() ? std::vector<AdditionalEntity>() : now->second;
}

// The list is built only while empty, so a repeated call keeps the entities and just prunes and
// refills them.
void GameData::InitialIap() {
    if (ProductList.empty()) {
        Log::Info(LogTag, "初始化内购商品");
        for (const BuiltInProduct& product : BuiltInProducts) ProductList.push_back(MakeProduct(product));
    }
    RemoveUnpurchasableProduct();
    for (const Product& product : ProductList) FillFromTables(*product);

    // This follows the fill because FillFromTables can clear IsShowOnStore, and the value set here
    // has to be the final one. starter_package_1, hidden by default, thus becomes a visible Combi.
    if (!ConfigHelper::Instance().ShowAllPackageOnStore) return;
    for (const Product& product : ProductList) {
        if (product->ProductType != ProductType::StarterPackage &&
            product->ProductType != ProductType::DailyPackage)
            continue;
        product->ProductType = ProductType::Combi;
        product->ProductCagetory = IAP::ProductCagetory::MultiTimes;
        product->IsShowOnStore = true;
        Log::Info(LogTag, "修改商品[" + product->ProductId + "类型为折扣商品且可以在商店展示");
    }
}

// Clears IsShowOnStore on failure but never sets it, so a hidden product stays hidden here.
void GameData::FillFromTables(IAP::ProductEntity& product) {
    const auto row = IapConf.find(product.ProductId);
    if (row == IapConf.end()) {
        product.IsShowOnStore = false;
        Log::Error(LogTag, "商品[" + product.ProductId + "]不存在");
        return;
    }
    const auto& details = row->second.Detail;
    if (details.empty()) {
        product.IsShowOnStore = false;
        Log::Error(LogTag, "找不到商品[{0}]等级[{1}]相应的配置", product.ProductId, StoreGrade);
        return;
    }
    auto detail = details.find(StoreGrade);
    if (detail == details.end()) {
        Log::Error(LogTag, "找不到商品[{0}]等级[{1}]相应的配置", product.ProductId, StoreGrade);
        // Uses the last configured grade when the wanted one is absent. std::prev needs a
        // non-empty container, which the check above ensures.
        detail = std::prev(details.end());
    }
    product.Label = row->second.Label;
    product.Discount = row->second.Discount;
    product.Coins = detail->second.Coins;
    product.Tools = detail->second.Tools;
}

void GameData::RemoveUnpurchasableProduct() {
    Log::Info(LogTag, "正在从列表移除不可购买的商品..");
    const UserInfo& user = UserInfo::Instance();
    std::erase_if(ProductList, [&](const Product& product) {
        const std::string& id = product->ProductId;
        if (user.HasPurchase(id)) {
            // Having bought a consumable does not stop it being sold again.
            if (product->IsConsumable) return false;
            if (product->RemoveAds) Log::Info(LogTag, "已购买去除广告");
            Log::Info(LogTag, "商品" + id + "已购买过,从列表移除");
            return true;
        }
        // Ad removal may also have come with another purchase, in which case the separate product
        // has nothing left to offer even though its own id was never bought.
        if (id != RemoveAdsProductId || !user.RemoveAds) return false;
        Log::Info(LogTag, "已购买商品中包含去除广告,因此不再单独展示去除广告商品,商品" + id + "(" +
                              product->SkuId + ")从列表移除");
        return true;
    });
}

// Gives nullptr for an unknown id, which includes products already pruned from the list.
Product GameData::GetProduct(const std::string& productId) const {
    const auto product =
        std::ranges::find_if(ProductList, [&](const Product& each) { return each->ProductId == productId; });
    return product == ProductList.end() ? nullptr : *product;
}

std::vector<Product> GameData::GetProducts(
    const std::function<bool(const IAP::ProductEntity&)>& where) const {
    std::vector<Product> products;
    std::ranges::copy_if(ProductList, std::back_inserter(products),
                         [&](const Product& product) { return where(*product); });
    return products;
}

}  // namespace Game

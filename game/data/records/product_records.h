/*
 * Describes what the store and the offers sell. ProductEntity is the product itself with its
 * price, contents and period, while IapConf holds contents that vary with the store grade; both
 * carry a ProductId by which they can be matched.
 */
#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/basics/record.h"
#include "game/data/records/reward_type.h"

namespace Pellam::IAP {

NAMED_ENUM(ProductType, Single, Combi, StarterPackage, DailyPackage, PiggyBank, IndependentPackage, GoldPass)
NAMED_ENUM(ProductCagetory, OnTime, MultiTimes, Subscribe)
NAMED_ENUM(DisplayModeWhenPurchase, Default, Popup)
NAMED_ENUM(IapLabel, None, Hot, Most)

// Something the store or an offer sells.
struct ProductEntity {
    std::string ProductId;
    std::string SkuId;
    std::string ProductName;
    // The qualifier is needed because the member has the same name as its type and hides it inside
    // the struct.
    IAP::ProductType ProductType = IAP::ProductType::Single;
    IAP::ProductCagetory ProductCagetory = IAP::ProductCagetory::MultiTimes;
    bool IsShowOnStore = true;
    bool IsConsumable = true;
    Engine::Decimal Price;  // US dollars
    int Coins = 0;
    bool RemoveAds = false;
    IapLabel Label = IapLabel::None;
    std::string Describe;
    int Discount = 0;  // per cent
    std::string ImageName;
    Game::Rewards Tools;
    IAP::DisplayModeWhenPurchase DisplayModeWhenPurchase = IAP::DisplayModeWhenPurchase::Default;
    std::string PopupId;
    // Either end may be absent on its own; no value means that no date is given.
    std::optional<Engine::DateTime> BeginTime;
    std::optional<Engine::DateTime> EndTime;

    // Names all the fields above in their order, so a new field belongs here too.
    RECORD(ProductId, SkuId, ProductName, ProductType, ProductCagetory, IsShowOnStore, IsConsumable, Price,
           Coins, RemoveAds, Label, Describe, Discount, ImageName, Tools, DisplayModeWhenPurchase, PopupId,
           BeginTime, EndTime)
};

// What a product holds at one store grade.
struct IapDetailConf {
    int Level = 0;
    int Coins = 0;
    Game::Rewards Tools;
};

struct IapConf {
    std::string ProductId;
    IapLabel Label = IapLabel::None;
    int Discount = 0;
    std::map<int, IapDetailConf> Detail;  // by store grade
};

}  // namespace Pellam::IAP

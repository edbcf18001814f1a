#pragma once

#include "engine/basics/event.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/data/tables/game_data.h"
#include "shop/offers/offer.h"

namespace Game {

namespace PageId {
inline constexpr auto GiftPackagePopup = "GiftPackagePopup";
}

struct GiftPackageParameters {
    int CoinThreshold = 0;
    int Interval = 0;
    double ValidTime = 0;
    std::string ImageUri;
};

NAMED_ENUM(GiftPackageType, None, NewUser, OneTime, Special)

// One package at a time that is on offer for some hours: a themed one that the remote configuration brings,
// one for newcomers, or one of the day.
class GiftPackageManager final : public Offer,
                                 public ISaveable,
                                 public SingleInstanceBase<GiftPackageManager> {
public:
    struct GiftPackageContext {
        std::optional<IAP::ProductEntity> CurrentGiftPackage;
        GiftPackageType CurrentGiftPackageType = GiftPackageType::None;
        bool HasShowNewUserGiftPackage = false;
        int GiftPackageIndex = -1;  // among those that could be chosen
        DateTime LastShowGiftPackageTime;
        bool HasPopup = false;   // it has been seen, and stands in the store
        bool IsRunning = false;  // its time runs
        RECORD(CurrentGiftPackage, CurrentGiftPackageType, HasShowNewUserGiftPackage, GiftPackageIndex,
               LastShowGiftPackageTime, HasPopup, IsRunning)
    };

    GiftPackageContext Context;
    std::vector<IAP::ProductEntity> SpecialProductList;
    Event<> AfterOver;

    void Start() override;
    void Initial(const GiftPackageParameters& parameters);
    bool HasStart() const { return hasStart; }
    // From the remote configuration.
    void ParseGiftPackage(const std::string& json);

    void Begin();
    void ShowGiftPackage();
    void Over();
    void AfterPurchase();
    Product Current() const;

    std::string SaveId() const override { return "GiftPackageManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    void Choose();
    void LoadOnce();
    bool IsStillGood();
    void ForgetOldSpecials();
    bool ChooseSpecial();
    void ChooseNewUser();
    void ChooseOneTime();
    void PutOnOffer(const IAP::ProductEntity& source, GiftPackageType type, double hours);
    void PutIntoStore();
    void FetchPictures() const;

    GiftPackageParameters Parameters;
    bool hasStart = false, hasShowInSeesion = false, hasLoaded = false, isStarting = false;
};

}  // namespace Game

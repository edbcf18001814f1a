#pragma once

#include "engine/basics/event.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "shop/offers/offer.h"

namespace Game {

namespace PageId {
inline constexpr auto StarterPackagePopup = "StarterPackagePopup",
                      WelcomePackagePopup = "WelcomePackagePopup";
}

// The starter pack, a single product, and the welcome pack: two gifts around one product, for 99 hours.
// Nothing offers them by itself.
class IndependentPackageManager final : public Offer,
                                        public ISaveable,
                                        public SingleInstanceBase<IndependentPackageManager> {
public:
    enum Gift { First = 1, Second };  // the second after a purchase only

    struct IndependentPackageContext {
        DateTime LastShowStarterPackTime;
        int ShowStarterPackCount = 0;
        DateTime WelcomePackEndTime;
        bool LastHasPurchase = false;
        std::vector<int> CollectedIndex;
    };

    IndependentPackageContext Context;
    Event<> Over;

    void Start() override;
    void ShowStarterPack();
    void StartWelcomePack();
    bool HasStartWelComePack() const;
    bool HasCollected(int gift) const;
    void CollectFreeReward(int gift);
    void OverWelcomePack();

    std::string SaveId() const override { return "IndependentPackageManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    void LoadSave();
    void CheckWelcomePackStatus();

    bool HasStart = false;
};

}  // namespace Game

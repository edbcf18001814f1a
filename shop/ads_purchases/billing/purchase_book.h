#pragma once

#include <vector>

#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/data/tables/game_data.h"

namespace Game {

// Which orders the player has got the goods of, and what was on offer when he paid. It is saved in one write
// with the goods, so that an order brings them once, whenever the game was killed.
class PurchaseBook final : public ISaveable, public SingleInstanceBase<PurchaseBook> {
public:
    // Once, when the player's record has been read.
    void Initial();

    // Before money is taken: the goods are those that the player saw, whatever the catalogue says later.
    void Promise(const IAP::ProductEntity& product);
    // None when nobody ever offered it.
    Product Promised(const std::string& sku) const;

    bool HasGranted(const std::string& orderId) const;
    void Grant(const std::string& orderId) { granted.push_back(orderId); }

    std::string SaveId() const override { return "PurchaseBook"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    std::map<std::string, IAP::ProductEntity> promised;  // by sku
    std::vector<std::string> granted;                    // orders
};

}  // namespace Game

#pragma once

#include <set>

#include "game/data/records/asset_records.h"

namespace Tools {

// The player's story and buildings: everything is bought as soon as it can be paid. It only counts; the
// player's record keeps its stars and gems.
class Town {
public:
    // Pays what pieces and repairs bring.
    void Improve(int stars, int gems);
    // Coins that wait after an hour.
    int Harvest() const;
    // What whole groups of buildings add to one harvest a day.
    int Bonus() const;
    int Repairs() const { return static_cast<int>(repairs.size()); }
    int GemsSpent() const { return gemsSpent; }

private:
    void BuyPieces(int stars);
    bool Repair(int gems);
    bool CanRepair(const Game::AssetTaskEntity& task) const;

    std::set<int> pieces, repairs;
    int starsSpent = 0, gemsSpent = 0;
};

}  // namespace Tools

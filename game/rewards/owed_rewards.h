#pragma once

#include <vector>

#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

// What a popup offers, or is about to, and the player has yet to claim. It is saved together with everything
// else, so neither closing nor killing the game loses it: the next start offers it again.
class OwedRewards final : public ISaveable, public SingleInstanceBase<OwedRewards> {
public:
    // Once, when the pages stand.
    void Initial();
    // For what was won, but is shown only later.
    void Owe(const CollectReward& reward);

    std::string SaveId() const override { return "OwedRewards"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    CollectReward left;  // by the last run
    std::vector<CollectReward> promised;
};

}  // namespace Game

#pragma once

#include <string>
#include <vector>

#include "engine/basics/named_enum.h"
#include "game/data/records/reward_type.h"

// The rows of the tables about the buildings and their repair.
namespace Game {

// A share more income for a group whose parts have reached these levels.
struct AssetIncreaseEntity {
    int Level = 0;
    float Increase = 0;
    Engine::OrderedMap<int, int> Requires;  // detail id, repair level
};

// A part of a building.
struct AssetDetailEntity {
    int AssetDetailId = 0;
    int AssetId = 0;
    Engine::OrderedMap<int, int> Revenues;  // repair level, coins a harvest

    int DefaultRevenue() const { return Revenues.contains(0) ? Revenues.at(0) : 0; }
};

// A group of buildings.
struct AssetEntity {
    int AssetId = 0;
    std::vector<AssetIncreaseEntity> Increases;
    std::vector<AssetDetailEntity> Detail;
};

NAMED_ENUM(AssetTaskUnlockCondition, IllustrationFragment = 1)

// One repair.
struct AssetTaskEntity {
    int TaskId = 0;
    Engine::OrderedMap<AssetTaskUnlockCondition, int> UnlockConditions;
    std::vector<int> PreTaskIds;
    Rewards CompleteConditions;  // its price
    int DestionAssetDetailId = 0;
    int LevelIncrease = 0;

    int Cost(const std::string& type = RewardType::Gem) const {
        return CompleteConditions.contains(type) ? CompleteConditions.at(type) : 0;
    }
};

struct UpgradeEntity {
    int Level = 0;
    int Exp = 0;  // up to the next level
    Game::Rewards Rewards;
};

}  // namespace Game

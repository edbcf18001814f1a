#pragma once

#include "engine/basics/event.h"
#include "engine/graphics/sprite.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/data/records/asset_records.h"
#include "game/story/progress/asset_progress.h"

namespace Game {

// Which buildings the player may repair, which he has repaired, and what they bring him. Everything follows
// from two lists, AssetProgress.
class AssetManager final : public ISaveable, public SingleInstanceBase<AssetManager> {
public:
    Event<const AssetEntity&> AfterUnlock;
    Event<> AfterRepair;

    // Once, when the story stands: some repairs wait for its pieces.
    void Initial();

    const OrderedMap<int, AssetStatus>& UnlockAssets() const { return progress.UnlockAssets; }
    const std::vector<int>& CompletedTaskIds() const { return progress.CompletedTaskIds; }
    // What can be repaired now.
    const std::vector<const AssetTaskEntity*>& CurrentTasks() const { return currentTasks; }

    int CountAffordable() const;  // repairs, the cheapest first

    bool IsUnlocked(int assetId) const { return progress.UnlockAssets.contains(assetId); }
    bool HasCompleted(const AssetTaskEntity& task) const { return HasCompleted(task.TaskId); }
    bool HasRepaired(int assetDetailId) const { return repairLevels.contains(assetDetailId); }
    bool IsActive(const AssetTaskEntity& task) const;
    const AssetTaskEntity* GetTask(int assetDetailId) const;
    bool IsCompleted(int assetId) const;
    bool AllCompleted() const;
    const Sprite* GetTaskIcon(const AssetTaskEntity& task) const;

    void UnlockAsset(int assetId);
    // Its price is paid by whoever asks for it, in the same frame.
    void CompleteTask(const AssetTaskEntity& task);

    // Coins a harvest, without the share that whole groups add.
    int GetAssetTotalIncome(const AssetEntity& asset) const;
    int GetAllAssetsIncome() const;
    // The best step that the repairs have reached; none before the first.
    const AssetIncreaseEntity* CalculateAssetIncrease(const AssetEntity& asset) const;
    float GetAllAssetsIncreaseRatio() const;

    std::string Serialze() const { return progress.ToText(); }
    // An empty or damaged text changes nothing.
    void SynchronizeData(const std::string& content);

    std::string SaveId() const override { return "AssetManager"; }
    std::optional<ValueMap> GetSaveData() override { return ValueMap{{"Data", Serialze()}}; }

private:
    bool HasCompleted(int taskId) const;
    bool IsPossible(const AssetTaskEntity& task) const;
    void CheckTask();
    void CheckData();

    AssetProgress progress;
    OrderedMap<int, int> repairLevels;  // by part of a building
    std::vector<const AssetTaskEntity*> currentTasks;
    bool Initialized = false;
};

}  // namespace Game

/*
 * Works out which repairs are open, which are done and what the buildings earn. The saved state is
 * `progress` alone; CheckTask derives `repairLevels` and `currentTasks` from it and has to run
 * after each change to it. UnlockAsset and CompleteTask do so before they fire their events, so
 * listeners find the new state. The income methods read the levels and the tables and change
 * nothing.
 */
#include "game/story/progress/asset_manager.h"

#include <algorithm>

#include "engine/graphics/pictures.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"
#include "game/story/progress/story_manager.h"

namespace Game {

namespace {

constexpr auto LogTag = "AssetManager";

int AssetOf(const AssetTaskEntity& task) {
    return GameData::Instance().GetAssetDetail(task.DestionAssetDetailId).AssetId;
}

// The pieces of the story that it waits for.
bool StoryAllows(const AssetTaskEntity& task) {
    // A task without such a condition doesn't wait for the story.
    const auto piece = task.UnlockConditions.find(AssetTaskUnlockCondition::IllustrationFragment);
    return piece == task.UnlockConditions.end() || StoryManager::Instance().HasUnlock(piece->second);
}

}  // namespace

void AssetManager::Initial() {
    if (Initialized) return;
    try {
        if (const ValueMap* saved = SaveManager::Instance().LoadSave(*this)) {
            const std::string text = ExtensionHelper::Parse(*saved, "Data", "");
            if (!progress.Read(text)) Log::Error(LogTag, "the saved progress is damaged: {0}", text);
        }
        SaveManager::Instance().Register(*this);
        // CheckData runs CheckTask again only if it opens a building, so this first pass is needed
        // in any case.
        CheckTask();
        CheckData();
        // Set last: after an exception it stays false, and another call tries again.
        Initialized = true;
        Log::Info(LogTag, "资产初始化完成");
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "初始化资产", error);
    }
}

// ---- repairs

bool AssetManager::HasCompleted(int taskId) const {
    return std::ranges::find(progress.CompletedTaskIds, taskId) != progress.CompletedTaskIds.end();
}

bool AssetManager::IsPossible(const AssetTaskEntity& task) const {
    // Three things must hold: the building is open, the story has come far enough, and all earlier
    // tasks are done. A task without earlier ones passes the last test.
    return IsUnlocked(AssetOf(task)) && StoryAllows(task) &&
           std::ranges::all_of(task.PreTaskIds, [this](int id) { return HasCompleted(id); });
}

// Builds both lists from nothing. Two finished tasks on one part with a LevelIncrease of 1 each
// give it level 2, while a part without finished tasks gets no entry, which is what HasRepaired
// looks at. `currentTasks` points into the tables, so those must stay where they are.
void AssetManager::CheckTask() {
    currentTasks.clear();
    repairLevels.clear();
    for (const auto& [detail, tasks] : GameData::Instance().AssetTasks)
        for (const AssetTaskEntity& task : tasks)
            if (HasCompleted(task))
                repairLevels[detail] += task.LevelIncrease;
            else if (IsPossible(task))
                currentTasks.push_back(&task);
    std::vector<int> current;
    for (const AssetTaskEntity* task : currentTasks) current.push_back(task->TaskId);
    Log::Info(LogTag, "已解锁资产,已完成任务:{0},已修复资产明细:{1},当前任务:{2}", Serialze(),
              ExtensionHelper::ToStr(repairLevels), ExtensionHelper::ToStr(current));
}

// A game that ended between a piece of the story and its buildings makes up for it.
void AssetManager::CheckData() {
    for (const auto& [detail, tasks] : GameData::Instance().AssetTasks)
        for (const AssetTaskEntity& task : tasks) {
            // Only tasks with conditions can show that a building is due. Once it is open, further
            // tasks of the same building are passed over here.
            if (task.UnlockConditions.empty() || !StoryAllows(task) || IsUnlocked(AssetOf(task))) continue;
            Log::Warn(LogTag, "资产[{0}]期望已解锁但是未解锁", AssetOf(task));
            UnlockAsset(AssetOf(task));
        }
}

void AssetManager::UnlockAsset(int assetId) {
    const auto& assets = GameData::Instance().Assets;
    // An open or unknown building changes nothing and fires no event, so `at` below finds its
    // entry.
    if (IsUnlocked(assetId) || !assets.contains(assetId)) return;
    Log::Info(LogTag, "解锁资产:{0}", assetId);
    progress.UnlockAssets[assetId] = AssetStatus::UnLock;
    CheckTask();
    AfterUnlock(assets.at(assetId));
}

void AssetManager::CompleteTask(const AssetTaskEntity& task) {
    // A second call for the same task leaves the list as it is, but AfterRepair fires again.
    // Whether the task was open isn't tested here.
    if (!HasCompleted(task)) progress.CompletedTaskIds.push_back(task.TaskId);
    Log::Debug(LogTag, "完成了任务[{0}]", task.TaskId);
    CheckTask();
    AfterRepair();
}

int AssetManager::CountAffordable() const {
    std::vector<int> costs;
    for (const AssetTaskEntity* task : currentTasks) costs.push_back(task->Cost());
    std::ranges::sort(costs);
    int64_t gems = UserInfo::Instance().Gems();
    // With 100 gems and costs of 30, 40 and 50, the rest goes 70, 30, -20, so two are affordable.
    // The costs must be sorted: after the first one that is too much, the rest stays below zero.
    return static_cast<int>(std::ranges::count_if(costs, [&](int cost) { return (gems -= cost) >= 0; }));
}

bool AssetManager::IsActive(const AssetTaskEntity& task) const {
    return std::ranges::find(currentTasks, task.TaskId, &AssetTaskEntity::TaskId) != currentTasks.end();
}

// The first task of the part, whether done or not; null if the part has none in the table.
const AssetTaskEntity* AssetManager::GetTask(int assetDetailId) const {
    const auto tasks = GameData::Instance().AssetTasks.find(assetDetailId);
    return tasks == GameData::Instance().AssetTasks.end() ? nullptr : &tasks->second.front();
}

// Counts the tasks of closed buildings too.
bool AssetManager::AllCompleted() const {
    return std::ranges::all_of(GameData::Instance().AssetTasks, [this](const auto& row) {
        return std::ranges::all_of(row.second, [this](const auto& task) { return HasCompleted(task); });
    });
}

// A house stands for what has no picture of its own.
const Sprite* AssetManager::GetTaskIcon(const AssetTaskEntity& task) const {
    const Sprite* icon =
        Pictures::Find(Fmt("{0}New{1}", ResPath::BuildingSpritePath, task.DestionAssetDetailId));
    return icon ? icon : Pictures::Get("Images/Home/Buildings");
}

// ---- income

int AssetManager::GetAssetTotalIncome(const AssetEntity& asset) const {
    // A closed building brings nothing, not even its default revenue. In an open one each part
    // pays by its level, or its default while it is unrepaired; Revenues needs an entry for every
    // level that can be reached.
    if (!IsUnlocked(asset.AssetId)) return 0;
    int sum = 0;
    for (const AssetDetailEntity& detail : asset.Detail)
        sum += HasRepaired(detail.AssetDetailId) ? detail.Revenues.at(repairLevels.at(detail.AssetDetailId))
                                                 : detail.DefaultRevenue();
    return sum;
}

int AssetManager::GetAllAssetsIncome() const {
    int sum = 0;
    for (const auto& [id, asset] : GameData::Instance().Assets) sum += GetAssetTotalIncome(asset);
    return sum;
}

// Steps don't add up: if those with 0.1 and 0.25 both hold, the one with 0.25 is returned. On a
// tie the earlier one stays, and a step that requires nothing holds at once. The pointer leads
// into `asset`.
const AssetIncreaseEntity* AssetManager::CalculateAssetIncrease(const AssetEntity& asset) const {
    const AssetIncreaseEntity* best = nullptr;
    for (const AssetIncreaseEntity& step : asset.Increases) {
        const bool holds = std::ranges::all_of(step.Requires, [this](const auto& wanted) {
            return HasRepaired(wanted.first) && repairLevels.at(wanted.first) >= wanted.second;
        });
        if (holds && (!best || step.Increase > best->Increase)) best = &step;
    }
    return best;
}

// One step reached is enough; it needn't be the last.
bool AssetManager::IsCompleted(int assetId) const {
    return IsUnlocked(assetId) && GameData::Instance().Assets.contains(assetId) &&
           CalculateAssetIncrease(GameData::Instance().Assets.at(assetId));
}

// Adds the best step of each open building, so 0.1 and 0.25 make 0.35.
float AssetManager::GetAllAssetsIncreaseRatio() const {
    float sum = 0;
    for (const auto& [id, asset] : GameData::Instance().Assets)
        if (const AssetIncreaseEntity* step = IsUnlocked(id) ? CalculateAssetIncrease(asset) : nullptr)
            sum += step->Increase;
    return sum;
}

void AssetManager::SynchronizeData(const std::string& content) {
    if (content.empty()) return;
    // Read keeps what it could parse even when it returns false, so it works on a copy and damaged
    // text leaves `progress` untouched. As the copy starts from the present state, an empty half
    // keeps what is there. No event is fired.
    AssetProgress read = progress;
    if (!read.Read(content)) {
        Log::Error(LogTag, "the buildings in the cloud are damaged and left alone: {0}", content);
        return;
    }
    progress = read;
    CheckTask();
    Log::Info(LogTag, "同步资产数据成功");
}

}  // namespace Game

#pragma once

#include <optional>
#include <set>

#include "engine/basics/event.h"
#include "engine/basics/record.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/common.h"

namespace Game {

// A letter with something in it.
struct SystemMessageEntity {
    std::string Id;
    std::string Title, Describe;  // shown as they are
    std::string RewardType;
    int RewardQuantity = 0;
    std::optional<DateTime> BeginTime, EndTime;
    RECORD(Id, Title, Describe, RewardType, RewardQuantity, BeginTime, EndTime)
};

struct SystemMessageContext {
    DateTime LatestRewardTime;  // when something last came
    std::optional<DateTime> LatestCollectTime;
    std::set<std::string> HasCollectRewardIds;
    bool HasLoadSaveData = false;
    std::vector<SystemMessageEntity> Rewards;  // that wait
    RECORD(LatestRewardTime, LatestCollectTime, HasCollectRewardIds, HasLoadSaveData, Rewards)

    bool ExistReward(const std::string& id) const;
};

// The player's mailbox: gifts by the game's own rules, for those who are short of coins, and letters from the
// cloud. Each can be taken once.
class SystemMessageManager final : public ISaveable, public SingleInstanceBase<SystemMessageManager> {
public:
    static constexpr auto FirstGift = "FirstTimeGift";

    bool HasStart = false;
    SystemMessageContext Context;
    Event<> InitialCompleted;

    // The remote configuration may open it later.
    void StartIfEnabled();
    void Start();
    int NumberOfRewards() const { return HasStart ? static_cast<int>(Context.Rewards.size()) : 0; }
    // It is taken; whoever calls this pays.
    void CollectReward(const SystemMessageEntity& entity);

    std::string SaveId() const override { return "SystemMessageManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    void LoadSaveData();
    void DealLocalReward();
    void LoadDataFromCloud();
    void TakeLetters(const std::string& json);
    void DealLeaderboardLocalReward();
    void Complete();
    void Add(SystemMessageEntity reward);

    bool _IsLoading = false;
};

}  // namespace Game

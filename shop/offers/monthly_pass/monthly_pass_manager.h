#pragma once

#include <set>

#include "engine/basics/event.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/data/services/features.h"
#include "game/data/tables/game_data.h"
#include "game/rewards/collect_reward_context.h"
#include "shop/offers/offer.h"

namespace Game {

namespace PageId {
inline constexpr auto MonthlyPassPopup = "MonthlyPassPopup",
                      MonthlyPassIntroductionPopup = "MonthlyPassIntroductionPopup",
                      MonthlyPassPurchasePopup = "MonthlyPassPurchasePopup";
}

struct MonthlyPassParameters {
    std::string ProductId;
};

NAMED_ENUM(MonthlyPassCategory, Free, Gold)

// Thirty stages on two tracks, for one calendar month. Won games bring points, points pass stages, and each
// stage has something for everybody and something for whoever has bought the gold pass of the month.
class MonthlyPassManager final : public Offer,
                                 public IMonthlyPassManager,
                                 public ISaveable,
                                 public SingleInstanceBase<MonthlyPassManager> {
public:
    struct MonthlyPassContext {
        bool HasPurchased = false;  // the gold pass of this month
        int StageNum = 30;
        DateTime BeginTime, EndTime;  // the last second of the month
        Game::Product Product;
        MonthlyPassParameters Parameters;
        DateTime LastResetTime;
        int Round = 0;
        int TotlaProgress = 0;  // points of the month
        bool HasPopup = false;  // it has introduced itself this month
        // Stages count from 0 here; 30 is the final reward.
        std::set<int> GoldStageCollected, FreeStageCollected;
        DateTime LastPurchaseTime;

        void Start(DateTime now);
        std::string ToString() const;
    };

    struct Progress {
        int Stage = 1;   // now being worked on, from 1
        int Points = 0;  // in it
        friend bool operator==(const Progress&, const Progress&) = default;
    };

    MonthlyPassContext Context;
    CollectReward Leftovers;  // of the last month, until the player is told of them
    Event<> OnPurchased;

    // A purchase or a copy from the cloud counts also while the pass is off.
    void Load() override;
    void Start() override;
    void Initial(const MonthlyPassParameters& parameters);
    bool HasStart() const;
    void CheckResetContextInfo();

    void AddLevel(const LevelCompletedData& level) override;
    void AddProgress(int num) { Context.TotlaProgress += num; }
    void SetCollectedStageInfo(MonthlyPassCategory category, int stageIdx);
    bool HasCollected(MonthlyPassCategory category, int stageIdx) const;
    bool HasPassed(int stageIdx) const;
    // Passed, paid for and not collected yet.
    bool CanCollect(MonthlyPassCategory category, int stageIdx) const;
    bool CheckHasClaimAllReward() const;

    Progress CalulateStage() const { return CalulateStage(Context.TotlaProgress); }
    static Progress CalulateStage(int totalProgress);
    bool HasCompletedAllStages() const { return Context.StageNum < CalulateStage().Stage; }

    void AfterPurchased();
    DateTime LastPurchaseTime() const override { return Context.LastPurchaseTime; }
    void Synachronize(DateTime lastPurchaseTime) override;
    Product GetProduct() const { return HasStart() ? Context.Product : nullptr; }

    // What the stages cost and bring, in monthly_pass_stages.cpp. Stages count from 1.
    static int GetStageTotalProgress(int stage);
    static const Rewards* GetRewards(MonthlyPassCategory category, int stage);
    static const Rewards& GoldPassFinalReward();
    std::vector<Rewards> GetRewardInfo(MonthlyPassCategory category) const;

    std::string SaveId() const override { return "MonthlyPassManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    DateTime Now() const;
    bool IsThisMonth(DateTime time) const;
    void LoadData();
    void BeginMonth();
    void PayLeftovers();
    void AfterClockSet();

    bool hasStart = false;
    bool hasLoaded = false;
};

}  // namespace Game

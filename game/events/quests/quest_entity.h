#pragma once

#include <memory>

#include "engine/basics/record.h"
#include "game/common.h"
#include "game/data/records/reward_type.h"

namespace Game {

NAMED_ENUM(QuestType, Daily, Common)

// What feeds a quest.
namespace TriggerId {

inline constexpr int Login = 0;
inline constexpr int CollectStars = 1;
inline constexpr int CompletedLevels = 2;
inline constexpr int EliminateRedCards = 10;
inline constexpr int EliminateSquareCards = 11;
inline constexpr int CollectDiamonds = 12;
inline constexpr int EliminateBlackCards = 13;
inline constexpr int CollectCoins = 14;
inline constexpr int CompleteStreaks = 15;

}  // namespace TriggerId

// A goal that grows in stages, each of which pays the same reward once it is collected.
struct QuestEntity {
    struct QuestStage {
        int TotalStage = 0;
        int CurrentStage = 0;  // completed
        int CollectIndex = 0;  // … and collected
        int CurrentValue = 0;  // counts on across stages unless `ResetAfterCollect`
        bool UseDefaultFormula = true;
        bool ResetAfterCollect = false;
        int Benchmark = 0;                     // what the default formula asks for more at every stage
        std::string AssemblyName, MethodName;  // another formula, as old records name it
        Rewards Reward;

        int CurrentStageTotal() const { return Target(CurrentStage); }
        int DisplayTotal() const { return Target(CollectIndex); }
        int DisplayValue() const { return IsEnableCollect() ? DisplayTotal() : CurrentValue; }
        bool IsEnableCollect() const { return CollectIndex < CurrentStage; }
        bool IsCompleted() const { return CurrentStage >= TotalStage; }
        Rewards Collect();

        RECORD(TotalStage, CurrentStage, CollectIndex, CurrentValue, UseDefaultFormula, ResetAfterCollect,
               Benchmark, AssemblyName, MethodName, Reward)

    private:
        // 0 for a stage that nothing completes, because its formula is unknown.
        int Target(int stage) const;
    };

    Game::QuestType QuestType = Game::QuestType::Common;
    int Id = 0;
    std::string Name;  // for logs and events
    std::string Title;
    int TrigerId = 0;
    bool IsActive = true;
    std::string ImageName;
    QuestStage StageDetail;
    std::string Describe;  // for a quest without a text of its own
    int ValidTime = 2;     // hours, from its activation
    std::optional<DateTime> EndTime;
    bool ShowInGame = true;
    int OrderIndex = 0;

    bool IsDaily() const { return QuestType == Game::QuestType::Daily; }
    bool CanCollect() const { return StageDetail.IsEnableCollect(); }
    // Also when its time is up, unless a reward waits.
    bool IsOver() const;
    // Answers whether a stage was completed.
    bool AddProgress(int n);

    // "Clear 20 red cards"; nothing for a quest that is over.
    std::optional<std::string> GetCurrentQuestsStage() const;
    // The same of the last stage that was completed.
    std::optional<std::string> GetLatestCompletedStage() const;

    RECORD(QuestType, Id, Name, Title, TrigerId, IsActive, ImageName, StageDetail, Describe, ValidTime,
           EndTime, ShowInGame, OrderIndex)

private:
    std::string Described(int target) const;
};

using Quest = std::shared_ptr<QuestEntity>;

}  // namespace Game

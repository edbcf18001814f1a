/*
 * Does the arithmetic of a staged quest: what a stage asks for, how progress moves through the
 * stages and when the quest ends. CurrentStage counts completed stages and CollectIndex collected
 * ones; while the first is ahead a reward waits, and that keeps the quest from being over.
 * AddProgress raises the first, Collect the second by one stage a call.
 */
#include "game/events/quests/quest_entity.h"

#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "framework/ui/localization_manager.h"
#include "game/events/quests/quests_manager.h"

namespace Game {

namespace {

constexpr auto LogTag = "QuestsEntity";

using Formula = int (*)(int stage);

Formula FindFormula(const std::string& assembly, const std::string& method) {
    if (!assembly.ends_with("QuestsManager")) {
        Log::Error("QuestStage", "获取类型[" + assembly + "]失败");
        return nullptr;
    }
    if (method == "CalculateStageNumber") return QuestsManager::CalculateStageNumber;
    if (method == "CollectStarNumber") return QuestsManager::CollectStarNumber;
    Log::Error("QuestStage", "获取方法[" + method + "]失败");
    return nullptr;
}

}  // namespace

int QuestEntity::QuestStage::Target(int stage) const {
    // Grows evenly: a Benchmark of 20 gives 20 for stage 0 and 60 for stage 2. The product is
    // taken in 64 bits so that it can be clamped instead of overflowing.
    if (UseDefaultFormula) return ClampToInt(int64_t(Benchmark) * (int64_t(stage) + 1));
    const Formula formula = FindFormula(AssemblyName, MethodName);
    return formula ? formula(stage) : 0;
}

Rewards QuestEntity::QuestStage::Collect() {
    if (!IsEnableCollect()) return {};
    ++CollectIndex;
    if (ResetAfterCollect) CurrentValue = 0;
    return Reward;
}

bool QuestEntity::IsOver() const {
    const bool hasEnded = EndTime && *EndTime <= GameContext::Now();
    return !CanCollect() && (hasEnded || StageDetail.IsCompleted());
}

bool QuestEntity::AddProgress(int n) {
    QuestStage& stage = StageDetail;
    if (stage.IsCompleted()) {
        Log::Info(LogTag, "任务[" + Name + "]已全部完成,不再增加进度");
        return false;
    }
    if (stage.ResetAfterCollect && CanCollect()) {
        Log::Info(LogTag, "任务[" + Name + "]需要收集了当前阶段奖励后才可以开始下一阶段的进度");
        return false;
    }
    Log::Info(LogTag, "任务[{0}]进度增加:{1}", Name, n);
    bool hasCompleted = false;
    while (n >= 1 && !stage.IsCompleted()) {
        const int total = stage.CurrentStageTotal();
        // An unknown formula yields 0, which any progress would reach, completing stage after
        // stage for nothing.
        if (total < 1) break;
        if (int64_t(stage.CurrentValue) + n < total) {
            stage.CurrentValue += n;
            break;
        }
        hasCompleted = true;
        Log::Info(LogTag, "任务[{0}阶段[{1}]已完成", Name, ++stage.CurrentStage);
        if (stage.ResetAfterCollect) {
            // The surplus is dropped: the next stage starts from 0, and only after this reward is
            // collected.
            stage.CurrentValue = 0;
            break;
        }
        // Targets are running totals here, so the surplus carries on. At 15 with a Benchmark of
        // 20, adding 30 completes 20 and 40 and ends at 45 of 60.
        n -= std::max(0, total - stage.CurrentValue);
        stage.CurrentValue = total;
    }
    return hasCompleted;
}

// ---- what it says

std::string QuestEntity::Described(int target) const {
    const std::string own = LocalizedText(Fmt("txtQuest_{0}", Id));
    return Fmt(own.empty() ? Describe : own, LocalizedNumber(target));
}

std::optional<std::string> QuestEntity::GetCurrentQuestsStage() const {
    if (IsOver()) return std::nullopt;
    return Described(StageDetail.DisplayTotal());
}

std::optional<std::string> QuestEntity::GetLatestCompletedStage() const {
    if (IsOver() || StageDetail.CurrentStage < 1) return std::nullopt;
    // One Benchmark back from the current target: after two stages of 20 that is 60 - 20 = 40.
    return Described(StageDetail.CurrentStageTotal() - StageDetail.Benchmark);
}

}  // namespace Game

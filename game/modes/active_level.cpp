/*
 * Changes the level in play, mainly through its SaveData; Over and Reset both clear the play's
 * counts by way of SetDefault, but TotalTime is cleared by Reset alone.
 */
#include "game/modes/active_level.h"

#include "framework/core/reports/log.h"

namespace Game {

void ActiveLevel::SetTargetCount(int count) {
    if (count != SaveData->TargetCount)
        Log::Info("ActiveLevel", "Target Count:{0} -->{1}", SaveData->TargetCount, count);
    SaveData->TargetCount = count;
}

void ActiveLevel::Over(bool isCompleted) {
    SaveData->Completed = isCompleted;
    // Or-ed in, so a later loss clears Completed but leaves this true.
    SaveData->EverWon |= isCompleted;
    SetDefault();
}

void ActiveLevel::SetDefault() {
    SaveData->CurrentScore = 0;
    SaveData->MoveCount = 0;
    SetTargetCount(0);
    SaveData->WatchAdTimes = 0;
}

void ActiveLevel::Reset() {
    ++SaveData->StartTimes;
    LevelData = BackupData.Clone();
    SetDefault();
    SaveData->TotalTime = 0;
}

}  // namespace Game

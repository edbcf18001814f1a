#pragma once

#include <memory>
#include <set>

#include "game/common.h"

namespace Game {

// The progress of one level, kept over its plays.
struct LevelSaveData {
    bool Completed = false;  // the last finished play was won
    bool EverWon = false;    // whatever was lost since
    int StartTimes = 0;
    int CurrentScore = 0;
    int MoveCount = 0;
    int WatchAdTimes = 0;
    int TargetCount = 0;      // gems collected in this play
    int TargetThreshold = 0;  // gems to collect
    float TotalTime = 0;      // seconds
    std::set<int> UsedTemplateIds;

    LevelSaveData() = default;
    // What is missing or unreadable keeps its default.
    explicit LevelSaveData(const ValueMap& savedData) { Load(savedData); }
    void Load(const ValueMap& dic);
    ValueMap Save() const;
    std::string ToString() const;
};

// The progress of an unfinished level while another screen is open.
struct GameBackupData {
    int LevelNumber = 0;
    std::shared_ptr<LevelSaveData> SaveData;  // shared with the level: later changes show here
};

}  // namespace Game

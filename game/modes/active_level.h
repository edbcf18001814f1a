#pragma once

#include <map>
#include <memory>
#include <optional>

#include "game/data/records/level_records.h"
#include "game/modes/card_num_seq.h"
#include "game/modes/game_types.h"
#include "game/modes/level_data.h"
#include "game/modes/level_save_data.h"
#include "game/modes/level_template.h"

namespace Game {

// The level being played.
class ActiveLevel {
public:
    ActiveLevel(Game::GameCategory category, Game::PlayMode playMode)
        : GameCategory(category), PlayMode(playMode) {}

    Game::GameCategory GameCategory;
    Game::PlayMode PlayMode;
    Game::LevelData LevelData;   // the board uses these records up …
    Game::LevelData BackupData;  // … so the next start begins with these
    std::shared_ptr<LevelSaveData> SaveData = std::make_shared<LevelSaveData>();
    BoostEntity Multiple;
    LevelEntity Config;
    std::optional<LevelTemplate> Template;
    std::optional<CardNumSeqEntity> CardNumSeq;
    std::vector<int> CardNumbers;  // to deal, in order
    // Keys that come with the n-th bought batch of cards.
    std::map<int, std::vector<int>> KeysInAddStockCard;

    int LevelNumber() const { return LevelData.LevelNumber; }
    int TargetCount() const { return SaveData->TargetCount; }
    void SetTargetCount(int count);

    void Over(bool isCompleted);
    void SetDefault();  // clears the counts of the current play
    void Reset();
};

}  // namespace Game

#pragma once

#include <optional>

#include "game/modes/i_game_play.h"

namespace Game {

// What all play handlers do alike: count starts and ends of levels, and keep the progress of one.
class GamePlayBase : public IGamePlay {
public:
    std::shared_ptr<ActiveLevel> StartPlay(const GameParameters& parameters) override;
    void PlayOver(const LevelCompletedData& data) override;
    void Reset() override;
    void SaveLevelData() override;
    ValueMap ConstructSaveData() const override;
    bool LoadSaveData(const ValueMap& dic) override;

protected:
    virtual const char* LogTag() const = 0;
    // The layout to play when the starter names none.
    virtual LevelData GetLevelData() = 0;

    std::optional<GameBackupData> BackupLevelData;

private:
    std::string Prefix() const;
    std::shared_ptr<ActiveLevel> Construct(const LevelData& levelData);
};

}  // namespace Game

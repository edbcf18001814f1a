#pragma once

#include <memory>

#include "engine/scene/object.h"
#include "game/modes/active_level.h"
#include "game/modes/game_parameters.h"

namespace Game {

class GameBase;

// Owns the levels of one game in one mode: their layouts, the one being played, and its progress while
// another screen is open. Views and the game screen know their handlers only as this.
class IGamePlay {
public:
    virtual ~IGamePlay() = default;

    virtual GameCategory Category() const = 0;
    virtual PlayMode Mode() const = 0;

    Handle<GameBase> GameView;                        // plays the levels
    std::shared_ptr<ActiveLevel> CurrentActiveLevel;  // the level last started
    OrderedMap<int, LevelData> LevelDictionary;       // by layout number

    virtual bool LoadLevelData() = 0;
    // Throws when the level can't be played.
    virtual std::shared_ptr<ActiveLevel> StartPlay(const GameParameters& parameters) = 0;
    virtual void AfterPlay() {}
    virtual void PlayOver(const LevelCompletedData& data) = 0;
    virtual void Reset() = 0;
    // Parks the current level's progress.
    virtual void SaveLevelData() = 0;

    // Its part of the game screen's record.
    virtual ValueMap ConstructSaveData() const = 0;
    virtual bool LoadSaveData(const ValueMap& dic) = 0;
};

}  // namespace Game

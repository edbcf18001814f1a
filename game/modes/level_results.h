#pragma once

#include "engine/basics/event.h"
#include "game/modes/game_parameters.h"

namespace Game {

// For what counts levels. It hears of each before the result is saved, so that a killed game keeps all that a
// victory has brought, or nothing of it.
struct LevelResults {
    inline static Event<const LevelCompletedData&> OnOver;
};

// What stands on the page that tells how a level went, besides the level's own result. The page finds it
// there.
class ResultFeature {
public:
    virtual ~ResultFeature() = default;
    virtual void ShowResult(const LevelCompletedData& result) = 0;
};

}  // namespace Game

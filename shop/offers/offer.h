#pragma once

#include "game/modes/game_parameters.h"

namespace Game {

// What is offered now and then. Its views join the home screen and the store by themselves; what else it
// needs is a line in offers_start.cpp.
class Offer {
public:
    virtual ~Offer() = default;
    // Once, when the player's record and the catalogue are there, whether or not it ever begins.
    virtual void Load() {}
    // Begins unless it runs, if settings and player allow it.
    virtual void Start() = 0;
    // A level has ended, and is about to be saved.
    virtual void AddLevel(const LevelCompletedData&) {}

protected:
    // Otherwise the log says why not.
    static bool MayStart(int startLevel, const char* refusal);
};

}  // namespace Game

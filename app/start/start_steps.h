#pragma once

#include "engine/motion/routine.h"
#include "game/common.h"

// What the start brings up between the player's record and the home screen.
namespace Game::StartSteps {

// Gives a player without one an id that stays the same on this computer.
Routine CheckUserId();
// The cloud's gateway, which goes on starting by itself. What the cloud answers is taken care of from then
// on.
void InitialGoogleAPI();
void UploadStartEvents();

}  // namespace Game::StartSteps

#pragma once

#include "tools/playtest/driver.h"

// `open` for pages that have no entry in the game, `gallery` for pages that only show how pages move.
void AddPageCommands(Driver& driver);
// Throws Driver::Failure while the game is still starting: no page can open yet.
void ExpectStarted();
// Whether a new player has been welcomed, and shown where stars are spent.
void KnowTheStory(bool known);

#pragma once

#include "tools/playtest/driver.h"

// `cards` prints the level on the screen, so that a program can play it; `play` plays it to its end; `deal N`
// starts level N, and `deal N DeskWild …` with boosters.
void AddLevelCommands(Driver& driver);

// Does what an open guide says, and answers its text; empty without a guide.
std::string FollowGuide(Driver& driver);

#pragma once

#include "tools/playtest/driver.h"

// Somebody who knows the game and waits for nothing. Fails when touches do something else than what lay under
// his finger.
void AddHandsCommand(Driver& driver);

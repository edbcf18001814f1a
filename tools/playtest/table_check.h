#pragma once

#include "tools/playtest/driver.h"

// `check` waits until all is quiet, and fails when the screen shows another table than the one that is
// played.
void AddCheckCommand(Driver& driver);

#pragma once

#include "tools/playtest/driver.h"

// `soak N` plays N levels by random taps, gives some up, leaves others in the middle of a flight, and fails
// when the game logs an error or keeps more and more memory.
void AddSoakCommand(Driver& driver);

// Throws Driver::Failure when the game has logged an error since the last look at its log.
void CheckLog(Driver& driver);

#pragma once

#include "tools/playtest/driver.h"

// Drives the service that the game brings along: its faults, its clock, its configuration, its data.
void AddServiceCommand(Driver& driver);

#pragma once

#include "tools/playtest/driver.h"

// Somebody who touches whatever he likes, and must never come to a place where nothing reacts any more.
void AddStubbornCommand(Driver& driver);

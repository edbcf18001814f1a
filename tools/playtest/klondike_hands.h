#pragma once

#include "tools/playtest/driver.h"

// Plays games of Klondike as somebody who waits for no animation: `pace` seconds from tap to tap, some of
// them double clicks. Fails when more than 1 tap in 200 does something else than what was seen under the
// finger, or when a double click makes two moves.
std::string PlayKlondikeByHand(Driver& driver, double pace, int games);

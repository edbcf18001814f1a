#pragma once

#include <string>

#include "game/common.h"

namespace Game {

NAMED_ENUM(AccountType, Anonymous, Facebook, Goolge)

// The one door through which features reach sounds, events, ads and the world outside.
namespace CommHelper {

// A Sunday counted from the coming one, or from today if it is one: -1 began the running week, except on a
// Sunday.
DateTime GetSunDay(int n);

// The name of an account's record in the cloud.
std::string Getkey(AccountType accountType, const std::string& id);

}  // namespace CommHelper

}  // namespace Game

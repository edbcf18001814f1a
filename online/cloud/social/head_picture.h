#pragma once

#include <string>

namespace Game {

// A player's picture as the game keeps it: small, whatever was uploaded. Throws when it is none.
std::string HeadPicture(const std::string& file);

}  // namespace Game

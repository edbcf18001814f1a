#pragma once

#include <functional>
#include <map>
#include <string>

namespace Game {

// What works but nothing in the game does, for the developers' panel: by the name of its button there.
const std::map<std::string, std::function<void()>>& Trials();

}  // namespace Game

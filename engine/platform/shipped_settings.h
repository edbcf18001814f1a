#pragma once

#include <map>
#include <string>

namespace Engine {

// What whoever ships the game decides: keys, service addresses. From resources/settings.json, where
// "cipher_key" is overridden by the environment variable SOLITAIRE_CIPHER_KEY. Empty means off.
std::string ShippedSetting(const std::string& name);

// Settings that are known only once the program runs, such as the port of a local service. They count more
// than the file and less than the environment. Call it before other threads ask.
void AddShippedSettings(const std::map<std::string, std::string>& settings);

}  // namespace Engine

#pragma once

#include <string>

namespace Engine {

// What whoever ships the game decides: keys, service addresses. From resources/settings.json, where
// "cipher_key" is overridden by the environment variable SOLITAIRE_CIPHER_KEY. Empty means off.
std::string ShippedSetting(const std::string& name);

}  // namespace Engine

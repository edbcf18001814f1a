#pragma once

#include <string>
#include <string_view>

#include "engine/basics/value.h"

namespace Cloud {

// What was made for the local service while building. Throws when it is missing.
const Engine::Value& LocalKeys();

// Signs as the store does whose public key is the setting "iap_key". Base64. Every build folder has keys of
// its own, so sign when a receipt is handed out instead of keeping the signature.
std::string SignReceipt(std::string_view receipt);

}  // namespace Cloud

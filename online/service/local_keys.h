#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/basics/value.h"

namespace Cloud {

// What a hosted service would hand out: certificates with which the game logs in to its local one, and the
// pair that signs test receipts. Made in the folder when it has none.
Engine::Value KeysIn(const std::filesystem::path& folder);

// Signs as the store does whose public key is the setting "iap_key". Base64. Every service has keys of its
// own, so sign when a receipt is handed out instead of keeping the signature.
std::string SignReceipt(std::string_view receipt);

}  // namespace Cloud

#pragma once

#include <string>

namespace Game {

// An offer stays away because the catalogue doesn't know what it sells.
void ReportMissingProduct(const std::string& logTag, const std::string& offer, const std::string& productId);

}  // namespace Game

#pragma once

#include <string>
#include <string_view>

namespace Engine {

std::string ToBase64(std::string_view bytes);

// White space between the letters is skipped; anything else that is no Base64 throws std::invalid_argument.
std::string FromBase64(std::string_view text);

}  // namespace Engine

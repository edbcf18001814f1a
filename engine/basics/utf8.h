#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Takes the first character off a UTF-8 text that isn't empty; broken bytes read as U+FFFD, one by one.
char32_t TakeCodePoint(std::string_view& text);

void AppendCodePoint(std::string& text, char32_t codePoint);

}  // namespace Engine

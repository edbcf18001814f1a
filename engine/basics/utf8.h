#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Takes the first character off a UTF-8 text that isn't empty; broken bytes read as U+FFFD, one by one.
char32_t TakeCodePoint(std::string_view& text);

void AppendCodePoint(std::string& text, char32_t codePoint);

// The text of a file: a byte-order mark at its start is dropped, and one of UTF-16 or UTF-32 says how to read
// on.
std::string DecodeMarked(std::string_view bytes);

}  // namespace Engine

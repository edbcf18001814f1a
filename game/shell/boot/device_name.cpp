/*
 * Filters a device name one code point at a time, keeping the allowed characters in their order
 * and dropping the others.
 */
#include "game/shell/boot/device_name.h"

#include "engine/basics/utf8.h"

namespace Game {

namespace {

// Counts characters that are kept, not bytes: a Chinese character counts as one, a dropped one not
// at all.
constexpr int LongestName = 50;

bool IsAllowed(char32_t c) {
    const auto within = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
    // The range from + to = also takes in the digits and the signs , - . / : ; and <.
    return within('a', 'z') || within('A', 'Z') || within('+', '=') || within(U'一', U'龥') ||
           std::u32string_view(U" !?|'<>@#$%;。？；‘“”—_！").find(c) != std::u32string_view::npos;
}

}  // namespace

std::string CleanDeviceName(std::string_view name) {
    std::string clean;
    for (int length = 0; !name.empty() && length < LongestName;) {
        const char32_t c = Engine::TakeCodePoint(name);
        if (!IsAllowed(c)) continue;
        Engine::AppendCodePoint(clean, c);
        ++length;
    }
    return clean;
}

}  // namespace Game

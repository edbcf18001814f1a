/*
 * Turns bytes into Base64 text and back, three bytes to four letters, by way of a 24-bit group
 * held in an integer. A letter's place in the one table is its value, so both directions share it.
 */
#include "engine/basics/base64.h"

#include <cstdint>
#include <stdexcept>

namespace Engine {

namespace {
constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
}

std::string ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const std::string_view group = bytes.substr(i, 3);
        uint32_t bits = 0;
        for (size_t j = 0; j < 3; ++j)
            bits = bits << 8 | (j < group.size() ? static_cast<uint8_t>(group[j]) : 0u);
        // n bytes need n + 1 letters; '=' fills the rest. "Ma" is 4D 61 00, which gives the values
        // 19, 22, 4 and so "TWE=".
        for (size_t j = 0; j < 4; ++j) text += j <= group.size() ? Letters[bits >> (18 - 6 * j) & 63] : '=';
    }
    return text;
}

std::string FromBase64(std::string_view text) {
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    int letters = 0, padding = 0;
    for (const char c : text) {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
        const auto value = c == '=' ? 0 : Letters.find(c);
        // After the first '=' no letter may follow.
        if (value == Letters.npos || (padding > 0 && c != '=')) throw std::invalid_argument("no Base64 text");
        if (c == '=') ++padding;
        bits = bits << 6 | static_cast<uint32_t>(value);
        if (++letters % 4 != 0) continue;
        // Bits of earlier groups lie above the lowest 24 and fall away in the cast.
        for (const int shift : {16, 8, 0}) bytes += static_cast<char>(bits >> shift);
    }
    if (letters % 4 != 0 || padding > 2) throw std::invalid_argument("no Base64 text");
    // Each '=' stood for one zero byte too many: "TWE=" gives three bytes, of which two stay.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}  // namespace Engine

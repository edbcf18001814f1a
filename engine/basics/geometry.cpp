/*
 * Measures and joins rectangles by their edges and reads colors from hexadecimal text.
 */
#include "engine/basics/geometry.h"

#include <charconv>
#include <cstdint>

namespace Engine {

float Overlap(const Rect& a, const Rect& b) {
    const float width = std::min(a.Right(), b.Right()) - std::max(a.x, b.x);
    const float height = std::min(a.Top(), b.Top()) - std::max(a.y, b.y);
    // Both sides are tested because rectangles apart in both directions have two negative sides,
    // whose product would be positive.
    return width > 0 && height > 0 ? width * height : 0;
}

Rect Union(const Rect& a, const Rect& b) {
    const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

std::optional<Color> ParseColor(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    uint32_t bits = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data() + 1, end, bits, 16).ptr != end) return std::nullopt;
    // Without alpha the color is opaque: #FF8000 becomes FF8000FF, and the channels 1, 0.502, 0
    // and 1.
    if (text.size() == 7) bits = bits << 8 | 0xFF;
    const auto channel = [bits](int shift) { return float(bits >> shift & 0xFF) / 255; };
    return Color{channel(24), channel(16), channel(8), channel(0)};
}

}  // namespace Engine

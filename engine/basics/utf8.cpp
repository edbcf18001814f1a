/*
 * Reads and writes UTF-8 one character at a time and turns UTF-16 and UTF-32 into it. DecodeMarked
 * chooses the encoding by the first bytes and passes wide text to DecodeWide, which writes through
 * AppendCodePoint. Surrogates and numbers beyond Unicode are written as U+FFFD.
 */
#include "engine/basics/utf8.h"

namespace Engine {

namespace {

constexpr char32_t Replacement = 0xFFFD;

bool IsSurrogate(char32_t c) {
    return c >= 0xD800 && c <= 0xDFFF;
}

// Reads code units of `size` bytes.
std::string DecodeWide(std::string_view bytes, size_t size, bool bigEndian) {
    std::string text;
    char32_t high = 0;
    for (; bytes.size() >= size; bytes.remove_prefix(size)) {
        char32_t unit = 0;
        for (size_t i = 0; i < size; ++i)
            unit = unit << 8 | static_cast<unsigned char>(bytes[bigEndian ? i : size - 1 - i]);
        const bool low = high != 0 && unit >= 0xDC00 && unit <= 0xDFFF;
        // The waiting first half found no partner. It is replaced, and the present unit is still
        // handled below.
        if (high != 0 && !low) AppendCodePoint(text, Replacement);
        const bool opensPair = unit >= 0xD800 && unit < 0xDC00;
        // The pair D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600. A second half on its own
        // passes unchanged and is replaced by AppendCodePoint.
        if (!opensPair)
            AppendCodePoint(text, low ? 0x10000 + ((high - 0xD800) << 10) + (unit - 0xDC00) : unit);
        high = opensPair ? unit : 0;
    }
    return text;
}

}  // namespace

char32_t TakeCodePoint(std::string_view& text) {
    // Past the end this gives 0, which is no continuation byte, so a character cut short counts as
    // broken.
    const auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
    const unsigned first = byte(0);
    const size_t length = first < 0x80   ? 1
                          : first < 0xC2 ? 0
                          : first < 0xE0 ? 2
                          : first < 0xF0 ? 3
                          : first < 0xF5 ? 4
                                         : 0;
    // Strips the length bits from the first byte: for three bytes the mask is 0x7F >> 3 = 0x0F.
    char32_t result = length <= 1 ? first : first & (0x7F >> length);
    bool valid = length > 0;
    for (size_t i = 1; i < length; ++i) {
        valid = valid && (byte(i) & 0xC0) == 0x80;
        result = result << 6 | (byte(i) & 0x3F);
    }
    // The least value that needs each length; E0 80 80 would give 0 and is refused as overlong.
    constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    valid = valid && result >= smallest[length] && result <= 0x10FFFF && !IsSurrogate(result);
    text.remove_prefix(valid ? length : 1);
    return valid ? result : Replacement;
}

void AppendCodePoint(std::string& text, char32_t c) {
    if (c > 0x10FFFF || IsSurrogate(c)) c = Replacement;
    const auto append = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (c < 0x80) return append(c);
    if (c < 0x800)
        append(0xC0 | c >> 6);
    else if (c < 0x10000)
        append(0xE0 | c >> 12), append(0x80 | (c >> 6 & 0x3F));
    else
        append(0xF0 | c >> 18), append(0x80 | (c >> 12 & 0x3F)), append(0x80 | (c >> 6 & 0x3F));
    append(0x80 | (c & 0x3F));
}

std::string DecodeMarked(std::string_view bytes) {
    using namespace std::literals;
    // The four-byte marks must come first, as FF FE also begins the little-endian UTF-32 mark.
    const struct {
        std::string_view mark;
        size_t size;
        bool bigEndian;
    } wides[] = {{"\xFF\xFE\0\0"sv, 4, false},
                 {"\0\0\xFE\xFF"sv, 4, true},
                 {"\xFF\xFE"sv, 2, false},
                 {"\xFE\xFF"sv, 2, true}};
    for (const auto& wide : wides)
        if (bytes.starts_with(wide.mark))
            return DecodeWide(bytes.substr(wide.mark.size()), wide.size, wide.bigEndian);
    return std::string(bytes.substr(bytes.starts_with("\xEF\xBB\xBF") ? 3 : 0));
}

}  // namespace Engine

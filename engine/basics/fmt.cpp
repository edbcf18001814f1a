/*
 * Fills the placeholders of a pattern in one pass from left to right. FmtList finds the braces,
 * Fill splits what is between them into index and style, and Styled writes the argument. Each of
 * the two helpers answers nullopt for what it can't handle, and FmtList then keeps the text as it
 * stands. Filled-in text is not scanned again, so braces in an argument do no harm.
 */
#include "engine/basics/fmt.h"

#include <algorithm>
#include <cstdio>

namespace Engine {

namespace {

std::string Fixed(double number, int places) {
    // The first call only measures. The second also writes the closing zero, for which a string
    // has room behind its last character.
    std::string text(std::snprintf(nullptr, 0, "%.*f", places, number), ' ');
    std::snprintf(text.data(), text.size() + 1, "%.*f", places, number);
    return text;
}

std::string Grouped(std::string text) {
    const auto firstDigit = static_cast<int>(text.find_first_of("0123456789"));
    const auto point = static_cast<int>(std::min(text.find('.'), text.size()));
    // Working from right to left keeps the positions still to come valid: 1234567.5 gets commas at
    // 4 and then at 1. Stopping at the first digit avoids "-,123".
    for (int i = point - 3; i > firstDigit; i -= 3) text.insert(i, ",");
    return text;
}

std::optional<std::string> Styled(const FmtArg& arg, std::string_view style) {
    if (style.empty() || !arg.number) return arg.text;
    const int places = std::clamp(ParseInt(style.substr(1)).value_or(2), 0, 30);
    switch (style[0]) {
        case 'N':
            return Grouped(Fixed(*arg.number, places));
        case 'F':
            return Fixed(*arg.number, places);
        case '0': {
            std::string digits = Fixed(std::abs(*arg.number), 0);
            // The style's length is the width, without the sign: -5 with "00" gives -05.
            if (digits.size() < style.size()) digits.insert(0, style.size() - digits.size(), '0');
            return (*arg.number < 0 ? "-" : "") + digits;
        }
        default:
            return std::nullopt;
    }
}

std::optional<std::string> Fill(std::string_view placeholder, const std::vector<FmtArg>& args) {
    const auto colon = placeholder.find(':');
    const auto index = ParseInt(placeholder.substr(0, colon));
    if (!index || *index < 0 || *index >= static_cast<int>(args.size())) return std::nullopt;
    return Styled(args[*index], colon == placeholder.npos ? "" : placeholder.substr(colon + 1));
}

}  // namespace

std::string FmtList(std::string_view pattern, const std::vector<FmtArg>& args) {
    std::string text;
    for (size_t i = 0; i < pattern.size(); ++i) {
        const char c = pattern[i];
        const bool doubled = i + 1 < pattern.size() && pattern[i + 1] == c;
        if ((c == '{' || c == '}') && doubled) {
            text += c;
            ++i;
            continue;
        }
        const auto end = c == '{' ? pattern.find('}', i) : pattern.npos;
        const auto filled =
            end == pattern.npos ? std::nullopt : Fill(pattern.substr(i + 1, end - i - 1), args);
        // Only the brace itself is copied, so a placeholder that follows later in the pattern is
        // still found.
        if (!filled) {
            text += c;
            continue;
        }
        text += *filled;
        i = end;
    }
    return text;
}

}  // namespace Engine

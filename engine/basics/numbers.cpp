/*
 * Reads and writes numbers with from_chars and to_chars, which take no notice of the locale. The
 * number parsers trim the text, drop a plus sign and end in ReadWhole; ParseNumber first rewrites
 * its looser form into one that ParseFloat takes. The writers share GeneralText and differ in the
 * number of digits.
 */
#include "engine/basics/numbers.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <limits>

namespace Engine {

namespace {

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

// from_chars knows no leading '+'; "+-1" must stay wrong.
std::string_view DropPlus(std::string_view text) {
    const bool plus = text.size() > 1 && text[0] == '+' && text[1] != '-';
    return plus ? text.substr(1) : text;
}

template <class T, class... Format>
std::optional<T> ReadWhole(std::string_view text, Format... format) {
    T value{};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value, format...);
    // from_chars stops without an error at the first character it can't use, so "12x" would pass
    // as 12 if the end weren't checked. Numbers out of range are refused too.
    if (error != std::errc() || stop != end || text.empty()) return std::nullopt;
    return value;
}

template <class T>
std::string GeneralText(T value, int digits) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    // Negative zero equals 0 as well and so loses its sign.
    if (value == 0) return "0";
    char buffer[64];
    const auto end = std::to_chars(buffer, std::end(buffer), value, std::chars_format::general, digits).ptr;
    std::string text(buffer, end);
    std::replace(text.begin(), text.end(), 'e', 'E');
    return text;
}

}  // namespace

// The result points into the caller's text and must not outlive it.
std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const auto first = text.find_first_not_of(blanks);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

std::optional<int64_t> ParseInt64(std::string_view text) {
    return ReadWhole<int64_t>(DropPlus(Trim(text)));
}

std::optional<int> ParseInt(std::string_view text) {
    return ReadWhole<int>(DropPlus(Trim(text)));
}

std::optional<double> ParseFloat(std::string_view text) {
    text = Trim(text);
    if (text == "NaN") return std::numeric_limits<double>::quiet_NaN();
    if (text == "Infinity") return std::numeric_limits<double>::infinity();
    if (text == "-Infinity") return -std::numeric_limits<double>::infinity();
    text = DropPlus(text);
    // from_chars would also take "inf" and "nan" in any letter case. Refusing all letters but the
    // exponent's leaves only the three spellings above.
    const auto isLetter = [](char c) {
        return std::isalpha(static_cast<unsigned char>(c)) && c != 'e' && c != 'E';
    };
    if (std::any_of(text.begin(), text.end(), isLetter)) return std::nullopt;
    return ReadWhole<double>(text);
}

std::optional<double> ParseNumber(std::string_view text) {
    std::string digits(Trim(text));
    // Moves a sign at the end to the front, 12.5- to -12.5, unless the text already starts with a
    // sign.
    if (digits.size() > 1 && (digits.back() == '-' || digits.back() == '+') &&
        (IsDigit(digits[0]) || digits[0] == '.')) {
        digits.insert(digits.begin(), digits.back());
        digits.pop_back();
    }
    const auto point = std::min(digits.find('.'), digits.size());
    // Only commas before the point are removed; one after it stays and makes the text invalid.
    digits.erase(std::remove(digits.begin(), digits.begin() + point, ','), digits.begin() + point);
    // Keeps out exponents, NaN and Infinity, which ParseFloat would accept.
    if (digits.find_first_of("eEnN") != digits.npos) return std::nullopt;
    return ParseFloat(digits);
}

std::optional<bool> ParseBool(std::string_view text) {
    std::string lower(Trim(text));
    std::transform(lower.begin(), lower.end(), lower.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    if (lower == "true") return true;
    if (lower == "false") return false;
    return std::nullopt;
}

std::string FloatText(float value) {
    return GeneralText(value, 7);
}

std::string DoubleText(double value) {
    return GeneralText(value, 15);
}

std::string ExactText(float value) {
    const std::string text = FloatText(value);
    // Nine digits are enough to tell any two floats apart, as 17 are for doubles.
    return ReadWhole<float>(text) == value ? text : GeneralText(value, 9);
}

std::string ExactText(double value) {
    const std::string text = DoubleText(value);
    // The sum 0.1 + 0.2 shows as 0.3 at 15 digits, which reads back as another double, so it
    // becomes 0.30000000000000004.
    return ReadWhole<double>(text) == value ? text : GeneralText(value, 17);
}

double RoundHalfEven(double value, int digits) {
    const double shift = std::pow(10.0, digits);
    // nearbyint sends ties to the even neighbour in the default rounding mode: 0.25 to one digit
    // is 2.5, then 2, then 0.2.
    const double rounded = std::nearbyint(value * shift) / shift;
    // If the shifted value overflows, the number is returned unrounded.
    return std::isfinite(rounded) ? rounded : value;
}

int ClampToInt(int64_t value, int lowest) {
    // Clamped while still 64 bits wide, so 5000000000 gives 2147483647 instead of its lower bits.
    return static_cast<int>(std::clamp<int64_t>(value, lowest, std::numeric_limits<int>::max()));
}

int CeilPercent(float share) {
    // The small deduction absorbs float noise; it also makes shares below 0.00001 count as 0.
    return static_cast<int>(std::ceil(share * 100 - 0.001f));
}

}  // namespace Engine

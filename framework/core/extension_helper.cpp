/*
 * Converts between text, numbers, dates, vectors and lists, and reads typed entries out of maps.
 * The lenient readers fall back to a default, while those named WithException throw. The Parse
 * overloads for both kinds of map mostly share ParseWith, which prefers a value already of the
 * right type and otherwise reads its text. AutoFit is the one function here that changes
 * something, the offsets of a node.
 */
#include "framework/core/extension_helper.h"

#include <cmath>
#include <stdexcept>

#include "framework/core/platform/game_context.h"

namespace Pellam::ExtensionHelper {

namespace {

// The text under `key`, nothing when it is missing or empty.
std::optional<std::string> Text(const TextMap& dic, const std::string& key) {
    const auto found = dic.find(key);
    return found == dic.end() || found->second.empty() ? std::nullopt : std::optional(found->second);
}

std::optional<std::string> Text(const ValueMap& dic, const std::string& key) {
    const auto found = dic.find(key);
    const std::string text = found == dic.end() ? "" : found->second.ToString();
    return text.empty() ? std::nullopt : std::optional(text);
}

// The value itself if it is a T, else what `read` makes of its text.
template <class T, class Map, class Read>
T ParseWith(const Map& dic, const std::string& key, const T& defaultValue, Read read) {
    // Only a ValueMap can hold the wanted type directly, which spares the way through text.
    // Otherwise the entry is read as text, so "12" still gives the int 12.
    if constexpr (std::is_same_v<Map, ValueMap>) {
        const auto found = dic.find(key);
        const T* value = found == dic.end() ? nullptr : found->second.template If<T>();
        if (value) return *value;
    }
    const auto text = Text(dic, key);
    // The default stands in both for a missing or empty entry and for a text that `read` cannot
    // make sense of.
    return text ? read(*text).value_or(defaultValue) : defaultValue;
}

}  // namespace

int64_t GetTimeStamp(DateTime dateTime, bool isLocalTime) {
    const DateTime time = isLocalTime ? dateTime.ToUniversal() : dateTime;
    // Rounded to the nearest whole millisecond, not cut off. Midnight of 2 January 1970 gives
    // 86400000, and times before 1970 are negative.
    return std::llround((time - DateTime(1970, 1, 1)).TotalMilliseconds());
}

std::string ToDatetimeStr(DateTime dateTime, std::string_view format) {
    return dateTime.ToString(format);
}

std::optional<std::string> ToDatetimeStr(std::optional<DateTime> dateTime, std::string_view format) {
    return dateTime ? std::optional(dateTime->ToString(format)) : std::nullopt;
}

std::string ToDateStr(DateTime dateTime, std::string_view format) {
    return dateTime.ToString(format);
}

DateTime FirstDateInMonth(DateTime date) {
    // On the 17th this adds -16 days. The time of day is kept.
    return date.AddDays(1 - date.Day());
}

DateTime LasDateInMonth(DateTime date) {
    // On the 17th of a month with 30 days this adds 13.
    return date.AddDays(DaysInMonth(date) - date.Day());
}

int DaysInMonth(DateTime date) {
    // The qualifier is needed, since the function of the same name in this namespace hides the
    // engine's.
    return Engine::DaysInMonth(date.Year(), date.Month());
}

DateTime ToDateTime(std::string_view s, DateTime defaultValue) {
    return DateTime::Parse(s).value_or(defaultValue);
}

int ToInt(std::string_view s, int defaultValue) {
    return ParseInt(s).value_or(defaultValue);
}

float ToFloat(std::string_view s, float defaultValue) {
    return static_cast<float>(ParseFloat(s).value_or(defaultValue));
}

DateTime ToDateTimeWithException(std::string_view s) {
    const auto value = DateTime::Parse(s);
    if (!value) throw std::invalid_argument(Fmt("\"{0}\" is no date", s));
    return *value;
}

int ToIntWithException(std::string_view s) {
    if (const auto value = ParseInt(s)) return *value;
    // Tells a whole number that does not fit an int from a text that is none: "99999999999" is out
    // of range, while the point in "1.5" makes it an invalid argument.
    const bool digitsOnly = ParseNumber(s) && s.find_first_not_of("+-0123456789 \t\r\n") == s.npos;
    if (digitsOnly) throw std::out_of_range(Fmt("{0} is too large", s));
    throw std::invalid_argument(Fmt("\"{0}\" is no whole number", s));
}

float ToFloatWithException(std::string_view s) {
    const auto value = ParseFloat(s);
    if (!value) throw std::invalid_argument(Fmt("\"{0}\" is no number", s));
    return static_cast<float>(*value);
}

int Parse(const TextMap& dic, const std::string& key, int defaultValue) {
    return ParseWith(dic, key, defaultValue, ParseInt);
}

double Parse(const TextMap& dic, const std::string& key, double defaultValue) {
    return ParseWith(dic, key, defaultValue, ParseNumber);
}

bool Parse(const TextMap& dic, const std::string& key, bool defaultValue) {
    return ParseWith(dic, key, defaultValue, ParseBool);
}

// This overload must stay beside the one for std::string. Without it, a literal as the default
// would pick the bool overload, because a pointer turns into a bool more readily than into a
// string. The same holds for the ValueMap versions.
std::string Parse(const TextMap& dic, const std::string& key, const char* defaultValue) {
    return Text(dic, key).value_or(defaultValue);
}

std::string Parse(const TextMap& dic, const std::string& key, const std::string& defaultValue) {
    return Text(dic, key).value_or(defaultValue);
}

DateTime Parse(const TextMap& dic, const std::string& key, DateTime defaultValue) {
    return ParseWith(dic, key, defaultValue, DateTime::Parse);
}

int Parse(const ValueMap& dic, const std::string& key, int defaultValue) {
    return ParseWith(dic, key, defaultValue, ParseInt);
}

double Parse(const ValueMap& dic, const std::string& key, double defaultValue) {
    return ParseWith(dic, key, defaultValue, ParseFloat);
}

Decimal Parse(const ValueMap& dic, const std::string& key, Decimal defaultValue) {
    return ParseWith(dic, key, defaultValue, Decimal::Parse);
}

bool Parse(const ValueMap& dic, const std::string& key, bool defaultValue) {
    return ParseWith(dic, key, defaultValue, ParseBool);
}

std::string Parse(const ValueMap& dic, const std::string& key, const char* defaultValue) {
    return Text(dic, key).value_or(defaultValue);
}

std::string Parse(const ValueMap& dic, const std::string& key, const std::string& defaultValue) {
    return Text(dic, key).value_or(defaultValue);
}

DateTime Parse(const ValueMap& dic, const std::string& key, DateTime defaultValue) {
    return ParseWith(dic, key, defaultValue, DateTime::Parse);
}

// Does not go through ParseWith, which looks in the map for the type of the default. Here the map
// holds a DateTime, while the default is an optional one and may be empty.
std::optional<DateTime> Parse(const ValueMap& dic, const std::string& key,
                              std::optional<DateTime> defaultValue) {
    const auto found = dic.find(key);
    const auto* date = found == dic.end() ? nullptr : found->second.If<DateTime>();
    if (date) return *date;
    const auto parsed = DateTime::Parse(Text(dic, key).value_or(""));
    return parsed ? parsed : defaultValue;
}

std::string ToStr(Vec2 vector) {
    return Fmt("({0},{1})", vector.x, vector.y);
}

std::string ToStr(Quaternion quaternion) {
    return Fmt("({0},{1},{2})", quaternion.x, quaternion.y, quaternion.z);
}

// Drops empty pieces: "a,,b," split at commas gives "a" and "b", and an empty text gives no piece.
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    while (!text.empty()) {
        const auto end = std::min(text.find(separator), text.size());
        if (end > 0) pieces.emplace_back(text.substr(0, end));
        // After the last piece there is no separator to skip, and `end + 1` would lie past the end
        // of the text, which remove_prefix does not allow.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pieces;
}

// Keeps empty fields, so that a field's position keeps its meaning: "a,,b" gives three fields, and
// an empty text gives one empty field.
std::vector<std::string> SplitFields(std::string_view text, char separator, size_t atLeast) {
    std::vector<std::string> fields;
    for (size_t start = 0, end = 0; end != text.npos; start = end + 1) {
        end = text.find(separator, start);
        // In the last round `end` is npos; the count is then far too large, and substr cuts it at
        // the end of the text.
        fields.emplace_back(text.substr(start, end - start));
    }
    // More fields than asked for are accepted. The message quotes just the first 40 characters, so
    // a long row does not flood it.
    if (fields.size() < atLeast)
        throw std::invalid_argument(
            Fmt("\"{0}\" has {1} of {2} fields", text.substr(0, 40), fields.size(), atLeast));
    return fields;
}

std::vector<std::string> FileContentToRows(std::string_view content) {
    std::string text(content);
    // Rows ending in "\r\n" and "\n" come out alike. Blank rows disappear, as Split drops them.
    std::erase(text, '\r');
    return Split(text, '\n');
}

std::string ToDisplayNum(Decimal number, int digital) {
    // The unit is chosen by the size without its sign, so negative numbers are shortened too: with
    // one digit, 1234 becomes 1.2k and -2500000 becomes -2.5m.
    const Decimal size = number < 0 ? -number : number;
    if (size < 1000) return number.Round(digital).ToString();
    if (size < 1'000'000) return (number / 1000).Round(digital).ToString() + "k";
    return (number / 1'000'000).Round(digital).ToString() + "m";
}

Decimal ToN(Decimal number, int N) {
    return number.Round(N);
}

// Ties go to the even neighbour: with N = 0, 2.5 becomes 2 and 3.5 becomes 4.
float ToN(float number, int N) {
    return static_cast<float>(RoundHalfEven(number, N));
}

double ToN(double number, int N) {
    return RoundHalfEven(number, N);
}

bool IsEqual(float num, float num2, float precision) {
    return std::abs(num - num2) < precision;
}

bool IsEqual(Decimal num, Decimal num2, Decimal precision) {
    const Decimal difference = num - num2;
    return (difference < 0 ? -difference : difference) < precision;
}

// A difference of exactly the threshold still counts as equal here, but not in IsEqual. With a
// threshold of 0 identical numbers are equal, while IsEqual with a precision of 0 finds none.
bool EqualF(float num1, float num2, float threshold) {
    return std::abs(num1 - num2) <= threshold;
}

Vec2 Rotate(Vec2 v, float degrees) {
    const Vec2 ray = Ray(degrees);
    // `ray` is where the vector (1, 0) ends up; (0, 1) ends up at (-ray.y, ray.x), and the two are
    // added in the proportions of `v`.
    return {ray.x * v.x - ray.y * v.y, ray.y * v.x + ray.x * v.y};
}

Vec3 ToVector(const std::vector<float>& arr) {
    // A missing y or z becomes 0, so a list with only 5 gives (5, 0, 0). An empty list throws,
    // from at().
    return {arr.at(0), arr.size() > 1 ? arr[1] : 0, arr.size() > 2 ? arr[2] : 0};
}

std::vector<float> ToArray(Vec3 vec) {
    return {vec.x, vec.y, vec.z};
}

std::vector<float> ToArray(Quaternion quaternion) {
    return {quaternion.x, quaternion.y, quaternion.z, quaternion.w};
}

Quaternion ToQuaternion(const std::vector<float>& arr) {
    // The order x, y, z, w is that of ToArray, so a quaternion survives the way there and back.
    // Elements after the fourth are ignored.
    if (arr.size() < 4) throw std::invalid_argument("Size must is 4");
    return {arr[0], arr[1], arr[2], arr[3]};
}

void AutoFit(Node& transform) {
    if (!GameContext::IsNotchScreen) return;
    // The notches lie at the ends of the long side, so upright the node grows along y and
    // otherwise along x.
    const Vec2 outwards = GameContext::IsPortrait() ? Vec2{0, 1} : Vec2{1, 0};
    // The heights are added to the present offsets, so a second call on the same node moves its
    // edges out once more. Negative heights count as 0.
    transform.SetOffsets(transform.OffsetMin() - outwards * std::max(0.f, GameContext::BottomNotchHeight),
                         transform.OffsetMax() + outwards * std::max(0.f, GameContext::TopNotchHeight));
}

}  // namespace Pellam::ExtensionHelper

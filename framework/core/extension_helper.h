#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/scene/node.h"
#include "framework/core/common.h"

namespace Pellam {

using TextMap = OrderedMap<std::string, std::string>;

// Conversions between texts, numbers, dates and lists.
namespace ExtensionHelper {

// Milliseconds since 1970.
int64_t GetTimeStamp(DateTime dateTime, bool isLocalTime);
std::string ToDatetimeStr(DateTime dateTime, std::string_view format = "yyyy-MM-dd HH:mm:ss");
std::optional<std::string> ToDatetimeStr(std::optional<DateTime> dateTime,
                                         std::string_view format = "yyyy-MM-dd HH:mm:ss");
std::string ToDateStr(DateTime dateTime, std::string_view format = "yyyy-MM-dd");
DateTime FirstDateInMonth(DateTime date);
DateTime LasDateInMonth(DateTime date);
int DaysInMonth(DateTime date);

DateTime ToDateTime(std::string_view s, DateTime defaultValue);
int ToInt(std::string_view s, int defaultValue = 0);
float ToFloat(std::string_view s, float defaultValue = 0);
// These throw std::invalid_argument, and std::out_of_range for an integer beyond 32 bits.
DateTime ToDateTimeWithException(std::string_view s);
int ToIntWithException(std::string_view s);
float ToFloatWithException(std::string_view s);

// What saved records and configuration files hold under `key`, read leniently: a number or its text. Missing,
// null, empty and unreadable values give `defaultValue`.
int Parse(const TextMap& dic, const std::string& key, int defaultValue);
double Parse(const TextMap& dic, const std::string& key, double defaultValue);
bool Parse(const TextMap& dic, const std::string& key, bool defaultValue);
std::string Parse(const TextMap& dic, const std::string& key, const char* defaultValue);
std::string Parse(const TextMap& dic, const std::string& key, const std::string& defaultValue);
DateTime Parse(const TextMap& dic, const std::string& key, DateTime defaultValue);
int Parse(const ValueMap& dic, const std::string& key, int defaultValue);
double Parse(const ValueMap& dic, const std::string& key, double defaultValue);
Decimal Parse(const ValueMap& dic, const std::string& key, Decimal defaultValue);
bool Parse(const ValueMap& dic, const std::string& key, bool defaultValue);
std::string Parse(const ValueMap& dic, const std::string& key, const char* defaultValue);
std::string Parse(const ValueMap& dic, const std::string& key, const std::string& defaultValue);
DateTime Parse(const ValueMap& dic, const std::string& key, DateTime defaultValue);
std::optional<DateTime> Parse(const ValueMap& dic, const std::string& key,
                              std::optional<DateTime> defaultValue);

// Joins a list; the entries of a map become "key:value".
template <class Set>
std::string ToStr(const Set& set, std::string_view spliter = ",") {
    std::string text;
    bool first = true;
    for (const auto& element : set) {
        if (!first) text += spliter;
        first = false;
        if constexpr (requires { element.second; })
            text += TextOf(element.first) + ":" + TextOf(element.second);
        else
            text += TextOf(element);
    }
    return text;
}
std::string ToStr(Vec2 vector);
std::string ToStr(Quaternion quaternion);

// The pieces of `text` between the separators, without the empty ones.
std::vector<std::string> Split(std::string_view text, char separator);

// All pieces, also the empty ones. Throws std::invalid_argument when there are fewer than `atLeast`.
std::vector<std::string> SplitFields(std::string_view text, char separator, size_t atLeast = 1);

// Reads back what ToStr made of a map: pieces that are no pair are skipped, a later key replaces an earlier
// one.
template <class KeySelector, class ValueConverter>
requires std::invocable<ValueConverter, std::string>
auto ToDic(std::string_view str, KeySelector keySelector, ValueConverter valueConverter, char spliter = ',') {
    using Key = std::decay_t<std::invoke_result_t<KeySelector, std::string>>;
    using Content = std::decay_t<std::invoke_result_t<ValueConverter, std::string>>;
    OrderedMap<Key, Content> dic;
    for (const std::string& piece : Split(str, spliter)) {
        const auto colon = piece.find(':');
        if (colon == piece.npos || piece.find(':', colon + 1) != piece.npos) continue;
        dic[keySelector(piece.substr(0, colon))] = valueConverter(piece.substr(colon + 1));
    }
    return dic;
}
template <class KeySelector>
auto ToDic(std::string_view str, KeySelector keySelector, char spliter = ',') {
    return ToDic(
        str, keySelector, [](const std::string& text) { return ToIntWithException(text); }, spliter);
}

std::vector<std::string> FileContentToRows(std::string_view content);

// 1234 gives 1.23k.
std::string ToDisplayNum(Decimal number, int digital = 2);
template <class T>
requires std::is_arithmetic_v<T> std::string ToDisplayNum(T number, int digital = 2) {
    return ToDisplayNum(Decimal(static_cast<double>(number)), digital);
}

// Ties go to the even neighbour.
Decimal ToN(Decimal number, int N = 2);
float ToN(float number, int N = 2);
double ToN(double number, int N = 2);

bool IsEqual(float num, float num2, float precision = 0.001f);  // strictly closer than that
bool IsEqual(Decimal num, Decimal num2, Decimal precision);
bool EqualF(float num1, float num2, float threshold = 0.00001f);  // that close or closer

Vec2 Rotate(Vec2 v, float degrees);  // counter-clockwise
Vec3 ToVector(const std::vector<float>& arr);
std::vector<float> ToArray(Vec3 vec);
std::vector<float> ToArray(Quaternion quaternion);
Quaternion ToQuaternion(const std::vector<float>& arr);

// Enlarges a rectangle that was laid out between the screen's notches until it reaches the edges.
void AutoFit(Node& transform);

}  // namespace ExtensionHelper

}  // namespace Pellam

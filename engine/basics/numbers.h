#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

// Number texts, always with '.' as the decimal point whatever the machine's language.
namespace Engine {

// The three ways a number may be written. White space around it and a leading sign are always allowed.
std::optional<int64_t> ParseInt64(std::string_view text);  // 12
std::optional<int> ParseInt(std::string_view text);        // 12, within 32 bits
std::optional<double> ParseFloat(std::string_view text);   // 1.5e3, NaN, Infinity
std::optional<double> ParseNumber(std::string_view text);  // 1,234.5 or 12.5-

// "true" and "false" in any letter case.
std::optional<bool> ParseBool(std::string_view text);

// At most 7 significant digits: 0.1, 1.5, 1E+10.
std::string FloatText(float value);
// At most 15 significant digits.
std::string DoubleText(double value);
// As short as possible, yet reading back gives the same value.
std::string ExactText(float value);
std::string ExactText(double value);

// Ties go to the even neighbour: 2.5 gives 2, 3.5 gives 4.
double RoundHalfEven(double value, int digits = 0);

// The nearest number from `lowest` up that fits into 32 bits.
int ClampToInt(int64_t value, int lowest = std::numeric_limits<int>::min());

// 0.004 gives 1, and 0.6 gives 60 although as a float it is a little more.
int CeilPercent(float share);

std::string_view Trim(std::string_view text);

}  // namespace Engine

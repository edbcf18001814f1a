#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/basics/value.h"

namespace Engine {

struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Compact JSON in pure ASCII, members in their order. Whole numbers that a double can't hold become texts,
// NaN and infinities null. Lists and maps nested deeper than 25 are an error.
std::string WriteJson(const Value& value);

// Whole numbers of fewer than 19 digits become int or int64_t, all others double.
Value ParseJson(std::string_view text);

}  // namespace Engine

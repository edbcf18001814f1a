#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/basics/named_enum.h"
#include "engine/basics/numbers.h"

namespace Engine {

// How a value reads in a text: True and False, nothing for null, names for enumerations.
template <class T>
std::string TextOf(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        return value ? "True" : "False";
    } else if constexpr (std::is_null_pointer_v<T> || std::is_same_v<T, std::nullopt_t>) {
        return {};
    } else if constexpr (std::is_same_v<T, char>) {
        return std::string(1, value);
    } else if constexpr (std::is_integral_v<T>) {
        return std::to_string(value);
    } else if constexpr (std::is_same_v<T, float>) {
        return FloatText(value);
    } else if constexpr (std::is_floating_point_v<T>) {
        return DoubleText(value);
    } else if constexpr (std::is_convertible_v<T, const char*>) {
        const char* text = value;
        return text ? text : "";
    } else if constexpr (std::is_convertible_v<T, std::string_view>) {
        return std::string(std::string_view(value));
    } else if constexpr (NamedEnum<T>) {
        return EnumName(value);
    } else if constexpr (std::is_enum_v<T>) {
        return std::to_string(static_cast<int>(value));
    } else if constexpr (requires { value.ToString(); }) {
        return value.ToString();
    } else {
        return value ? TextOf(*value) : std::string();
    }
}

struct FmtArg {
    template <class T>
    FmtArg(const T& value) : text(TextOf(value)) {
        if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>)
            number = static_cast<double>(value);
    }

    std::string text;
    std::optional<double> number;
};

std::string FmtList(std::string_view pattern, const std::vector<FmtArg>& args);

// Fmt("{0} of {1}", 3, "five"); "{{" and "}}" stand for braces. {0:N0} groups thousands, {0:F2} fixes the
// decimal places, {0:00} pads with zeros. Patterns come from translators: what can't be filled stays as it
// is.
template <class... T>
std::string Fmt(std::string_view pattern, const T&... args) {
    return FmtList(pattern, {FmtArg(args)...});
}

}  // namespace Engine

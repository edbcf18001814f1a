#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace Engine {

using EnumNames = std::vector<std::pair<std::string, int>>;

// Reads the list of an enumeration as it stands in the source: "Low, High = 5".
EnumNames ReadEnumNames(std::string_view declaration);

// Declares an enumeration whose values know their names:
//     NAMED_ENUM(Season, Spring, Summer, Autumn = 5)
#define NAMED_ENUM(Name, ...)                                                           \
    enum class Name : int { __VA_ARGS__ };                                              \
    inline const ::Engine::EnumNames& NamesOf(Name) {                                   \
        static const ::Engine::EnumNames names = ::Engine::ReadEnumNames(#__VA_ARGS__); \
        return names;                                                                   \
    }

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    NamesOf(e);
};

// A value without a name gives its number.
template <NamedEnum E>
std::string EnumName(E value) {
    for (const auto& [name, number] : NamesOf(value))
        if (number == static_cast<int>(value)) return name;
    return std::to_string(static_cast<int>(value));
}

// Takes the name or the number.
template <NamedEnum E>
std::optional<E> ParseEnum(std::string_view text) {
    for (const auto& [name, number] : NamesOf(E{}))
        if (name == text || std::to_string(number) == text) return static_cast<E>(number);
    return std::nullopt;
}

template <NamedEnum E>
std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const auto& entry : NamesOf(E{})) values.push_back(static_cast<E>(entry.second));
    return values;
}

}  // namespace Engine

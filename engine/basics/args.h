#pragma once

#include <any>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/basics/console.h"
#include "engine/basics/fmt.h"

namespace Engine {

// What messages and pages are handed when they are sent or opened.
using Args = std::vector<std::any>;

namespace Detail {

template <class T, class... Stored>
bool TakeAs(const std::any& any, T& result) {
    return ([&] {
        const auto* stored = std::any_cast<Stored>(&any);
        if (stored) result = static_cast<T>(*stored);
        return stored != nullptr;
    }() || ...);
}

template <class T>
bool ReadArg(const std::any& any, T& result) {
    if (const T* stored = std::any_cast<T>(&any)) {
        result = *stored;
        return true;
    }
    if constexpr (std::is_same_v<T, std::string>) {
        return TakeAs<T, const char*, char*, std::string_view>(any, result);
    } else if constexpr (std::is_floating_point_v<T>) {
        return TakeAs<T, float, double, int, int64_t>(any, result);
    } else if constexpr ((std::is_integral_v<T> && !std::is_same_v<T, bool>) || std::is_enum_v<T>) {
        return TakeAs<T, int, int64_t, unsigned, size_t, long long, short>(any, result);
    } else {
        return false;
    }
}

}  // namespace Detail

// The argument at `index`, `otherwise` when it is missing or null. Texts are asked for as std::string;
// numbers and enumerations convert. Anything else must have been put in as exactly T: a lambda goes in as the
// std::function it is to be, an enumeration comes out as itself.
template <class T>
T Arg(const Args& args, size_t index, T otherwise = {}) {
    if (index >= args.size() || !args[index].has_value() || args[index].type() == typeid(nullptr))
        return otherwise;
    T result = otherwise;
    if (!Detail::ReadArg(args[index], result))
        Console::Warning(Fmt("argument {0} is of another type than its reader expects", index));
    return result;
}

}  // namespace Engine

#pragma once

#include <any>
#include <stdexcept>
#include <string>

#include "engine/basics/args.h"

namespace Pellam {

// A value with its name.
template <class T>
struct SourceItem {
    std::string Key;
    T Value{};
};

namespace AotSafe {

// Hands every element of a list whose type is only known at run time to `action`. Null holds none.
template <class T, class F>
void ForEach(const std::any& enumerable, F action) {
    if (!enumerable.has_value()) return;
    const auto* list = std::any_cast<Engine::Args>(&enumerable);
    if (!list) throw std::invalid_argument("enumerable is no list");
    for (const std::any& element : *list) action(std::any_cast<T>(element));
}

}  // namespace AotSafe

}  // namespace Pellam

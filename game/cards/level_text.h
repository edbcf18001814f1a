#pragma once

#include <string_view>
#include <vector>

#include "framework/core/extension_helper.h"

namespace Game {

// The numbers of a list in a level file; an empty text is an empty list, anything malformed throws.
inline std::vector<int> ReadInts(std::string_view text, char separator) {
    std::vector<int> values;
    if (text.empty()) return values;
    for (const std::string& piece : Pellam::ExtensionHelper::SplitFields(text, separator))
        values.push_back(Pellam::ExtensionHelper::ToIntWithException(piece));
    return values;
}

}  // namespace Game

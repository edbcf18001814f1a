/*
 * Takes just the names from what the enum name reader finds, in its order.
 */
#include "engine/basics/record.h"

namespace Engine {

std::vector<std::string> FieldNamesIn(std::string_view list) {
    std::vector<std::string> names;
    for (const auto& entry : ReadEnumNames(list)) names.push_back(entry.first);
    return names;
}

}  // namespace Engine

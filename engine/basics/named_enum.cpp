/*
 * Splits the list at its commas and numbers the entries as C++ does: "Low, High = 5, Top" gives 0,
 * 5 and 6.
 */
#include "engine/basics/named_enum.h"

#include <cstdlib>

#include "engine/basics/numbers.h"

namespace Engine {

EnumNames ReadEnumNames(std::string_view declaration) {
    EnumNames names;
    int next = 0;
    // A comma after the last entry leaves only blanks, which add no name.
    while (!Trim(declaration).empty()) {
        const auto comma = declaration.find(',');
        const std::string_view entry = declaration.substr(0, comma);
        declaration = comma == declaration.npos ? std::string_view() : declaration.substr(comma + 1);

        const auto equals = entry.find('=');
        // Base 0 also takes hexadecimal, so 0x10 counts as 16.
        if (equals != entry.npos)
            next = std::strtol(std::string(entry.substr(equals + 1)).c_str(), nullptr, 0);
        names.emplace_back(Trim(entry.substr(0, equals)), next++);
    }
    return names;
}

}  // namespace Engine

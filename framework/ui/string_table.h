#pragma once

#include <functional>
#include <string>

namespace Pellam {

// Reads the XML of a language: every <string name="KEY">TEXT</string> below <Resources>. Returns what is
// wrong with it; empty when it was read to its end.
std::string ReadStringTable(
    const std::string& xml,
    const std::function<void(const std::string& key, const std::string& text)>& entry);

}  // namespace Pellam

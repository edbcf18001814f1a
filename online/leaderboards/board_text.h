#pragma once

#include <string>

// What strangers have written, fit to be shown.
namespace Game {

// At most `most` letters (as UTF-16 counts them) of a name, without line ends and colour tags.
std::string ShownName(const std::string& name, size_t most);

}  // namespace Game

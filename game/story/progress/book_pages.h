#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Game {

// Cuts a text into pages of which each `fits`. Its lines are paragraphs. Languages without spaces are cut
// between characters, all others between words; what doesn't even fit alone has a page to itself.
std::vector<std::string> CutIntoPages(const std::string& text, bool betweenCharacters,
                                      const std::function<bool(const std::string&)>& fits);

}  // namespace Game

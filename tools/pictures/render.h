#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/graphics/sprite.h"

namespace Tools {

// One SVG source, and the PNG made from it.
struct Drawing {
    std::string name;  // path below the sources, without extension
    std::filesystem::path png;
    std::string source;  // its fingerprint
    int width = 0, height = 0;
    Engine::Border border;
    bool ownFile = false;
    size_t group = 0;    // drawings of one are wanted in one atlas
    bool early = false;  // wanted from the start of the game on
};

// Renders every changed source below `sources` into `cache`, several at a time. Throws std::runtime_error
// naming all files that failed, with the reasons.
std::vector<Drawing> RenderAll(const std::filesystem::path& sources, const std::filesystem::path& cache);

void Convert(const std::string& svg, const std::string& png);

}  // namespace Tools

#pragma once

#include "tools/pictures/render.h"

namespace Tools {

// Lays the drawings into few large pictures, beside an index `pictures.json` that says what lies where.
void Pack(const std::vector<Drawing>& drawings, const std::filesystem::path& output);

}  // namespace Tools

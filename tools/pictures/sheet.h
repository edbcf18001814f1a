#pragma once

#include "tools/pictures/render.h"

namespace Tools {

// One picture that shows all drawings with their names and sizes.
void DrawSheet(const std::vector<Drawing>& drawings, const std::filesystem::path& cache,
               const std::filesystem::path& output);

}  // namespace Tools

#pragma once

#include <vector>

#include "engine/basics/geometry.h"

struct SDL_Rect;
struct SDL_Vertex;

namespace Engine {

class Texture;

// All that the driver is given for a frame: one call for each run of triangles from one texture.
struct Frame {
    struct Run {
        const Texture* texture;
        size_t end;  // among the vertices
    };
    std::vector<SDL_Vertex> vertices;
    std::vector<Run> runs;
    Color background;
    int width = 0, height = 0;  // of the window, in pixels
};

// The pixels in which two frames can differ; empty when they look the same.
SDL_Rect ChangedPart(const Frame& before, const Frame& now);

// Only the triangles that meet these pixels, written to `result`.
const Frame& Within(const SDL_Rect& part, const Frame& frame, Frame& result);

}  // namespace Engine

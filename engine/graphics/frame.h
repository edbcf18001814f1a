#pragma once

#include <vector>

#include "engine/basics/geometry.h"

struct SDL_Rect;
struct SDL_Vertex;

namespace Engine {

class Texture;

// All that is drawn in a frame: one run of triangles from one texture after the other.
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

// The same for these pixels, with runs joined where nothing between them is in the way: each will be a call
// to the driver. Returns `frame` itself when nothing can be joined, else `result`.
const Frame& InFewCalls(const Frame& frame, const SDL_Rect& part, Frame& result);

}  // namespace Engine

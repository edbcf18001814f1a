#pragma once

#include <string>

#include "engine/basics/geometry.h"

namespace Engine {

class Texture;

struct Border {
    float left = 0, top = 0, right = 0, bottom = 0;
    friend bool operator==(const Border&, const Border&) = default;
};

// A picture: one rectangle of a texture. A pixel is a unit of the screen.
struct Sprite {
    std::string name;  // without folders
    const Texture* texture = nullptr;
    Vec2 size;
    Rect uv{0, 0, 1, 1};  // y is the upper edge: v grows downwards
    Border border;        // keeps its size when the picture is drawn sliced
};

}  // namespace Engine

#pragma once

#include <vector>

#include "engine/basics/geometry.h"

namespace Engine {

class Texture;

struct Vertex {
    Vec2 position;
    Color color;
    Vec2 uv;  // 0..1 within the texture, v downwards
};

// What a graphic draws: three vertices a triangle, all from one texture (none: plain colour). Positions are
// in the graphic's own coordinates until the drawing list takes them to the screen.
struct Mesh {
    const Texture* texture = nullptr;
    bool additive = false;  // adds light to what lies below
    std::vector<Vertex> vertices;

    void AddTriangle(const Vertex& a, const Vertex& b, const Vertex& c) {
        vertices.insert(vertices.end(), {a, b, c});
    }
    // Corners in order round the quad.
    void AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }
};

}  // namespace Engine

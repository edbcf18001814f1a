#pragma once

#include <span>
#include <vector>

#include "engine/graphics/mesh.h"

namespace Engine {

// Convex polygons, corners in order round them, either way.
using Polygon = std::vector<Vec2>;

Polygon Corners(const Rect& rect);
Polygon Circle(Vec2 center, float radius);  // empty without a radius
// Larger by `margin` on every side.
Polygon Grown(std::span<const Vec2> polygon, float margin);

bool Contains(std::span<const Vec2> polygon, Vec2 point);

// Cuts off what lies outside. Costs little when all or nothing does.
void Clip(Mesh& mesh, std::span<const Vec2> polygon);
// Cuts off what lies inside.
void CutOut(Mesh& mesh, std::span<const Vec2> polygon);

}  // namespace Engine

#pragma once

#include <span>

#include "engine/basics/named_enum.h"
#include "engine/graphics/mesh.h"
#include "engine/graphics/sprite.h"

namespace Engine {

// Sliced: the picture's border keeps its size, the middle stretches. Filled: as sliced, cut off at the fill
// amount.
NAMED_ENUM(ImageType, Simple, Sliced, Filled)
NAMED_ENUM(FillMethod, Horizontal, Vertical, Radial360)
NAMED_ENUM(FillOrigin, Left, Bottom, Right, Top)

struct ImageStyle {
    ImageType type = ImageType::Simple;
    Color color{};
    bool preserveAspect = false;
    FillMethod fillMethod = FillMethod::Horizontal;
    FillOrigin fillOrigin = FillOrigin::Left;
    bool clockwise = true;
    float fillAmount = 1;
};

// Without a sprite: a plain rectangle.
Mesh ImageMesh(const Rect& rect, const Sprite* sprite, const ImageStyle& style = {});

// Adds a picture whose middle and half sides are given, turned and slanted as they say. It goes into the last
// mesh if that draws from the same texture.
void AddPicture(std::vector<Mesh>& meshes, const Sprite& sprite, Vec2 middle, Vec2 right, Vec2 up,
                Color color, bool additive = false);

// A rectangle with a convex hole in it, whose edge fades over `softness` outwards.
Mesh HoleMesh(const Rect& rect, std::span<const Vec2> hole, Color color, float softness = 0);

// The light of a slanted band that sweeps over a picture; at 0 it has not entered `area` yet, at 1 it has
// left.
Mesh ShineMesh(const Mesh& picture, const Rect& area, float progress, float width = 120, Color color = {});

// Takes a picture away in irregular patches; at 0 it is whole, at 1 gone.
void Dissolve(Mesh& picture, float progress);

}  // namespace Engine

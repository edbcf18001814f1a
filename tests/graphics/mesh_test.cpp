/*
 * Checks the triangles that ImageMesh, Clip and HoleMesh make for plain, sliced, partly filled,
 * clipped and pierced pictures. Most checks measure the covered area and the opacity at chosen
 * points, so a shape may be split into triangles differently without breaking them. The helpers
 * read the vertices in threes, one triangle after another, with y pointing up.
 */
#include <gtest/gtest.h>

#include "engine/graphics/clip.h"
#include "engine/graphics/image_mesh.h"
#include "engine/graphics/texture.h"

namespace Engine {
namespace {

// Adds half the cross product of two sides for each triangle. The absolute value makes the turning
// direction irrelevant, but triangles that overlap count twice, so a right sum also speaks against
// overlaps.
float Area(const Mesh& mesh) {
    float area = 0;
    for (size_t i = 0; i < mesh.vertices.size(); i += 3) {
        const Vec2 a = mesh.vertices[i].position;
        const Vec2 ab = mesh.vertices[i + 1].position - a, ac = mesh.vertices[i + 2].position - a;
        area += std::abs(ab.x * ac.y - ab.y * ac.x) / 2;
    }
    return area;
}

// How opaque the mesh is at a place; 0 where it does not reach.
float AlphaAt(const Mesh& mesh, Vec2 p) {
    const auto cross = [](Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; };
    for (size_t i = 0; i < mesh.vertices.size(); i += 3) {
        const Vertex *a = &mesh.vertices[i], *b = a + 1, *c = a + 2;
        const float whole = cross(b->position - a->position, c->position - a->position);
        // u and v are the weights of a and b at p, and c has the rest. Inside the triangle none is
        // negative. A triangle without area divides by zero here and fails the test below, so it
        // is passed over.
        const float u = cross(b->position - p, c->position - p) / whole;
        const float v = cross(c->position - p, a->position - p) / whole;
        if (u >= 0 && v >= 0 && u + v <= 1) return a->color.a * u + b->color.a * v + c->color.a * (1 - u - v);
    }
    return 0;
}

constexpr Rect square{0, 0, 100, 100};

TEST(Clip, KeepsWhatLiesInsideWithItsTexture) {
    struct Case {
        const char* what;
        Polygon polygon;
        float area;
    };
    // The turned mask is a square on its tip with diagonals of 100, so it covers 100 * 100 / 2 =
    // 5000, whichever way its corners run. A mask without area hides everything.
    const Case cases[] = {
        {"all of it", Corners({-10, -10, 200, 200}), 10000},
        {"nothing", Corners({200, 0, 50, 50}), 0},
        {"a quarter", Corners({50, 50, 100, 100}), 2500},
        {"a turned mask", {{50, 0}, {100, 50}, {50, 100}, {0, 50}}, 5000},
        {"the other way round", {{50, 0}, {0, 50}, {50, 100}, {100, 50}}, 5000},
        {"a mask without area", {{50, 0}, {50, 0}, {50, 100}}, 0},
    };
    for (const auto& [what, polygon, area] : cases) {
        Mesh mesh = ImageMesh(square, nullptr);
        Clip(mesh, polygon);
        EXPECT_NEAR(Area(mesh), area, 0.1f) << what;
        for (const Vertex& v : mesh.vertices) {
            // Corners made by the cut need a texture place of their own. The picture fills a
            // square of 100, so u is x / 100 and v is 1 - y / 100, as v runs downwards.
            EXPECT_NEAR(v.uv.x, v.position.x / 100, 1e-4f) << what;
            EXPECT_NEAR(v.uv.y, 1 - v.position.y / 100, 1e-4f) << what;
        }
    }
}

class PictureMesh : public testing::Test {
protected:
    Texture texture{64, 64, nullptr};
    // The sprite takes 32 of the texture's 64 pixels each way. Its border of 8 therefore ends at 8
    // / 64 = 0.125, and the far one begins at 24 / 64 = 0.375.
    Sprite sprite{"frame", &texture, {32, 32}, {0, 0, 0.5f, 0.5f}, {8, 8, 8, 8}};
};

TEST_F(PictureMesh, SlicedKeepsItsBorderAndShrinksItWhenThereIsNoRoom) {
    const auto uvAt = [&](const Rect& rect, Vec2 place) {
        for (const Vertex& v : ImageMesh(rect, &sprite, {.type = ImageType::Sliced}).vertices)
            if ((v.position - place).Length() < 0.01f) return v.uv;
        // No corner lies at that place. The value matches no expected one, so the comparison
        // fails.
        return Vec2{-1, -1};
    };
    EXPECT_EQ(uvAt({0, 0, 200, 100}, {8, 92}), (Vec2{0.125f, 0.125f}));
    EXPECT_EQ(uvAt({0, 0, 200, 100}, {192, 8}), (Vec2{0.375f, 0.375f}));
    // Two borders of 8 don't fit into a width of 8, so they shrink by half, and the height
    // follows: the inner corner lies at 4 and at 100 - 4 = 96, still with the texture place of the
    // full border.
    EXPECT_EQ(uvAt({0, 0, 8, 100}, {4, 96}), (Vec2{0.125f, 0.125f}));
}

TEST_F(PictureMesh, AspectIsKeptInTheMiddle) {
    const Mesh mesh = ImageMesh({0, 0, 200, 100}, &sprite, {.preserveAspect = true});
    // A square sprite in 200 by 100 becomes 100 by 100 in the middle, from x = 50 to 150, so 49
    // lies outside and 51 inside.
    EXPECT_NEAR(Area(mesh), 10000, 0.1f);
    EXPECT_EQ(AlphaAt(mesh, {49, 50}), 0);
    EXPECT_EQ(AlphaAt(mesh, {51, 50}), 1);
}

TEST(FilledImage, ShowsItsAmountFromItsOrigin) {
    struct Case {
        FillMethod method;
        FillOrigin origin;
        bool clockwise;
        Vec2 shown, hidden;
    };
    using enum FillOrigin;
    // A quarter of the square is shown. For the straight fills its edge is 25 from the origin,
    // between the points at 20 and 30. For the radial ones it is one quadrant, which from Top lies
    // on the right when clockwise and on the left otherwise.
    const Case cases[] = {
        {FillMethod::Horizontal, Left, true, {20, 50}, {30, 50}},
        {FillMethod::Horizontal, Right, true, {80, 50}, {70, 50}},
        {FillMethod::Vertical, Bottom, true, {50, 20}, {50, 30}},
        {FillMethod::Vertical, Top, true, {50, 80}, {50, 70}},
        {FillMethod::Radial360, Top, true, {70, 80}, {30, 80}},
        {FillMethod::Radial360, Top, false, {30, 80}, {70, 80}},
        {FillMethod::Radial360, Left, true, {30, 80}, {30, 20}},
    };
    for (const auto& [method, origin, clockwise, shown, hidden] : cases) {
        const Mesh mesh = ImageMesh(square, nullptr,
                                    {.type = ImageType::Filled,
                                     .fillMethod = method,
                                     .fillOrigin = origin,
                                     .clockwise = clockwise,
                                     .fillAmount = 0.25f});
        EXPECT_NEAR(Area(mesh), 2500, 1);
        EXPECT_NEAR(AlphaAt(mesh, shown), 1, 1e-4f) << int(method) << " from " << int(origin);
        EXPECT_EQ(AlphaAt(mesh, hidden), 0) << int(method) << " from " << int(origin);
    }
}

TEST(Hole, IsClearAndTheRestCovered) {
    const Color dim{0, 0, 0, 0.8f};
    const Mesh mesh = HoleMesh(square, Circle({30, 50}, 20), dim, 10);
    EXPECT_EQ(AlphaAt(mesh, {30, 50}), 0);
    // The edge fades over 10 units outside the radius of 20. This point is 25 from the centre,
    // halfway through, so it has half of 0.8.
    EXPECT_NEAR(AlphaAt(mesh, {55, 50}), 0.4f, 0.05f);
    for (Vec2 p : {Vec2{65, 50}, {1, 1}, {99, 99}, {99, 1}}) EXPECT_NEAR(AlphaAt(mesh, p), 0.8f, 1e-3f);
    EXPECT_NEAR(Area(HoleMesh(square, Circle({30, 50}, -50), dim)), 10000, 0.1f)
        << "a closed iris has no hole";
}

}  // namespace
}  // namespace Engine

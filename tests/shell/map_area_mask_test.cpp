/*
 * Turns outlines into masks and samples the alpha at single pixels. The outline is measured from
 * the middle of the picture, the samples from its corner.
 */
#include "game/story/buildings/map_area_mask.h"

#include <gtest/gtest.h>

using Engine::Vec2;
using Game::MapAreaMask;

// 200 wide and 100 high in the middle of 400 x 300.
TEST(MapAreaMask, IsDarkInsideAndSoftAtItsEdges) {
    const std::vector<Vec2> square{{-100, -50}, {-100, 50}, {100, 50}, {100, -50}};
    const auto mask = MapAreaMask::CreateMaskData(square, {400, 300});
    ASSERT_TRUE(mask);
    struct Case {
        int x, y;
        float alpha;
    };
    // In pixels the outline covers x 100 to 300 and y 100 to 200. Alpha grows by about 0.01 a
    // pixel from the nearest edge, 0.23 at 22 pixels and 0.25 at 25, up to 0.5 in the middle.
    for (const auto& [x, y, alpha] : {Case{200, 150, 0.5f},
                                      {200, 102, 0.05f},
                                      {200, 198, 0.05f},
                                      {200, 122, 0.23f},
                                      {125, 150, 0.25f},
                                      {60, 150, 0},
                                      {200, 60, 0}})
        EXPECT_NEAR(mask->At(x, y), alpha, 0.04f) << x << ", " << y;
}

// Also with points outside the picture, in any order round the outline, or too few of them.
TEST(MapAreaMask, TakesAnyOutline) {
    const std::vector<Vec2> wide{{500, 0}, {0, -400}, {-500, 0}, {0, 400}};
    const auto mask = MapAreaMask::CreateMaskData(wide, {300, 200});
    ASSERT_TRUE(mask);
    // The nearest edge is some 312 pixels away, yet alpha is no higher than 0.5, so it stops
    // rising there.
    EXPECT_NEAR(mask->At(150, 100), 0.5f, 0.01f);
    EXPECT_FALSE(MapAreaMask::CreateMaskData({wide[0], wide[1], wide[2]}, {300, 200}));
    EXPECT_FALSE(MapAreaMask::CreateMaskData(wide, {0, 0}));
}

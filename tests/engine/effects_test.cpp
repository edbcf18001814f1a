/*
 * Drives particles, the hole mask and the shine through a live scene and checks what they count,
 * draw and let through. Step moves game time and the scene together in small steps, so the timed
 * effects run without waiting. The mask tests need no time and ask Pointer or the meshes directly.
 */
#include <gtest/gtest.h>

#include "engine/basics/random.h"
#include "engine/input/pointer.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "engine/widgets/effects.h"
#include "engine/widgets/hole_mask.h"
#include "engine/widgets/image.h"
#include "engine/widgets/particles.h"
#include "tests/engine/template_folder.h"

namespace Engine {
namespace {

void Step(double seconds) {
    // The limit above zero absorbs rounding: after ten steps of 0.01 a tiny rest of 0.1 may
    // remain, which must not cause another step.
    for (double left = seconds; left > 0.001; left -= 0.01) {
        GameTime::Advance(0.01);
        Scene::Current().Step();
    }
}

TEST(Particles, LiveAsLongAsTheyShouldAndLeaveTheDiceAlone) {
    const TemplateFolder folder;
    folder.Write("Sparks", R"({ "component": "Particles", "sprites": [""], "autoPlay": false, "burst": 10,
        "rate": 100, "duration": 0.5, "life": [1, 1], "speed": [50, 100] })");
    auto& sparks = *Templates::Create("Sparks", Scene::Current().Root()).Get<Particles>();
    Dice().Seed(5);
    // Drawn and then seeded again, so the same number at the end shows that the particles took
    // none from the shared dice.
    const int first = Dice().Between(0, 1000000);
    Dice().Seed(5);
    Step(0.1);
    EXPECT_EQ(sparks.Count(), 0u);
    sparks.Play();
    EXPECT_EQ(sparks.Count(), 10u);
    Step(0.7);
    // The burst of 10 plus 100 a second for 0.5 seconds makes 60, and none has reached its life of
    // one second.
    EXPECT_NEAR(static_cast<double>(sparks.Count()), 60, 1);
    Step(0.5);
    // At 1.2 seconds the burst and what was born before 0.2 are gone, leaving about 30.
    EXPECT_LT(sparks.Count(), 50u);
    Step(0.5);
    EXPECT_EQ(sparks.Count(), 0u);
    EXPECT_EQ(Dice().Between(0, 1000000), first);
}

TEST(HoleMask, LetsTouchesThroughItsHoleOnly) {
    Node& button = Scene::Current().Create("button");
    button.Add<Image>();
    Node& cover = Scene::Current().Create("cover");
    cover.Stretch();
    auto& mask = cover.Add<HoleMask>();
    mask.touchThrough = true;
    mask.SetHole({0, 0}, 30);
    EXPECT_EQ(Pointer::TopmostAt({0, 0}), &button);
    EXPECT_EQ(Pointer::TopmostAt({40, 0}), &cover);
    mask.SetHole({0, 0}, -50);  // an iris that has closed
    EXPECT_EQ(Pointer::TopmostAt({0, 0}), &cover);
    mask.SetHole(Rect{-5, -5, 10, 10});
    EXPECT_EQ(Pointer::TopmostAt({0, 0}), &button);
    mask.touchThrough = false;
    EXPECT_EQ(Pointer::TopmostAt({0, 0}), &cover);
}

TEST(HoleMask, StaysClearInItsWindowToo) {
    Node& cover = Scene::Current().Create("cover");
    cover.SetSize({100, 100});
    auto& mask = cover.Add<HoleMask>();
    // Adds up the areas of the triangles, each half the cross product of two sides.
    const auto darkened = [&] {
        const auto& v = mask.Meshes().face.at(0).vertices;
        float area = 0;
        for (size_t i = 0; i + 2 < v.size(); i += 3) {
            const Vec2 a = v[i + 1].position - v[i].position, b = v[i + 2].position - v[i].position;
            area += std::abs(a.x * b.y - a.y * b.x) / 2;
        }
        return area;
    };
    mask.SetHole(Rect{-40, -40, 20, 20});
    mask.SetWindow(Corners({10, 10, 30, 20}));
    EXPECT_NEAR(darkened(), 10000 - 400 - 600, 1);
    mask.SetWindow(Corners({-30, -30, 20, 20}));  // overlaps the hole
    // Hole and window share a square of 10 by 10, so the window clears only 300 of its 400.
    EXPECT_NEAR(darkened(), 10000 - 400 - 300, 1);
}

TEST(Shine, AddsLightOnlyWhileItPasses) {
    Node& node = Scene::Current().Create("picture");
    auto& image = node.Add<Image>();
    auto& shine = node.Add<Shine>();
    EXPECT_EQ(image.Meshes().face.size(), 1u);
    shine.Play();
    Step(0.5);
    // The light is a second mesh over the picture, which is gone again after 1.1 seconds.
    ASSERT_EQ(image.Meshes().face.size(), 2u);
    EXPECT_TRUE(image.Meshes().face[1].additive);
    Step(0.6);
    EXPECT_FALSE(shine.IsPlaying());
    EXPECT_EQ(image.Meshes().face.size(), 1u);
}

}  // namespace
}  // namespace Engine

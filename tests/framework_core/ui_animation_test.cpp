#include "framework/core/behaviour/ui_animation.h"

#include <gtest/gtest.h>

#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "engine/widgets/image.h"
#include "tests/framework_core/heard_console.h"

namespace Pellam {
namespace {

struct UIAnimationTest : testing::Test {
    Node& node = Scene::Current().Create("animated");

    void Step(int frames = 1) {
        for (; frames > 0; --frames) {
            GameTime::Advance(0.25);
            Scene::Current().Step();
        }
    }
    float X() const { return node.AnchoredPosition().x; }
};

TEST_F(UIAnimationTest, RunsOnceTellsItsEndAndIsGone) {
    int ended = 0;
    UIAnimation& animation = UIAnimation::PositionX(node, 10, 30, 1);
    animation.startOnFirstFrame = true;
    animation.startDelay = 0.5f;
    animation.OnAnimationFinished = [&](Node& which) { ended += &which == &node; };
    animation.Play();
    EXPECT_EQ(X(), 10);
    Step(4);
    EXPECT_NEAR(X(), 20, 5.1f);
    EXPECT_EQ(ended, 0);
    Step(4);
    EXPECT_EQ(X(), 30);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(UIAnimation::GetAnimation(node, UIAnimation::Type::PositionX), nullptr);
}

TEST_F(UIAnimationTest, EveryPropertyGoesFromItsCurrentValueToTheEnd) {
    node.SetSizeDelta({40, 80});
    node.Add<Image>();
    for (const auto type : EnumValues<UIAnimationType>()) {
        if (type == UIAnimationType::Color) continue;
        UIAnimation::CreateAnimation(type, node, 0.5f, 0.5f).Play();
    }
    UIAnimation::Color(*node.Get<Graphic>(), {0, 0, 0, 1}, 0.5f).Play();
    Step();
    EXPECT_NEAR(node.SizeDelta().x, 20.25f, 0.01f);
    EXPECT_NEAR(node.SizeDelta().y, 40.25f, 0.01f);
    EXPECT_NEAR(node.Get<Graphic>()->GetColor().r, 0.5f, 0.01f);
    Step();
    EXPECT_EQ(node.AnchoredPosition(), (Vec2{0.5f, 0.5f}));
    EXPECT_EQ(node.LocalScale(), (Vec3{0.5f, 0.5f, 1}));
    EXPECT_NEAR(node.LocalEuler().z, 0.5f, 0.001f);
    EXPECT_EQ(node.Get<CanvasGroup>()->alpha, 0.5f);
    EXPECT_FALSE(node.Get<CanvasGroup>()->blocksRaycasts);
    EXPECT_EQ(node.Get<Graphic>()->GetColor(), (Color{0, 0, 0, 1}));
}

TEST_F(UIAnimationTest, ReverseGoesThereAndBack) {
    UIAnimation& animation = UIAnimation::PositionX(node, 8, 0.5f);
    animation.loopType = UIAnimation::LoopType::Reverse;
    animation.Play();
    std::vector<float> seen;
    for (int i = 0; i < 6; ++i) Step(), seen.push_back(X());
    EXPECT_EQ(seen, (std::vector<float>{4, 8, 4, 0, 4, 8}));
    EXPECT_EQ(&UIAnimation::PositionX(node, 0, 1), &animation);
}

TEST_F(UIAnimationTest, SaysWhatItsNodeLacks) {
    HeardConsole console;
    UIAnimation& animation = node.Add<UIAnimation>();
    animation.type = UIAnimation::Type::Color;
    animation.Play();
    EXPECT_TRUE(console.Holds("[UIAnimation] Color: animated has no graphic"));
    EXPECT_FALSE(animation.IsPlaying());
}

TEST(AnimationCurve, PassesThroughItsPointsAndMayOvershoot) {
    const AnimationCurve curve{{{0, 0}, {0.5f, 1.2f}, {1, 1}}};
    EXPECT_FLOAT_EQ(curve.Evaluate(0), 0);
    EXPECT_FLOAT_EQ(curve.Evaluate(0.5f), 1.2f);
    EXPECT_GT(curve.Evaluate(0.6f), 1.1f);
    EXPECT_FLOAT_EQ(curve.Evaluate(2), 1);
}

}  // namespace
}  // namespace Pellam

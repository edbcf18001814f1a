#include "framework/ui/anim_helper.h"

#include "tests/framework_ui/controls.h"

namespace Pellam {
namespace {

struct AnimHelperTest : ControlsTest {
    Node& node = Scene::Current().Create("panel");
    CanvasGroup& group = node.Add<CanvasGroup>();
};

TEST_F(AnimHelperTest, ZoomsInAndShrinksAway) {
    node.SetActive(false);
    AnimHelper::AnimShowByZoom(node);
    EXPECT_FALSE(node.Active());
    Wait(0.075);
    EXPECT_TRUE(node.Active());
    EXPECT_GT(node.LocalScale().x, 0.7f);
    EXPECT_LT(node.LocalScale().x, 1);
    Wait(0.3);
    EXPECT_EQ(node.LocalScale().x, 1);

    AnimHelper::AnimHide(node, 0.2f);
    Wait(0.3);
    EXPECT_FALSE(node.Active());
    EXPECT_EQ(node.LocalScale().x, 1);  // ready to be shown again
}

TEST_F(AnimHelperTest, FadesFromWhereItIsTold) {
    AnimHelper::AnimHideByFade(node, 0.2f);
    Wait(0.1);
    AnimHelper::AnimShowByFade(node, 0.5f, 0.2f);
    EXPECT_EQ(group.alpha, 0.5f);
    Wait(0.3);
    EXPECT_TRUE(node.Active());
    EXPECT_EQ(group.alpha, 1);
}

}  // namespace
}  // namespace Pellam

#include "engine/input/pointer.h"
#include "framework/ui/controls/vh_scroll_rect.h"
#include "framework/ui/effects/anim_control.h"
#include "framework/ui/effects/particle_control.h"
#include "tests/framework_ui/pages.h"

namespace Pellam {
namespace {

struct EffectsTest : PagesTest {
    Node& Build(const std::string& name, const std::string& json) {
        std::ofstream(folder / "Prefabs" / (name + ".json")) << json;
        return Templates::Create(name, Scene::Current().Root());
    }
};

TEST_F(EffectsTest, DecorationsComeBackAsTheyWere) {
    Node& rain = Build("Rain", R"({ "components": ["ParticleWidget"], "scale": 0.5 })");
    Node& idle = Build("Idle", R"({ "components": ["ParticleWidget"], "active": false })");
    ParticleControl& control = ParticleControl::Instance();
    control.HideItem();
    control.HideItem();
    EXPECT_EQ(rain.LocalScale().x, 0);
    EXPECT_EQ(idle.LocalScale().x, 1);
    control.ResumeItem();
    EXPECT_EQ(rain.LocalScale().x, 0.5f);
}

TEST_F(EffectsTest, WhatWasWonFliesToItsCounter) {
    Build("Item", "{}");
    Node& node = Build("Control", R"({ "components": [{ "component": "AnimControl", "itemPrefab": "Item",
        "renewNumberAfterAnim": false }], "children": [
            { "name": "numberText", "components": ["Text"], "text": "100" }, { "name": "from", "at": [-300, 0] },
            { "name": "animateTo", "at": [200, 50] }, { "name": "animationContainer", "at": [0, 100] } ] })");
    Wait(0.025);
    auto& control = *node.Get<AnimControl>();
    const auto shown = [&] { return node.Find("numberText")->Get<Text>()->GetText(); };
    Handle<Node> item;
    control.Animate(100, 130, {node.Find("from")}, "", {}, [&](Node& flying) { item = flying; });
    EXPECT_EQ(item->WorldPosition().x, -300);
    Wait(0.975);
    EXPECT_NEAR(item->WorldPosition().x, 200, 5);
    EXPECT_NEAR(item->WorldPosition().y, 50, 5);
    Wait(0.1);
    EXPECT_FALSE(item->Active());
    EXPECT_EQ(shown(), "106");
    Wait(1.2);
    EXPECT_EQ(shown(), "130");
    control.SetNumberText(7, true);
    EXPECT_EQ(shown(), "7");
}

TEST_F(EffectsTest, AnInnerListLeavesOtherDragsToTheOuterOne) {
    Node& outer = Build(
        "Outer", R"({ "size": [200, 200], "components": [{ "component": "ScrollView", "content": "rows" }],
        "children": [{ "name": "rows", "size": [200, 600], "children": [
            { "name": "inner", "size": [200, 200], "components": [{ "component": "VHScrollRect",
              "content": "cards", "horizontal": true, "vertical": false }],
              "children": [{ "name": "cards", "size": [600, 200] }] }] }] })");
    const auto moved = [&](Vec2 way) {
        Node &rows = *outer.FindDeep("rows"), &cards = *outer.FindDeep("cards");
        const Vec2 before{cards.AnchoredPosition().x, rows.AnchoredPosition().y};
        Pointer::Instance().Press({0, 0});
        Pointer::Instance().Move(way * 0.5f);
        Pointer::Instance().Move(way);
        const Vec2 after{cards.AnchoredPosition().x, rows.AnchoredPosition().y};
        Pointer::Instance().Release(way);
        return after - before;
    };
    EXPECT_EQ(moved({0, 80}).x, 0);
    EXPECT_GT(moved({0, 80}).y, 30);
    EXPECT_EQ(moved({-80, 0}).y, 0);
    EXPECT_LT(moved({-80, 0}).x, -30);
}

}  // namespace
}  // namespace Pellam

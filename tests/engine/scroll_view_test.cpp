/*
 * Drives a scroll view with simulated frames and one simulated finger, then checks where the
 * content lands, which rows are drawn and which rows hear a click. The fixture builds a list of
 * twenty rows and runs one frame, so tests start from a finished layout. Time passes only through
 * Step, which advances the game time and then the scene. Drag leaves the finger down, so a test
 * that wants the gesture to end releases it afterwards.
 */
#include "engine/widgets/scroll_view.h"

#include <gtest/gtest.h>

#include "engine/layout/fitters.h"
#include "engine/layout/groups.h"
#include "engine/scene/draw_list.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "engine/widgets/touch_area.h"

namespace Engine {
namespace {

// Runs whole frames of 1/60 s. The margin of 0.001 keeps the rounding error of the repeated
// subtraction from adding a frame: 0.1 s gives six.
void Step(float seconds = 1.f / 60) {
    for (float left = seconds; left > 0.001f; left -= 1.f / 60) {
        GameTime::Advance(1.0 / 60);
        Scene::Current().Step();
    }
}

// A finger that moves for a tenth of a second.
void Drag(Vec2 from, Vec2 to) {
    Pointer& pointer = Pointer::Instance();
    pointer.Press(from);
    for (int i = 1; i <= 6; ++i) {
        // One frame per move lets the view see a speed: 200 units in six moves are about 33 a
        // frame, or 2000 a second.
        pointer.Move(Lerp(from, to, static_cast<float>(i) / 6));
        Step();
    }
}

// The counts are static, so they add up over all rows and are not reset between tests in one
// process.
struct Row : Component, PointerListener {
    static inline int clicks = 0, ups = 0;
    void OnPointerClick(const PointerEvent&) override { ++clicks; }
    void OnPointerUp(const PointerEvent&) override { ++ups; }
};

// A window of 400 x 500 onto 20 rows of 100.
struct ScrollTest : testing::Test {
    Node& node = Scene::Current().Create("list");
    ScrollView& view = node.Add<ScrollView>();
    Node& content = Scene::Current().Create("content", node);

    ScrollTest() {
        node.SetSizeDelta({400, 500});
        view.content = content;
        // Anchored and pivoted at its top edge, the content rests at y = 0 and moves up as y
        // grows. Twenty rows make it 2000 high, so behind a window of 500 y runs from 0 to 1500.
        content.SetAnchors({0, 1}, {1, 1});
        content.SetPivot({0.5f, 1});
        content.SetAnchoredPosition({});
        content.SetSizeDelta({});
        content.Add<VerticalGroup>();
        content.Add<ContentFitter>();
        for (int i = 0; i < 20; ++i) {
            Node& row = Scene::Current().Create("row", content);
            row.SetSizeDelta({400, 100});
            row.Add<TouchArea>();
            row.Add<Row>();
        }
        Step();
    }
};

TEST_F(ScrollTest, RowsFarOutsideCostNothing) {
    const auto rows = [&] {
        const DrawList list(node);
        return std::ranges::count_if(list.Items(),
                                     [](const auto& item) { return item.graphic->GetNode().name == "row"; });
    };
    for (const float position : {1.f, 0.5f, 0.f}) {
        view.SetPosition(Axis::Y, position);
        // Five whole rows fill the window. The upper limit leaves room for rows cut by the edge or
        // just beyond it, but not for all twenty.
        EXPECT_GE(rows(), 5) << "at " << position;
        EXPECT_LE(rows(), 10) << "at " << position;
    }
}

TEST_F(ScrollTest, PositionsCountFromTheBottomUp) {
    EXPECT_FLOAT_EQ(view.Position(Axis::Y), 1);
    int told = 0;
    view.OnMoved += [&] { ++told; };
    view.SetPosition(Axis::Y, 0.5f);
    // Position 1 is the top and 0 the bottom, so half of the 1500 units is 750.
    EXPECT_FLOAT_EQ(content.AnchoredPosition().y, 750);
    EXPECT_EQ(told, 1);
    view.MoveTo(Axis::Y, 0, 0.2f);
    Step(0.3f);
    EXPECT_NEAR(content.AnchoredPosition().y, 1500, 0.1f);
    // One wheel step goes 150 back towards the top, from 1500 to 1350.
    Pointer::Instance().Wheel({}, 1);
    Step(1);
    EXPECT_NEAR(content.AnchoredPosition().y, 1350, 1);
}

TEST_F(ScrollTest, ATapClicksAndADragDoesNot) {
    Pointer& pointer = Pointer::Instance();
    pointer.Press({0, 0});
    pointer.Move({0, 10});
    pointer.Release({0, 10});
    EXPECT_EQ(Row::clicks, 1);
    EXPECT_NEAR(content.AnchoredPosition().y, 0, 0.01f);
    // Ten units are still a tap, as above, but rows meet at y = 50, so press and release hit
    // different rows.
    pointer.Press({0, 45});
    pointer.Release({0, 55});
    EXPECT_EQ(Row::clicks, 1) << "it slid onto the next row";
    Drag({0, 0}, {0, 60});
    pointer.Release({0, 60});
    EXPECT_EQ(Row::clicks, 1);
    // Tap, slide and drag each end with an up, clicked or not. Losing the pointer below adds the
    // fourth up without a click.
    EXPECT_EQ(Row::ups, 3);
    pointer.Press({0, 0});
    pointer.Lose();
    EXPECT_EQ(Row::clicks, 1);
    EXPECT_EQ(Row::ups, 4);
}

TEST_F(ScrollTest, AThrowMovesOnAndSlowsDown) {
    Drag({0, -100}, {0, 100});
    Pointer::Instance().Release({0, 100});
    const float released = content.AnchoredPosition().y;
    EXPECT_GT(released, 150);
    Step(0.1f);
    const float soon = content.AnchoredPosition().y - released;
    EXPECT_GT(soon, 50);
    Step(3);
    const float rest = content.AnchoredPosition().y;
    Step(0.1f);
    EXPECT_NEAR(content.AnchoredPosition().y, rest, 1);
    // Resting short of 1500 shows that the content slowed down by itself and was not stopped by
    // the end of the list.
    EXPECT_LT(rest, 1500);
}

TEST_F(ScrollTest, TheEndGivesWayAndComesBack) {
    Drag({0, 100}, {0, -300});
    const float pulled = content.AnchoredPosition().y;
    // The finger pulls 400 units past the top, and the content follows only part of the way.
    EXPECT_LT(pulled, -50);
    EXPECT_GT(pulled, -250);
    Pointer::Instance().Release({0, -300});
    Step(1.5f);
    EXPECT_NEAR(content.AnchoredPosition().y, 0, 0.01f);

    view.elastic = false;
    Drag({0, 100}, {0, -300});
    EXPECT_NEAR(content.AnchoredPosition().y, 0, 0.01f);
}

}  // namespace
}  // namespace Engine

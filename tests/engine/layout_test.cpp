/*
 * Checks the sizes and places that layout groups give to plain boxes under a common list node.
 * Groups and fitters are added as components, and their results appear after a scene step, or at
 * once through Layout::Settle. The expected numbers are mostly sums of padding, spacing and child
 * sizes, counted from the lower left corner of the parent. Several tests then hide a child or
 * resize the list and step again, to see that the layout follows.
 */
#include "engine/layout/layout.h"

#include <gtest/gtest.h>

#include "engine/layout/fitters.h"
#include "engine/layout/groups.h"
#include "engine/scene/scene.h"
#include "engine/widgets/text.h"

namespace Engine {
namespace {

Node& Box(Node& parent, Vec2 size) {
    Node& node = Scene::Current().Create("box", parent);
    node.SetSizeDelta(size);
    return node;
}

// Lower left corner within the parent, counted from the parent's lower left corner.
Rect PlaceOf(const Node& node) {
    const Vec2 corner =
        node.LocalPosition().Flat() + node.LocalRect().Min() - node.Parent()->LocalRect().Min();
    return {corner.x, corner.y, node.Size().x, node.Size().y};
}

struct LayoutTest : testing::Test {
    Scene& scene = Scene::Current();
    // Initialised from scene, so it has to stay declared after it.
    Node& list = Box(scene.Root(), {400, 50});
};

TEST_F(LayoutTest, NestedGroupsSettleInOneFrame) {
    list.SetPivot({0.5f, 1});
    auto& column = list.Add<VerticalGroup>();
    // The order is left, bottom, right, top: the row starts at x 10 and is 400 - 10 - 30 = 360
    // wide, while 20 lies below the last child and 40 above the first.
    column.padding = {10, 20, 30, 40};
    column.spacing = 5;
    column.childWidth = ChildSize::Fill;
    column.childHeight = ChildSize::Content;
    list.Add<ContentFitter>();
    Node& row = Box(list, {1, 1});
    row.Add<HorizontalGroup>().childWidth = ChildSize::Fill;
    Node& small = Box(row, {7, 60});
    Node& large = Box(row, {7, 100});
    Node& second = Box(list, {1, 30});

    scene.Step();
    // The row's height is that of its tallest child, 100, and must be known before the column can
    // add up its own. All of this has to happen within a single step.
    EXPECT_EQ(list.Size(), (Vec2{400, 20 + 100 + 5 + 30 + 40}));
    EXPECT_EQ(PlaceOf(row), (Rect{10, 55, 360, 100}));
    EXPECT_EQ(PlaceOf(second), (Rect{10, 20, 360, 30}));
    // The two share the row's 360 equally, and the smaller is centred upright: (100 - 60) / 2 =
    // 20.
    EXPECT_EQ(PlaceOf(small), (Rect{0, 20, 180, 60}));
    EXPECT_EQ(PlaceOf(large), (Rect{180, 0, 180, 100}));

    large.SetActive(false);
    scene.Step();
    EXPECT_EQ(PlaceOf(small), (Rect{0, 0, 360, 60}));
    EXPECT_EQ(list.Size().y, 20 + 60 + 5 + 30 + 40);
}

TEST_F(LayoutTest, AFullColumnShrinksUntilThereIsRoomAgain) {
    list.SetSize({400, 300});
    list.Add<VerticalGroup>().shrinks = true;
    Box(list, {100, 200});
    Node& second = Box(list, {100, 200});
    scene.Step();
    // Children 400 high in a list of 300 scale the list itself by 300 / 400. With one of them
    // hidden, 200 fits and the scale returns to 1.
    EXPECT_FLOAT_EQ(list.LocalScale().y, 0.75f);
    second.SetActive(false);
    scene.Step();
    EXPECT_EQ(list.LocalScale().y, 1);
}

TEST_F(LayoutTest, TheHeightOfATextFollowsFromItsWidth) {
    auto& column = list.Add<VerticalGroup>();
    column.childWidth = ChildSize::Fill;
    column.childHeight = ChildSize::Content;
    list.Add<ContentFitter>();
    auto& text = Box(list, {1, 1}).Add<Text>();
    text.SetText("Some words that do not fit into a single line of the list");
    scene.Step();
    const float narrow = list.Size().y;
    EXPECT_EQ(text.GetNode().Size(), (Vec2{400, narrow}));
    // The height of 1 doesn't last, as the fitter works it out again from the text. Widths must be
    // settled before heights, because the line breaks depend on them.
    list.SetSize({4000, 1});
    scene.Step();
    EXPECT_LT(list.Size().y, narrow / 2);
}

TEST_F(LayoutTest, AGridCountsItsCells) {
    struct Case {
        int columns, rows, expectedColumns;
    };
    auto& grid = list.Add<GridGroup>();
    grid.cellSize = {90, 50};
    grid.spacing = {10, 20};
    grid.align = HorizontalAlign::Left;
    std::vector<Node*> cells;
    for (int i = 0; i < 7; ++i) cells.push_back(&Box(list, {1, 1}));
    // Without a fixed number, as many columns are used as fit: four cells need 4 * 90 + 3 * 10 =
    // 390 of the 400. Given only rows, the columns are 7 / rows rounded up, so two rows make 4.
    for (const auto& [columns, rows, expected] : {Case{0, 0, 4}, {3, 0, 3}, {0, 1, 7}, {0, 2, 4}}) {
        grid.columns = columns;
        grid.rows = rows;
        scene.Step();
        for (int i = 0; i < 7; ++i) {
            const Vec2 cell{static_cast<float>(i % expected), static_cast<float>(i / expected)};
            // The first row fills the list's height of 50 exactly, and further rows go 70 lower
            // each, into negative y.
            EXPECT_EQ(PlaceOf(*cells[i]), (Rect{cell.x * 100, -cell.y * 70, 90, 50}))
                << columns << " " << rows;
        }
        // The last row has no gap below it, hence the 20 taken off: four columns make two rows, 2
        // * 70 - 20 = 120.
        EXPECT_EQ(grid.ContentSize(Axis::Y), static_cast<float>((7 + expected - 1) / expected * 70 - 20));
    }
}

TEST_F(LayoutTest, ChildrenMayMoveUntilTheirPlaceChanges) {
    list.Add<HorizontalGroup>();
    Node& first = Box(list, {100, 50});
    Node& second = Box(list, {100, 50});
    Node& free = Box(list, {100, 50});
    free.Add<LayoutElement>().ignoreLayout = true;
    free.SetAnchoredPosition({500, 0});
    scene.Step();
    // Two boxes of 100 are centred in 400, which leaves 100 on the left. If the free one counted,
    // they would start at 50.
    EXPECT_EQ(PlaceOf(first).x, 100);
    first.SetAnchoredPosition({0, 0});  // as a tween would
    scene.Step();
    // The group writes a position only when the place it computes differs from the last one, so a
    // moved child isn't pulled back in each frame.
    EXPECT_EQ(first.AnchoredPosition(), Vec2{});
    second.SetActive(false);
    scene.Step();
    EXPECT_EQ(PlaceOf(first).x, 150);
    EXPECT_EQ(free.AnchoredPosition(), (Vec2{500, 0}));
}

TEST_F(LayoutTest, HiddenListsCanBeAskedForPlacesAtOnce) {
    list.SetActive(false);
    list.Add<VerticalGroup>();
    list.Add<ContentFitter>();
    for (int i = 0; i < 3; ++i) Box(list, {100, 80});
    // An inactive list gets its layout here without a scene step: three children of 80 make 240,
    // with the last at the bottom.
    Layout::Settle(list);
    EXPECT_EQ(list.Size().y, 240);
    EXPECT_EQ(PlaceOf(*list.Children()[2]).y, 0);
}

}  // namespace
}  // namespace Engine

/*
 * Tries the placing of a pointer and a speech bubble for targets all over the screen. PointAt lays
 * a hand or an arrow at the target, and PlaceBubble then has to keep clear of the union of both.
 * The checks compare areas: an overlap with the screen as large as the shape itself means that it
 * is wholly visible, and an overlap near 0 means that nothing is covered.
 */
#include "game/shell/guide/pointing.h"

#include <gtest/gtest.h>

namespace Game {
namespace {

// The origin is the middle of the screen and y points up.
constexpr Rect Screen{-530, -950, 1060, 1900};
constexpr Rect Hand{-66, -228, 225, 255}, Arrow{-60, 0, 120, 170};  // as they are drawn, seen from their tips

struct At {
    Rect target;
    std::string Text() const {
        return Fmt("{0} x {1} at {2}, {3}", target.width, target.height, target.x, target.y);
    }
};

// A button, a card and a wide bar, everywhere on the screen.
std::vector<At> Targets() {
    // The grid has steps of 60, which gives the 90 by 90 button 17 columns and 31 rows.
    std::vector<At> targets;
    for (const Vec2 size : {Vec2{90, 90}, {190, 268}, {450, 190}})
        for (float x = Screen.x; x <= Screen.Right() - size.x; x += 60)
            for (float y = Screen.y; y <= Screen.Top() - size.y; y += 60)
                targets.push_back({{x, y, size.x, size.y}});
    return targets;
}

Rect BubbleAt(const BubblePlace& place, Vec2 size) {
    return {place.center.x - size.x / 2, place.center.y - size.y / 2, size.x, size.y};
}

}  // namespace

// From one short line to six with a button under them.
TEST(Pointing, CoversNothingItSpeaksOfAndStaysOnTheScreen) {
    for (const At& at : Targets()) {
        SCOPED_TRACE(at.Text());
        for (const Rect& shape : {Hand, Arrow}) {
            const float inset = shape == Hand ? 24 : 0;
            const Pointing pointing = PointAt(at.target, shape, inset, Screen);
            ASSERT_NEAR(Overlap(pointing.area, Screen), shape.width * shape.height, 1);
            // The shape may reach into its target, but by no more than a strip 52 deep along its
            // width: 225 * 52 = 11700 for the hand.
            ASSERT_LE(Overlap(pointing.area, at.target), shape.width * 52);
            for (const float height : {130.f, 260.f, 520.f}) {
                const Vec2 size{620, height};
                const Rect bubble =
                    BubbleAt(PlaceBubble(size, Union(at.target, pointing.area), {}, Screen), size);
                ASSERT_NEAR(Overlap(bubble, Screen), size.x * size.y, 1);
                ASSERT_LE(Overlap(bubble, Union(at.target, pointing.area)), 1) << height;
            }
        }
    }
}

TEST(Pointing, TurnsAwayFromWhatElseHasToBeSeen) {
    // The row ends 30 below the button, while the hand reaches 228 below its tip, so it covers the
    // row unless told to avoid it.
    const Rect button{180, 230, 204, 116}, rowBelow{-400, 0, 800, 200};
    EXPECT_GT(Overlap(PointAt(button, Hand, 24, Screen).area, rowBelow), 0);
    EXPECT_EQ(Overlap(PointAt(button, Hand, 24, Screen, {rowBelow}).area, rowBelow), 0);
}

TEST(Pointing, LeavesFreeWhatElseHasToBeSeen) {
    // Between bar and stock there are 60 units, too few for a bubble 330 high, and beside the
    // stock at most 410, too few for its width of 620. It has to go above the stock.
    const Rect bar{-250, -900, 500, 100}, stock{-300, -740, 420, 268};
    const Vec2 size{620, 330};
    const Rect bubble = BubbleAt(PlaceBubble(size, bar, {stock}, Screen), size);
    EXPECT_EQ(Overlap(bubble, stock), 0);
    EXPECT_EQ(Overlap(bubble, bar), 0);
}

}  // namespace Game

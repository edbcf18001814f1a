/*
 * Scales a map of 1000 by 1000 in a window of 400 by 500, first about a finger and then about
 * opposite corners.
 */
#include "framework/ui/controls/zoom_scroll_rect.h"

#include <gtest/gtest.h>

#include "engine/scene/scene.h"

using namespace Engine;

// What lies under the fingers stays there, unless the map would no longer fill its window.
TEST(ZoomScrollRect, ScalesAboutAPoint) {
    Node& window = Scene::Current().Create("window");
    window.SetSize({400, 500});
    auto& view = window.Add<Pellam::ZoomScrollRect>();
    Node& map = Scene::Current().Create("map");
    map.SetParent(window);
    map.SetSize({1000, 1000});
    view.content = map;
    view.horizontal = true;

    const Vec2 finger{120, -80};
    const Vec2 under = map.WorldToLocal(finger);
    for (const float scale : {1.3f, 2.f, 1.f}) {
        view.SetScale(finger, scale);
        EXPECT_NEAR((map.LocalToWorld(under) - finger).Length(), 0, 0.01f) << scale;
    }
    view.SetScale({200, 250}, 2);
    view.SetPosition(Axis::X, 1);
    // The map's right edge is at x = 200. Halving the scale about x = -200 would bring that edge
    // to 0 and leave half the window bare, so here the point has to give way.
    view.SetScale({-200, -250}, 1);
    for (const Axis axis : {Axis::X, Axis::Y}) {
        EXPECT_GE(view.Position(axis), 0);
        EXPECT_LE(view.Position(axis), 1);
    }
    window.Destroy();
}

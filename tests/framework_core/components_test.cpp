/*
 * Checks who holds the place of a singleton component as its candidates come and go, and how long
 * a wait for several routines lasts.
 */
#include <gtest/gtest.h>

#include "engine/scene/game_time.h"
#include "framework/core/behaviour/singleton_component.h"

namespace Pellam {
namespace {

struct Keeper : SingletonComponent<Keeper> {
    TEMPLATE_NAME(Keeper)
};
COMPONENT(Keeper)

TEST(SingletonComponent, TheFirstStaysUntilItIsDestroyed) {
    Scene& scene = Scene::Current();
    EXPECT_EQ(Keeper::Instance(), nullptr);
    Keeper& first = scene.Create("first").Add<Keeper>();
    Keeper& second = scene.Create("second").Add<Keeper>();
    EXPECT_EQ(Keeper::Instance(), &first);
    first.GetNode().Destroy();
    EXPECT_FALSE(Keeper::Exists());
    // The second keeper doesn't move up when the first is destroyed. It takes the free place when
    // it is activated again.
    second.GetNode().SetActive(false);
    EXPECT_EQ(Keeper::Instance(), nullptr);
    second.GetNode().SetActive(true);
    EXPECT_EQ(Keeper::Instance(), &second);
}

Routine Lasting(float seconds) {
    co_await Seconds(seconds);
}

TEST(BaseBehaviour, WaitsForAllOfItsRoutines) {
    Keeper& keeper = Scene::Current().Create("keeper").Add<Keeper>();
    const RoutineHandle all = keeper.WaitAll(false, Lasting(1), Lasting(3), Lasting(2));
    int frames = 0;
    for (; !all.Ended() && frames < 100; ++frames) {
        GameTime::Advance(0.1);
        Scene::Current().Step();
    }
    // The routines run side by side, so the longest counts: 3 s in steps of 0.1 s are 30 frames,
    // plus about one to start. One after another they would need 60.
    EXPECT_NEAR(frames, 31, 1);
}

}  // namespace
}  // namespace Pellam

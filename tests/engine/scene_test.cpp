/*
 * Checks the life of nodes and components, and the geometry of nodes within their parents. A
 * recording component writes each hook call with its node's name into one shared list, whose order
 * is compared after scene steps. Other components misbehave on purpose, by throwing or by
 * destroying nodes while the scene walks through them. The geometric tests need no step: sizes and
 * world places are right as soon as they are asked for.
 */
#include "engine/scene/scene.h"

#include <gtest/gtest.h>

#include "engine/scene/canvas_group.h"

namespace Engine {
namespace {

struct Recorder : Component {
    // Shared by the recorders of the whole process. A test that compares the entire list needs it
    // to be empty when the test begins.
    static inline std::vector<std::string> calls;
    std::string Name() const { return GetNode().name; }
    void OnCreate() override { calls.push_back("create " + Name()); }
    void OnStart() override { calls.push_back("start " + Name()); }
    void OnFrame() override { calls.push_back("frame " + Name()); }
    void OnDestroy() override { calls.push_back("destroy " + Name()); }
};

void ExpectNear(Vec2 a, Vec2 b) {
    EXPECT_NEAR(a.x, b.x, 0.01f);
    EXPECT_NEAR(a.y, b.y, 0.01f);
}

TEST(Scene, CallsTheHooksInOrder) {
    Scene& scene = Scene::Current();
    Node& outer = scene.Create("outer");
    Node& inner = scene.Create("inner", outer);
    // Being inactive doesn't hold back OnCreate, but OnStart waits for the first step in which the
    // node is active.
    inner.SetActive(false);
    outer.Add<Recorder>();
    inner.Add<Recorder>();
    scene.Step();
    // In the next step the late OnStart comes before any OnFrame, so the outer frame is recorded
    // between the inner start and the inner frame.
    inner.SetActive(true);
    scene.Step();
    outer.Destroy();
    scene.Step();
    const std::vector<std::string> expected{"create outer", "create inner",  "start outer",
                                            "frame outer",  "start inner",   "frame outer",
                                            "frame inner",  "destroy outer", "destroy inner"};
    EXPECT_EQ(Recorder::calls, expected);
}

TEST(Scene, AHandleKnowsTheEndOfItsObject) {
    Scene& scene = Scene::Current();
    Node& node = scene.Create("node");
    const Handle<Recorder> recorder = node.Add<Recorder>();
    // A handle to the base type follows the same object, and both turn empty together.
    const Handle<Component> asBase = recorder;
    EXPECT_TRUE(recorder && asBase);
    node.Destroy();
    // Holds right after Destroy, without a step. Using the handle then throws instead of touching
    // a dead object.
    EXPECT_FALSE(recorder || asBase);
    EXPECT_THROW(recorder->Name(), ObjectDestroyed);
    EXPECT_EQ(recorder, nullptr);
}

TEST(Scene, AFailingHookLeavesTheOthersAlone) {
    struct Failing : Component {
        void OnFrame() override { throw std::runtime_error("broken"); }
    };
    Scene& scene = Scene::Current();
    scene.Create("first").Add<Failing>();
    scene.Create("second").Add<Recorder>();
    // The exception has to stay within the step, and the component created after the failing one
    // must still get its frame.
    scene.Step();
    EXPECT_EQ(Recorder::calls.back(), "frame second");
}

TEST(Scene, HooksMayDestroyNodesBesideThem) {
    struct Leaving : Component {
        void OnDeactivate() override { GetNode().Destroy(); }
    };
    struct Clearing : Component {
        Handle<Node> other;
        void OnDestroy() override { other->Destroy(); }
    };
    Scene& scene = Scene::Current();
    Node& parent = scene.Create("parent");
    scene.Create("first", parent).Add<Leaving>();
    Node& second = scene.Create("second", parent);
    Node& third = scene.Create("third", parent);
    // The first child destroys itself while its parent is passing the change on to its children,
    // and the walk must still get to the second.
    parent.SetActive(false);
    EXPECT_FALSE(second.Active());

    second.Add<Clearing>().other = third;
    third.Add<Recorder>();
    // The third node is reached twice, by the hook of the second and by the end of their parent,
    // yet its OnDestroy may run only once. It never became active, so no start or frame is
    // recorded.
    parent.Destroy();
    scene.Step();
    EXPECT_EQ(Recorder::calls, (std::vector<std::string>{"create third", "destroy third"}));
}

TEST(Layout, StretchedRectanglesFollowTheirParent) {
    Scene& scene = Scene::Current();
    Node& parent = scene.Create("parent");
    parent.SetSizeDelta({400, 200});
    parent.SetLocalPosition({100, 0});
    Node& child = scene.Create("child", parent);
    child.Stretch();
    // The first pair is measured from the parent's lower left corner, the second from its upper
    // right. That leaves 400 - 10 - 30 = 360 by 200 - 20 - 40 = 140.
    child.SetOffsets({10, 20}, {-30, -40});
    EXPECT_EQ(child.Size(), (Vec2{360, 140}));
    ExpectNear(child.LocalToWorld(child.LocalRect().Min()), {100 - 200 + 10, -100 + 20});
    // The parent keeps its position but now has its lower left corner there, at 100, 0, so the
    // child moves with the rectangle to 110, 20.
    parent.SetPivot({0, 0});
    ExpectNear(child.LocalToWorld(child.LocalRect().Min()), {110, 20});
}

TEST(Layout, AnchorsHoldTheirCorner) {
    Scene& scene = Scene::Current();
    Node& child = scene.Create("child");
    child.SetAnchors({1, 1}, {1, 1});
    child.SetAnchoredPosition({-50, -50});
    // The upper right corner of the root is at 540, 960, and the child keeps 50 away from it on
    // both axes.
    ExpectNear(child.WorldPosition().Flat(), {490, 910});
}

TEST(Scene, ANewParentKeepsEitherPlace) {
    Scene& scene = Scene::Current();
    Node& parent = scene.Create("parent");
    parent.SetLocalPosition({300, 100});
    parent.SetLocalScale(2);
    parent.SetLocalEuler({0, 0, 90});
    Node& child = scene.Create("child");
    child.SetLocalPosition({10, 20});
    child.SetLocalEuler({20, 30, 40});

    // To stay where it is, the child takes a local scale of 0.5 under a parent scaled by 2, and a
    // local rotation that undoes the parent's 90 degrees.
    child.SetParent(parent, Node::Keep::World);
    ExpectNear(child.WorldPosition().Flat(), {10, 20});
    EXPECT_NEAR(child.LocalScale().x, 0.5f, 0.001f);
    ExpectNear(
        child.LocalToWorld({1, 0}),
        Vec2{10, 20} + Affine::From({}, Quaternion::FromEuler({20, 30, 40}), {1, 1, 1}).Project({1, 0}));

    child.SetLocalPosition({5, 0});
    // Without Keep::World the local numbers are kept, so the child moves in the world.
    child.SetParent(scene.Root());
    EXPECT_EQ(child.LocalPosition(), (Vec3{5, 0}));
    // The child is below the root, so this would close a circle.
    EXPECT_THROW(scene.Root().SetParent(child), std::logic_error);
}

TEST(Transform, AnglesSurviveTheTurnAboutAllAxes) {
    for (const Vec3 angles : {Vec3{0, 0, 90}, {60, 0, 45}, {-60, 0, -60}, {0, 180, 0}, {20, -75, 10}}) {
        const Quaternion once = Quaternion::FromEuler(angles);
        const Quaternion again = Quaternion::FromEuler(once.ToEuler());
        const Affine a = Affine::From({}, once, {1, 1, 1}), b = Affine::From({}, again, {1, 1, 1});
        // Compares the turned axes, not the angles, because one rotation can have several sets of
        // them: 0, 180, 0 is the same as 180, 0, 180.
        ExpectNear(a.x.Flat(), b.x.Flat());
        ExpectNear(a.y.Flat(), b.y.Flat());
    }
}

}  // namespace
}  // namespace Engine

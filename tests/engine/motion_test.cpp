/*
 * Checks coroutines and tweens against a clock moved by hand. The fixture keeps one node with a
 * component, and Step advances game time before it steps the scene, by a tenth of a second unless
 * told otherwise. Routines write words into a list that shows how far they came; tweens are judged
 * by where the node stands and by their callbacks. Most tests run a frame or more beyond the
 * expected end, so that rounding in the summed time doesn't matter.
 */
#include <gtest/gtest.h>

#include "engine/motion/routine.h"
#include "engine/motion/tween.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"

namespace Engine {
namespace {

struct Motion : testing::Test {
    struct Actor : Component {};
    Scene& scene = Scene::Current();
    Node& node = scene.Create("actor");
    Actor& actor = node.Add<Actor>();
    std::vector<std::string> calls;

    void Step(int frames = 1, double seconds = 0.1) {
        for (; frames > 0; --frames) {
            GameTime::Advance(seconds);
            scene.Step();
        }
    }
    float X() const { return node.LocalPosition().x; }
};

Routine Count(std::vector<std::string>* calls) {
    calls->push_back("first");
    co_await NextFrame();
    calls->push_back("second");
    // The wait counts from the frame it begins in: after two more frames 0.2 seconds have passed,
    // too few, and the third makes 0.3.
    co_await Seconds(0.25f);
    calls->push_back("third");
}

Routine Failing() {
    co_await NextFrame();
    throw std::runtime_error("broken");
}

Routine Outer(std::vector<std::string>* calls) {
    co_await Count(calls);
    try {
        // An exception from the awaited routine is thrown here again, after a frame has gone by,
        // so an ordinary catch around co_await works.
        co_await Failing();
    } catch (const std::runtime_error&) {
        calls->push_back("caught");
    }
}

TEST_F(Motion, ARoutineTakesItsFirstStepAtOnceAndThenOneAFrame) {
    const RoutineHandle routine = Routines::Start(Count(&calls), &actor, &actor);
    EXPECT_EQ(calls.size(), 1u);
    Step();
    EXPECT_EQ(calls.size(), 2u);
    Step(2);
    EXPECT_EQ(calls.size(), 2u);
    Step();
    EXPECT_EQ(calls.size(), 3u);
    EXPECT_TRUE(routine.Ended());
}

TEST_F(Motion, AnInnerRoutineFailsIntoItsCaller) {
    const RoutineHandle routine = Routines::Start(Outer(&calls), nullptr, &actor);
    Step(10);
    EXPECT_EQ(calls, (std::vector<std::string>{"first", "second", "third", "caught"}));
    EXPECT_TRUE(routine.Ended());
}

TEST_F(Motion, EveryEndOfARoutineCountsAsEnded) {
    // The second argument ties a routine to an active component, the third merely to an existing
    // one. Switching the node off ends this routine for good, even though the node is switched on
    // again at once, while the next one lasts until the node is destroyed.
    const RoutineHandle onHost = Routines::Start(Count(&calls), &actor, &actor);
    const RoutineHandle global = Routines::Start(Count(&calls), nullptr, &actor);
    const RoutineHandle failing = Routines::Start(Failing(), nullptr, nullptr);
    const RoutineHandle stopped = Routines::Start(Count(&calls), nullptr, nullptr);
    node.SetActive(false);
    node.SetActive(true);
    EXPECT_TRUE(onHost.Ended());
    EXPECT_FALSE(global.Ended());
    stopped.Stop();
    // Failing throws in its second frame with nobody awaiting it. That must end the routine
    // without the exception leaving the scene step.
    Step(2);
    EXPECT_TRUE(failing.Ended() && stopped.Ended());
    node.Destroy();
    EXPECT_TRUE(global.Ended());
    Step();
    EXPECT_EQ(Routines::Count(), 0u);
}

Routine StopsItself(Component* actor, bool* held) {
    // Lives in the coroutine's frame, so its destructor tells when that frame is freed.
    struct Holder {
        bool* held;
        ~Holder() { *held = false; }
    } holder{held};
    *held = true;
    co_await NextFrame();
    // Destroying the host ends this very routine while its code is running. The frame may be freed
    // only once the routine is suspended again, otherwise the next line would use dead memory.
    actor->GetNode().Destroy();
    EXPECT_TRUE(*held);  // still running: nothing of it may go yet
    co_await NextFrame();
    ADD_FAILURE() << "ran on after its host was destroyed";
}

TEST_F(Motion, ARoutineMayDestroyItsOwnHost) {
    bool held = false;
    Routines::Start(StopsItself(&actor, &held), &actor, &actor);
    Step(3);
    EXPECT_FALSE(held);
}

TEST_F(Motion, ATweenStartsFromWhereItsTargetThenIs) {
    Tweens::MoveLocal(node, {100, 0}, 1).SetEase(Ease::Linear).SetDelay(0.5f);
    // The start is read when the delay is over, not when the tween is made. After one second half
    // of the way from 50 to 100 is done, which is 75.
    node.SetLocalPosition({50, 0});
    Step(10);
    EXPECT_NEAR(X(), 75, 0.1f);
    Step(6);
    EXPECT_FLOAT_EQ(X(), 100);
    EXPECT_FALSE(Tweens::Any(node));
}

TEST_F(Motion, RelativeWaysAddUp) {
    Tweens::MoveBy(node, {100, 0}, 1);
    // Each adds its own change to the position instead of writing an absolute one, so both can run
    // at the same time: 100 - 30 = 70.
    Tweens::MoveBy(node, {-30, 10}, 0.5f).SetEase(Ease::InSine);
    Step(12);
    EXPECT_NEAR(X(), 70, 0.01f);
    EXPECT_NEAR(node.LocalPosition().y, 10, 0.01f);
}

TEST_F(Motion, KillIsSilentAndFinishIsNot) {
    int completed = 0;
    Tweens::MoveLocal(node, {100, 0}, 1).OnComplete([&] { ++completed; });
    Step(2);
    Tweens::Kill(node);
    const float where = X();
    Step(20);
    EXPECT_EQ(completed, 0);
    EXPECT_FLOAT_EQ(X(), where);

    // Finish puts the node at the target and calls back at once, with no frame in between. The
    // frames after it must not call back a second time.
    Tweens::MoveLocal(node, {200, 0}, 1).OnComplete([&] { ++completed; }).Finish();
    EXPECT_EQ(completed, 1);
    EXPECT_FLOAT_EQ(X(), 200);
    Step(20);
    EXPECT_EQ(completed, 1);
}

TEST_F(Motion, ASequenceRunsItsPartsInOrderAndRepeats) {
    std::string order;
    Tweens::Sequence(node)
        .Append(
            Tweens::MoveLocal(node, {10, 0}, 0.3f).SetEase(Ease::Linear).OnComplete([&] { order += 'a'; }))
        .Join(Tweens::Scale(node, 2, 0.2f).OnComplete([&] { order += 'b'; }))
        .AppendInterval(0.2f)
        .AppendCallback([&] { order += 'c'; })
        .Append(Tweens::MoveLocal(node, {30, 0}, 0.2f).OnComplete([&] { order += 'd'; }))
        .SetLoops(2)
        .OnComplete([&] { order += '!'; });
    // At 0.8 seconds the second round has just begun. The final callback belongs to the whole
    // sequence and comes once, after both rounds.
    Step(8);
    EXPECT_EQ(order, "bacd");
    EXPECT_LT(X(), 31);
    Step(8);
    EXPECT_EQ(order, "bacdbacd!");
    EXPECT_FLOAT_EQ(X(), 30);
}

TEST_F(Motion, EndlessAndBackAndForthLoops) {
    Tween swing =
        Tweens::MoveLocal(node, {10, 0}, 1).SetEase(Ease::Linear).SetLoops(-1, Tween::LoopKind::ThereAndBack);
    // At 1.5 seconds the node is halfway back, at 2.5 halfway there again.
    Step(15);
    EXPECT_NEAR(X(), 5, 0.01f);
    Step(10);
    EXPECT_NEAR(X(), 5, 0.01f);
    // Even a tween without a last round can be finished, and leaves nothing running on the node.
    swing.Finish();
    EXPECT_FALSE(Tweens::Any(node));
}

TEST_F(Motion, TurnsSeveralTimesRoundOrTheShortWay) {
    Tweens::Turn(node, {0, 0, 720}, 1).SetEase(Ease::Linear);
    Step(5);
    EXPECT_NEAR(std::abs(node.LocalEuler().z), 0, 0.1f);  // once round after half the time
    Step(6);
    node.SetLocalEuler({0, 0, 170});
    // From 170 to -170 the short way is 20 degrees across 180, and half of it lands on 180, which
    // may be read with either sign.
    Tweens::Rotate(node, {0, 0, -170}, 1).SetEase(Ease::Linear);
    Step(5);
    EXPECT_NEAR(std::abs(node.LocalEuler().z), 180, 0.1f);
    Tweens::Kill(node);
    node.SetLocalEuler({});
    // Spins add up like MoveBy, giving 90 + 45, where a turn to a fixed angle would have them
    // overwrite each other.
    Tweens::Spin(node, {0, 0, 90}, 1);
    Tweens::Spin(node, {0, 0, 45}, 1);
    Step(11);
    EXPECT_NEAR(node.LocalEuler().z, 135, 0.1f);
}

TEST_F(Motion, TheTimeScaleHoldsForGameTimeOnly) {
    GameTime::SetScale(2);
    Tweens::MoveLocal(node, {10, 0}, 1).SetEase(Ease::Linear);
    Node& other = scene.Create("other");
    Tweens::MoveLocal(other, {10, 0}, 1).SetEase(Ease::Linear).SetRealTime();
    // Four frames of 0.1 are 0.8 seconds at double scale but 0.4 in real time.
    Step(4);
    EXPECT_NEAR(X(), 8, 0.01f);
    EXPECT_NEAR(other.LocalPosition().x, 4, 0.01f);
}

TEST(Ease, EveryCurveGoesFromStartToEnd) {
    for (const auto& [name, number] : NamesOf(Ease::Default)) {
        const Ease ease = static_cast<Ease>(number);
        // Relies on the order of the enumeration: values from Flash upwards are left out of the
        // check.
        if (ease >= Ease::Flash) continue;
        EXPECT_NEAR(Eased(ease, 0), 0, 0.001f) << name;
        EXPECT_NEAR(Eased(ease, 1), 1, 0.001f) << name;
    }
    EXPECT_GT(Eased(Ease::OutBack, 0.8f, 2), Eased(Ease::OutBack, 0.8f, 1));
}

}  // namespace
}  // namespace Engine

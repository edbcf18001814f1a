#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/motion/ease.h"
#include "engine/motion/routine.h"
#include "engine/scene/node.h"

namespace Engine {

// A value on its way. Copies speak of the same tween. It takes its start value when it really starts, runs
// beside others on the same property, and dies with its target.
class Tween {
public:
    Tween() = default;

    Tween& SetEase(Ease ease, float overshoot = DefaultOvershoot);
    Tween& SetDelay(float seconds);
    enum class LoopKind { Restart, ThereAndBack };
    Tween& SetLoops(int count, LoopKind kind = LoopKind::Restart);  // -1: without end
    Tween& SetRealTime(bool realTime = true);
    Tween& OnStart(std::function<void()> callback);
    Tween& OnUpdate(std::function<void()> callback);
    Tween& OnComplete(std::function<void()> callback);

    bool Running() const;
    void Kill();    // stops where it is, no callbacks
    void Finish();  // jumps to the end and runs the callbacks

    struct State;

protected:
    friend class Tweens;
    friend class TweenSequence;
    explicit Tween(std::shared_ptr<State> state) : state(std::move(state)) {}
    State& Use();
    std::shared_ptr<State> state;
};

inline Wait operator co_await(const Tween& tween) {
    return Wait([tween] { return !tween.Running(); });
}

// Tweens one after the other and side by side; ease, delay and loops hold for the whole.
class TweenSequence : public Tween {
public:
    TweenSequence& Append(const Tween& tween);
    TweenSequence& Join(const Tween& tween);  // together with the last appended
    TweenSequence& Insert(float at, const Tween& tween);
    TweenSequence& AppendInterval(float seconds);
    TweenSequence& AppendCallback(std::function<void()> callback);

private:
    friend class Tweens;
    using Tween::Tween;
};

class Tweens {
public:
    // To a place. Local is within the parent, anchored what layout uses, world the screen.
    static Tween MoveLocal(Node& node, Vec3 to, float seconds);
    static Tween MoveAnchored(Node& node, Vec2 to, float seconds);
    static Tween MoveAnchoredX(Node& node, float to, float seconds);
    static Tween MoveAnchoredY(Node& node, float to, float seconds);
    static Tween MoveWorld(Node& node, Vec3 to, float seconds);
    static Tween MoveBy(Node& node, Vec3 way, float seconds);  // several at once add up
    static Tween JumpLocal(Node& node, Vec3 to, float height, int jumps, float seconds);
    static Tween JumpWorld(Node& node, Vec3 to, float height, int jumps, float seconds);
    // A smooth line through the points, in the parent's coordinates; tells each point it reaches.
    static Tween PathLocal(Node& node, std::vector<Vec3> points, float seconds,
                           std::function<void(int)> reached = nullptr);

    static Tween Scale(Node& node, float to, float seconds) { return Scale(node, Vec3{to, to, to}, seconds); }
    static Tween Scale(Node& node, Vec3 to, float seconds);
    static Tween Rotate(Node& node, Vec3 euler, float seconds);  // the short way
    static Tween Turn(Node& node, Vec3 euler, float seconds);    // as many times round as the angles say
    static Tween Spin(Node& node, Vec3 by, float seconds);       // added to whatever else turns it
    static Tween Size(Node& node, Vec2 sizeDelta, float seconds);

    static Tween Fade(Node& node, float alpha, float seconds);         // its canvas group, added if missing
    static Tween Colour(Node& node, Color to, float seconds);          // its graphic
    static Tween FadeGraphic(Node& node, float alpha, float seconds);  // its graphic's alpha
    static Tween Float(Node& owner, std::function<float()> get, std::function<void(float)> set, float to,
                       float seconds);

    static TweenSequence Sequence(Node& owner);
    static Tween Call(Node& owner, float delay, std::function<void()> action);

    static bool Any(const Node& target);
    static void Kill(const Node& target);

    static void Step();

private:
    template <class T>
    static Tween To(Node& node, float seconds, std::function<T()> get, std::function<void(const T&)> set,
                    T to);
    static Tween Begin(Node& target, float seconds, std::function<void()> capture,
                       std::function<void(float)> apply);
};

}  // namespace Engine

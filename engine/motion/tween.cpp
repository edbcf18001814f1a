/*
 * Moves values over time. Begin makes a State and puts it into one shared list; Step walks that
 * list and hands each running tween its new time through Seek, which works out the loop and the
 * progress, and Show eases that progress and writes it through apply. A sequence is a State too:
 * its Show turns the eased progress into a time for its parts, so they are driven by the sequence
 * and no longer by Step. The start value is taken when the delay is over, so a tween can be set up
 * in the calls that follow its creation.
 */
#include "engine/motion/tween.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/canvas_group.h"
#include "engine/scene/game_time.h"
#include "engine/scene/graphic.h"

namespace Engine {

// Shared by the Tween copies, the list in All and the sequence that holds it, so a tween runs on
// when the caller drops its handle.
struct Tween::State {
    struct Part {
        float at;
        std::shared_ptr<State> tween;
    };

    Handle<Node> target;
    std::function<void()> capture;     // takes the start value
    std::function<void(float)> apply;  // shows an eased progress
    float applied = 0;                 // how much of a relative way has been added so far

    bool isSequence = false, inSequence = false;
    std::vector<Part> parts;  // of a sequence, by their time
    // Join puts its tween at lastAppended. The time the parts were last shown at is in partsTime,
    // and comparing with it tells whether the sequence runs backwards.
    float lastAppended = 0, partsTime = 0;

    float duration = 0, delay = 0, overshoot = DefaultOvershoot;
    Ease ease = Ease::Default;
    int loops = 1;
    LoopKind loopKind = LoopKind::Restart;
    bool realTime = false;
    std::function<void()> onStart, onUpdate, onComplete;

    // No progress is -1, so the first Show always writes, even at 0.
    float elapsed = 0, shown = -1;
    int loop = 0;
    // A sequence that runs back can clear over again; killed stays.
    bool started = false, over = false, killed = false;

    bool Done() const { return over || killed || !target; }
    // The delay counts once, the duration once per loop: delay 1, duration 2 and 3 loops make 7.
    // An endless tween counts as one loop.
    float Total() const { return delay + duration * static_cast<float>(std::max(1, loops)); }

    // Shows the state at a time after the start; a sequence also moves its parts backwards.
    void Seek(float time) {
        elapsed = time;
        // Only a tween that has not started waits here. One that has started and is moved back
        // before its delay goes on, and shows its first state.
        if (!started && time < delay) return;
        if (!started) Start();
        const float running = std::max(0.f, time - delay);
        // The number of loops completed. The cap keeps the cast within an int, and without a
        // duration all loops are due at once. With delay 1, duration 2 and time 3.5, running is
        // 2.5, so one loop is complete and progress is 0.25; there and back shows that as 0.75.
        const int due =
            duration > 0 ? static_cast<int>(std::min(running / duration, 1e9f)) : std::max(0, loops);
        // Without a duration the loops count as due even during the delay, so the time has to be
        // checked as well.
        const bool ends = time >= delay && loops > 0 && due >= loops;
        const int current = ends ? loops - 1 : due;
        // A long step may pass several loops. Each is brought to its end in turn, or a relative
        // tween would lose the rest of its way.
        for (; loop < current; ++loop) EndLoop();
        loop = current;
        const float progress = ends            ? 1
                               : duration <= 0 ? 0
                                               : running / duration - static_cast<float>(current);
        const bool back = loopKind == LoopKind::ThereAndBack && current % 2 == 1;
        Show(back ? 1 - progress : progress);
        // Stops when nothing has changed about being over, so onComplete runs once per arrival,
        // and when a callback inside Show has killed the tween.
        if (ends == over || killed) return;
        over = ends;
        if (over) Run(onComplete);
    }

private:
    static void Run(const std::function<void()>& callback) {
        if (!callback) return;
        const auto copy = callback;  // it may destroy the tween that holds it
        Guard("Tween", copy);
    }

    void Start() {
        // Set before the callbacks, so that a Seek from within onStart doesn't start the tween a
        // second time.
        started = true;
        if (capture) capture();
        Run(onStart);
    }

    // There and back, even loops end at 1 and odd ones at 0, and the next goes on from there. A
    // restart clears applied, so a relative tween adds its way again: two loops of MoveBy by 10
    // end at 20.
    void EndLoop() {
        if (loopKind == LoopKind::ThereAndBack) return Show(loop % 2 == 0 ? 1 : 0);
        Show(1);
        if (isSequence) RewindParts();
        applied = 0;
        shown = -1;
    }

    void Show(float progress) {
        // At rest at one of its ends a tween no longer writes: a later one may own the value now.
        if (progress == shown && (progress == 0 || progress == 1)) return;
        shown = progress;
        const float eased = Eased(ease, progress, overshoot);
        if (apply) apply(eased);
        // The eased progress becomes the time of the parts, so the ease of a sequence bends the
        // time of everything in it.
        if (isSequence) ShowParts(eased * duration);
        Run(onUpdate);
    }

    void ShowParts(float time) {
        // A copy, as it may have to be reversed while parts stays sorted. Going back, the later
        // parts are undone first, so that of two parts on the same property the earlier one writes
        // last.
        auto order = parts;
        if (time < partsTime) std::reverse(order.begin(), order.end());
        partsTime = time;
        for (const Part& part : order) {
            State& tween = *part.tween;
            // A part whose time has not come is left alone until the sequence gets there, so it
            // captures the value its forerunners left behind.
            if (tween.killed || !tween.target || (time < part.at && !tween.started)) continue;
            // At the end each part gets at least its whole length. Rounding in time - part.at
            // could otherwise leave one just short of its end, without its onComplete.
            tween.Seek(time >= duration ? std::max(time - part.at, tween.Total()) : time - part.at);
        }
    }

    // Puts the started parts back to their beginnings, last first, before a sequence restarts.
    // They stay started, so the next round uses the same captured values and doesn't call onStart
    // again. Until their turn comes they rest at 0, where Show writes nothing.
    void RewindParts() {
        for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
            State& tween = *part->tween;
            if (!tween.started || tween.killed || !tween.target) continue;
            if (tween.isSequence) tween.RewindParts();
            tween.loop = 0;
            tween.over = false;
            tween.Show(0);
        }
        // The next round then counts as running forwards.
        partsTime = 0;
    }
};

namespace {

// Never destroyed, so it can still be used while other static objects go.
std::vector<std::shared_ptr<Tween::State>>& All() {
    static auto* all = new std::vector<std::shared_ptr<Tween::State>>;
    return *all;
}

// One arc per jump, each from 0 up to 1 and back. With 2 jumps, t 0.25 is the top of the first arc
// and t 0.5 the landing between them. From 1 on it stays on the ground, even if the ease goes
// beyond.
float Parabola(float t, int jumps) {
    const float phase = std::fmod(t * static_cast<float>(jumps), 1.f);
    return t >= 1 ? 0 : 4 * phase * (1 - phase);
}

// Needs at least two points. With 4 points there are 3 stretches, so t 0.5 becomes 1.5: halfway
// between points 1 and 2. At the ends, where a neighbour is missing, the end point stands in for
// it. At t 1 the clamp keeps the last stretch, with u at 1.
Vec3 CatmullRom(const std::vector<Vec3>& p, float t) {
    const int last = static_cast<int>(p.size()) - 1;
    const int i = std::clamp(static_cast<int>(t * static_cast<float>(last)), 0, last - 1);
    const float u = t * static_cast<float>(last) - static_cast<float>(i);
    const Vec3 a = p[std::max(0, i - 1)], b = p[i], c = p[i + 1], d = p[std::min(last, i + 2)];
    return (b * 2 + (c - a) * u + (a * 2 - b * 5 + c * 4 - d) * (u * u) +
            (b * 3 - a - c * 3 + d) * (u * u * u)) *
           0.5f;
}

}  // namespace

Tween::State& Tween::Use() {
    if (!state) throw std::logic_error("an empty tween cannot be set up");
    return *state;
}

Tween& Tween::SetEase(Ease ease, float overshoot) {
    Use().ease = ease;
    Use().overshoot = overshoot;
    return *this;
}
Tween& Tween::SetDelay(float seconds) {
    return Use().delay = seconds, *this;
}
Tween& Tween::SetLoops(int count, LoopKind kind) {
    // Zero would mean no run at all, so it counts as one. Seek treats a negative count as endless.
    Use().loops = count == 0 ? 1 : count;
    Use().loopKind = kind;
    return *this;
}
Tween& Tween::SetRealTime(bool realTime) {
    return Use().realTime = realTime, *this;
}
Tween& Tween::OnStart(std::function<void()> callback) {
    return Use().onStart = std::move(callback), *this;
}
Tween& Tween::OnUpdate(std::function<void()> callback) {
    return Use().onUpdate = std::move(callback), *this;
}
Tween& Tween::OnComplete(std::function<void()> callback) {
    return Use().onComplete = std::move(callback), *this;
}

bool Tween::Running() const {
    return state && !state->Done();
}

void Tween::Kill() {
    // Only a mark: Step and ShowParts pass over it from then on, so this may be called from a
    // callback while they are at work.
    if (state) state->killed = true;
}

void Tween::Finish() {
    if (!Running()) return;
    // An endless tween has no end to jump to, so the loop it is in becomes its last: in loop 4,
    // counted from 0, loops becomes 5.
    if (state->loops < 0) state->loops = state->loop + 1;
    state->Seek(state->Total());
}

TweenSequence& TweenSequence::Insert(float at, const Tween& tween) {
    State& self = Use();
    State& part = *tween.state;
    // From here on Step leaves the part to the sequence.
    part.inSequence = true;
    if (part.loops < 0) throw std::logic_error("an endless tween cannot be part of a sequence");
    self.parts.push_back({at, tween.state});
    // Stable, so parts with the same time run in the order they were inserted.
    std::stable_sort(self.parts.begin(), self.parts.end(),
                     [](const auto& a, const auto& b) { return a.at < b.at; });
    // The length of the part is read now, so its delay and loops have to be set before it is
    // inserted.
    self.duration = std::max(self.duration, at + part.Total());
    return *this;
}

// Starts at the present end of the sequence, which is the end of its longest part so far: after
// appending 2 seconds and joining 3, the next one starts at 3.
TweenSequence& TweenSequence::Append(const Tween& tween) {
    Use().lastAppended = Use().duration;
    return Insert(Use().lastAppended, tween);
}

TweenSequence& TweenSequence::Join(const Tween& tween) {
    return Insert(Use().lastAppended, tween);
}

TweenSequence& TweenSequence::AppendInterval(float seconds) {
    Use().duration += seconds;
    // A tween joined after an interval starts when the interval is over.
    Use().lastAppended = Use().duration;
    return *this;
}

TweenSequence& TweenSequence::AppendCallback(std::function<void()> callback) {
    // A part without duration at the end of the sequence, whose onComplete is the callback.
    return Append(Tweens::Call(*Use().target, 0, std::move(callback)));
}

Tween Tweens::Begin(Node& target, float seconds, std::function<void()> capture,
                    std::function<void(float)> apply) {
    auto state = std::make_shared<Tween::State>();
    state->target = target;
    state->duration = std::max(0.f, seconds);
    state->capture = std::move(capture);
    state->apply = std::move(apply);
    // The list owns the new tween at once. One begun during a Step has its first turn in the next.
    All().push_back(state);
    return Tween(state);
}

template <class T>
Tween Tweens::To(Node& node, float seconds, std::function<T()> get, std::function<void(const T&)> set, T to) {
    // Filled by capture when the tween starts and read by apply; both lambdas share it.
    auto from = std::make_shared<T>();
    return Begin(
        node, seconds, [from, get] { *from = get(); },
        [from, set, to](float t) { set(t == 1 ? to : *from + (to - *from) * t); });
}

// The lambdas may hold the node by reference because a tween whose target is gone counts as done
// and is not moved any more.
Tween Tweens::MoveLocal(Node& node, Vec3 to, float seconds) {
    return To<Vec3>(
        node, seconds, [&node] { return node.LocalPosition(); },
        [&node](Vec3 v) { node.SetLocalPosition(v); }, to);
}

Tween Tweens::MoveAnchored(Node& node, Vec2 to, float seconds) {
    return To<Vec2>(
        node, seconds, [&node] { return node.AnchoredPosition(); },
        [&node](Vec2 v) { node.SetAnchoredPosition(v); }, to);
}

Tween Tweens::MoveAnchoredX(Node& node, float to, float seconds) {
    return Float(
        node, [&node] { return node.AnchoredPosition().x; },
        [&node](float x) {
            // The other axis is read anew each time, so an X and a Y tween can run side by side.
            node.SetAnchoredPosition({x, node.AnchoredPosition().y});
        },
        to, seconds);
}

Tween Tweens::MoveAnchoredY(Node& node, float to, float seconds) {
    return Float(
        node, [&node] { return node.AnchoredPosition().y; },
        [&node](float y) {
            node.SetAnchoredPosition({node.AnchoredPosition().x, y});
        },
        to, seconds);
}

Tween Tweens::MoveWorld(Node& node, Vec3 to, float seconds) {
    return To<Vec3>(
        node, seconds, [&node] { return node.WorldPosition(); },
        [&node](Vec3 v) { node.SetWorldPosition(v); }, to);
}

Tween Tweens::MoveBy(Node& node, Vec3 way, float seconds) {
    Tween tween = Begin(node, seconds, nullptr, nullptr);
    // A plain pointer, since apply lives inside the state: a shared one would make the state own
    // itself and never be freed.
    Tween::State* state = tween.state.get();
    state->apply = [&node, way, state](float t) {
        // Adds only what has come since the last call: from t 0.25 to 0.4 that is 0.15 of the way.
        // Moves by others in between are kept.
        node.SetLocalPosition(node.LocalPosition() + way * (t - state->applied));
        state->applied = t;
    };
    return tween;
}

namespace {
std::function<void(float)> Jumping(std::shared_ptr<Vec3> from, Vec3 to, float height, int jumps,
                                   std::function<void(Vec3)> set) {
    return [=](float t) {
        // The straight way comes first, then the arc on top, so a jump can end higher or lower
        // than it began.
        Vec3 at = *from + (to - *from) * t;
        at.y += height * Parabola(t, std::max(1, jumps));
        set(at);
    };
}
}  // namespace

Tween Tweens::JumpLocal(Node& node, Vec3 to, float height, int jumps, float seconds) {
    auto from = std::make_shared<Vec3>();
    return Begin(
        node, seconds, [from, &node] { *from = node.LocalPosition(); },
        Jumping(from, to, height, jumps, [&node](Vec3 v) { node.SetLocalPosition(v); }));
}

Tween Tweens::JumpWorld(Node& node, Vec3 to, float height, int jumps, float seconds) {
    auto from = std::make_shared<Vec3>();
    return Begin(
        node, seconds, [from, &node] { *from = node.WorldPosition(); },
        Jumping(from, to, height, jumps, [&node](Vec3 v) { node.SetWorldPosition(v); }));
}

Tween Tweens::PathLocal(Node& node, std::vector<Vec3> points, float seconds,
                        std::function<void(int)> reached) {
    auto path = std::make_shared<std::vector<Vec3>>(std::move(points));
    auto next = std::make_shared<int>(1);
    // The place where the node stands at the start becomes point 0 of the path. The caller's
    // points thus begin at 1, which is why next starts there and reached gets one less.
    return Begin(
        node, seconds, [path, &node] { path->insert(path->begin(), node.LocalPosition()); },
        [=, &node](float t) {
            if (path->size() < 2) return;
            node.SetLocalPosition(t >= 1 ? path->back() : CatmullRom(*path, std::clamp(t, 0.f, 1.f)));
            const int last = static_cast<int>(path->size()) - 1;
            // Several points may be passed in one step, and the small tolerance makes up for
            // rounding. With 3 points given, last is 3, so t 0.7 gives 2.1 and reports points 0
            // and 1. As next only grows, a point is told once, even if the tween loops.
            while (*next <= last && t * static_cast<float>(last) >= static_cast<float>(*next) - 1e-4f) {
                const int point = (*next)++;
                if (reached) reached(point - 1);
            }
        });
}

Tween Tweens::Scale(Node& node, Vec3 to, float seconds) {
    return To<Vec3>(
        node, seconds, [&node] { return node.LocalScale(); }, [&node](Vec3 v) { node.SetLocalScale(v); }, to);
}

Tween Tweens::Rotate(Node& node, Vec3 euler, float seconds) {
    auto from = std::make_shared<Quaternion>();
    return Begin(
        node, seconds, [from, &node] { *from = node.LocalRotation(); },
        [from, &node, to = Quaternion::FromEuler(euler)](float t) {
            node.SetLocalRotation(Quaternion::Slerp(*from, to, t));
        });
}

Tween Tweens::Turn(Node& node, Vec3 euler, float seconds) {
    // The angles are blended as plain numbers, so from 0 to 720 the halfway value is 360, a full
    // turn.
    return To<Vec3>(
        node, seconds, [&node] { return node.LocalEuler(); }, [&node](Vec3 v) { node.SetLocalEuler(v); },
        euler);
}

Tween Tweens::Spin(Node& node, Vec3 by, float seconds) {
    Tween tween = Begin(node, seconds, nullptr, nullptr);
    Tween::State* state = tween.state.get();
    state->apply = [&node, by, state](float t) {
        // Turns by the share added since the last call, as MoveBy does with places.
        node.SetLocalRotation(Quaternion::FromEuler(by * (t - state->applied)) * node.LocalRotation());
        state->applied = t;
    };
    return tween;
}

Tween Tweens::Size(Node& node, Vec2 sizeDelta, float seconds) {
    return To<Vec2>(
        node, seconds, [&node] { return node.SizeDelta(); }, [&node](Vec2 v) { node.SetSizeDelta(v); },
        sizeDelta);
}

Tween Tweens::Fade(Node& node, float alpha, float seconds) {
    CanvasGroup& group = node.GetOrAdd<CanvasGroup>();
    return Float(
        node, [&group] { return group.alpha; }, [&group](float value) { group.alpha = value; }, alpha,
        seconds);
}

Tween Tweens::Colour(Node& node, Color to, float seconds) {
    Handle<Graphic> graphic = node.Get<Graphic>();
    return To<Color>(
        node, seconds, [graphic] { return graphic->GetColor(); },
        [graphic](const Color& color) { graphic->SetColor(color); }, to);
}

Tween Tweens::FadeGraphic(Node& node, float alpha, float seconds) {
    Handle<Graphic> graphic = node.Get<Graphic>();
    return Float(
        node, [graphic] { return graphic->GetColor().a; },
        [graphic](float a) { graphic->SetColor(graphic->GetColor().WithAlpha(a)); }, alpha, seconds);
}

Tween Tweens::Float(Node& owner, std::function<float()> get, std::function<void(float)> set, float to,
                    float seconds) {
    return To<float>(
        owner, seconds, std::move(get), [set = std::move(set)](const float& v) { set(v); }, to);
}

TweenSequence Tweens::Sequence(Node& owner) {
    const Tween tween = Begin(owner, 0, nullptr, nullptr);
    tween.state->isSequence = true;
    // Linear, so that the parts run at their own pace unless SetEase says otherwise.
    tween.state->ease = Ease::Linear;
    return TweenSequence(tween.state);
}

Tween Tweens::Call(Node& owner, float delay, std::function<void()> action) {
    // Without a duration the first Seek past the delay is also the last, and runs the action.
    return Begin(owner, 0, nullptr, nullptr).SetDelay(delay).OnComplete(std::move(action));
}

bool Tweens::Any(const Node& target) {
    return std::any_of(All().begin(), All().end(),
                       [&](const auto& tween) { return !tween->Done() && tween->target == &target; });
}

void Tweens::Kill(const Node& target) {
    for (const auto& tween : All())
        if (tween->target == &target) tween->killed = true;
}

void Tweens::Step() {
    // Callbacks may begin tweens and so make the list grow and move in memory. Hence the fixed
    // count, the index and the copied pointer instead of iterators.
    const size_t count = All().size();
    for (size_t i = 0; i < count; ++i) {
        const auto tween = All()[i];
        if (tween->Done() || tween->inSequence) continue;
        const float step = tween->realTime ? GameTime::RealFrame() : GameTime::Frame();
        // One that fails is killed, or it would fail again in each Step.
        if (!Guard("Tween", [&] { tween->Seek(tween->elapsed + step); })) tween->killed = true;
    }
    // Parts leave the list as well; their sequence keeps them alive.
    std::erase_if(All(), [](const auto& tween) { return tween->Done() || tween->inSequence; });
}

}  // namespace Engine

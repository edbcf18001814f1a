#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/scene/component.h"

namespace Engine {

struct RunningRoutine;

// A thing that takes time, written from top to bottom. Parameters by value; no capturing lambda.
// GCC 12 destroys what is put together with braces or captures inside a co_await expression twice. A lambda
// that captures more than plain pointers and numbers therefore gets a name, on a line of its own.
class [[nodiscard]] Routine {
public:
    struct promise_type {
        RunningRoutine* running = nullptr;
        std::exception_ptr failure;

        Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }
    };
    using Frame = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : frame(std::exchange(other.frame, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (frame) frame.destroy();
    }
    Frame Release() { return std::exchange(frame, nullptr); }

private:
    explicit Routine(Frame frame) : frame(frame) {}
    Frame frame;
};

// A started routine. Ended means ended in any way: run through, stopped, failed, or its host gone.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<RunningRoutine> running) : running(std::move(running)) {}
    bool Ended() const;
    void Stop() const;

private:
    std::shared_ptr<RunningRoutine> running;
};

// What a routine waits for, asked once a frame.
class Wait {
public:
    explicit Wait(std::function<bool()> over, bool atFrameEnd = false)
        : over(std::move(over)), atFrameEnd(atFrameEnd) {}
    bool await_ready() const { return false; }
    void await_suspend(Routine::Frame frame);
    void await_resume() const {}

private:
    std::function<bool()> over;
    bool atFrameEnd;
};

template <class F>
concept SafeInCoAwait = std::is_lvalue_reference_v<F> || std::is_trivially_destructible_v<F>;

Wait NextFrame();
// Until everything has moved and stands in its place, just before it is drawn.
Wait EndOfFrame();
Wait Seconds(float gameSeconds);
Wait RealSeconds(float seconds);
Wait Until(std::function<bool()> condition);
template <class F>
Wait Until(F&& condition) {
    static_assert(SafeInCoAwait<F>, "give this lambda a name first, see Routine");
    return Until(std::function<bool()>(std::forward<F>(condition)));
}
Wait AllEnded(std::vector<RoutineHandle> routines);
// Until a worker thread has done it; what it throws is reported there.
Wait Background(std::function<void()> work);
template <class F>
Wait Background(F&& work) {
    static_assert(SafeInCoAwait<F>, "give this lambda a name first, see Routine");
    return Background(std::function<void()>(std::forward<F>(work)));
}
inline Wait operator co_await(const RoutineHandle& handle) {
    return Wait([handle] { return handle.Ended(); });
}

// A routine inside a routine: runs as a part of it, fails into it, and is stopped with it.
class InnerRoutine {
public:
    explicit InnerRoutine(Routine inner) : inner(inner.Release()) {}
    bool await_ready() const { return false; }
    void await_suspend(Routine::Frame outer);
    void await_resume() const;

private:
    Routine::Frame inner, outer;
};
inline InnerRoutine operator co_await(Routine routine) {
    return InnerRoutine(std::move(routine));
}

class Routines {
public:
    // The first step runs inside this call, then one step a frame. With a host it ends when the host's node
    // is deactivated or destroyed; without, it runs on. It always ends quietly once its owner is destroyed.
    static RoutineHandle Start(Routine routine, Component* host, Component* owner);
    static void Step();
    // Goes on with those that wait for the end of the frame; false when there are none.
    static bool StepAtFrameEnd();
    static size_t Count();
};

}  // namespace Engine

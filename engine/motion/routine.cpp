/*
 * Runs coroutines, each started one as a stack of frames with the innermost on top. Start runs it
 * up to its first wait. Awaiting a Wait stores its condition in the RunningRoutine, which
 * Routines::Step asks in later frames; awaiting another routine pushes that one's frame instead.
 * Waits for the end of the frame are passed over there and go on in StepAtFrameEnd. The list in
 * All keeps routines alive until Routines::Step takes out the ended ones.
 */
#include "engine/motion/routine.h"

#include <algorithm>
#include <atomic>

#include "engine/basics/clock.h"
#include "engine/platform/thread_pool.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"

namespace Engine {

struct RunningRoutine {
    std::vector<Routine::Frame> frames;  // the innermost last
    std::function<bool()> waitOver;
    Handle<Component> host, owner;
    // A count rather than a flag, so that a host switched off and on again between two steps still
    // ends its routine.
    unsigned hostDeactivations = 0;
    unsigned startedInFrame = 0;
    bool waitsForFrameEnd = false;
    bool stopped = false, stepping = false;

    ~RunningRoutine() { Clear(); }

    bool Orphaned() const {
        if (owner.WasSet() && !owner) return true;
        return host.WasSet() && (!host || host->GetNode().Deactivations() != hostDeactivations);
    }
    bool Ended() const { return stopped || frames.empty() || Orphaned(); }

    void Clear() {
        // Innermost first, as an inner frame may refer to what the outer one holds. Each is popped
        // before it is destroyed, because destructors in it may stop this routine and come back
        // here.
        while (!frames.empty()) {
            const Routine::Frame frame = frames.back();
            frames.pop_back();
            frame.destroy();
        }
    }

    void Push(Routine::Frame frame) {
        frame.promise().running = this;
        frames.push_back(frame);
    }

    // Runs until something has to be waited for.
    void Step() {
        stepping = true;
        while (!frames.empty() && !stopped) {
            const Routine::Frame frame = frames.back();
            // Cleared before resuming: the coroutine sets them anew if it stops at a Wait.
            waitOver = nullptr;
            waitsForFrameEnd = false;
            frame.resume();
            if (frame.done()) {
                const std::exception_ptr failure = frame.promise().failure;
                frames.pop_back();
                frame.destroy();
                if (!failure) continue;
                if (frames.empty()) {
                    Guard("Routine", [&] { std::rethrow_exception(failure); });
                    break;
                }
                // The outer frame is resumed next, and InnerRoutine::await_resume throws the
                // failure there.
                frames.back().promise().failure = failure;
            } else if (frames.back() == frame) {
                // Still on top and not done means it waits. Otherwise it has pushed an inner
                // routine, which the loop starts at once, in the same step.
                break;
            }
        }
        stepping = false;
        // A routine that is stopped from within can't have its running frame destroyed, so Stop
        // leaves that to this line.
        if (stopped) Clear();
    }
};

namespace {
std::vector<std::shared_ptr<RunningRoutine>>& All() {
    static auto* all = new std::vector<std::shared_ptr<RunningRoutine>>;
    return *all;
}
}  // namespace

bool RoutineHandle::Ended() const {
    return !running || running->Ended();
}

void RoutineHandle::Stop() const {
    if (!running) return;
    running->stopped = true;
    if (!running->stepping) running->Clear();
}

void Wait::await_suspend(Routine::Frame frame) {
    // The condition is moved out, so a Wait serves for one co_await.
    frame.promise().running->waitOver = std::move(over);
    frame.promise().running->waitsForFrameEnd = atFrameEnd;
}

Wait NextFrame() {
    return Wait([] { return true; });
}

Wait EndOfFrame() {
    return Wait([] { return true; }, true);
}

Wait Seconds(float gameSeconds) {
    return Wait([due = GameTime::Now() + gameSeconds] { return GameTime::Now() >= due; });
}

Wait RealSeconds(float seconds) {
    return Wait(
        [due = Clock::Current().RealSeconds() + seconds] { return Clock::Current().RealSeconds() >= due; });
}

Wait Until(std::function<bool()> condition) {
    return Wait(std::move(condition));
}

Wait AllEnded(std::vector<RoutineHandle> routines) {
    return Wait([routines = std::move(routines)] {
        return std::all_of(routines.begin(), routines.end(),
                           [](const auto& routine) { return routine.Ended(); });
    });
}

Wait Background(std::function<void()> work) {
    // Shared by both sides, since the routine may be stopped while the worker still has to set it.
    const auto done = std::make_shared<std::atomic<bool>>(false);
    ThreadPool::Instance().Run([done, work = std::move(work)] {
        Guard("Background work", work);
        *done = true;
    });
    return Wait([done] { return done->load(); });
}

void InnerRoutine::await_suspend(Routine::Frame frame) {
    outer = frame;
    outer.promise().running->Push(inner);
}

void InnerRoutine::await_resume() const {
    // Taken out, not just read: if the outer routine catches it and runs through, Step must not
    // find it there as the routine's own failure.
    if (const auto failure = std::exchange(outer.promise().failure, nullptr)) std::rethrow_exception(failure);
}

RoutineHandle Routines::Start(Routine routine, Component* host, Component* owner) {
    auto running = std::make_shared<RunningRoutine>();
    running->host = host;
    running->owner = owner;
    running->hostDeactivations = host ? host->GetNode().Deactivations() : 0;
    running->startedInFrame = Scene::Current().FrameNumber();
    running->Push(routine.Release());
    All().push_back(running);
    running->Step();
    return RoutineHandle(running);
}

void Routines::Step() {
    // Routines started during the loop are appended and left for the next call. They may also move
    // the list in memory, hence the index and the copied pointer.
    const size_t count = All().size();
    for (size_t i = 0; i < count; ++i) {
        const auto routine = All()[i];
        if (routine->Ended() || routine->waitsForFrameEnd) continue;
        // It has already had its first step in this frame; without this, NextFrame could be over
        // within the same frame.
        if (routine->startedInFrame == Scene::Current().FrameNumber()) continue;
        bool ready = true;
        if (routine->waitOver) {
            // A condition that throws would throw for ever: it ends its routine.
            const bool asked = Guard("Routine", [&] { ready = routine->waitOver(); });
            if (!asked) routine->stopped = true;
        }
        if (ready && !routine->stopped) routine->Step();
    }
    // Ending a routine destroys what it held, and that may start others: take them out first.
    std::vector<std::shared_ptr<RunningRoutine>> ended;
    std::erase_if(All(), [&](const auto& routine) {
        if (routine->Ended()) ended.push_back(routine);
        return routine->Ended();
    });
}

bool Routines::StepAtFrameEnd() {
    // A copy, because the steps may start routines. One that waits for the frame's end again goes
    // on only with the next call.
    auto waiting = All();
    std::erase_if(waiting, [](const auto& routine) { return !routine->waitsForFrameEnd; });
    for (const auto& routine : waiting)
        if (!routine->Ended()) routine->Step();
    return !waiting.empty();
}

size_t Routines::Count() {
    return All().size();
}

}  // namespace Engine

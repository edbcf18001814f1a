/*
 * Carries work between threads: Action queues a function from whichever thread calls it, and
 * OnFrame later takes the functions out one at a time and runs them. The queue belongs to the file
 * and not to the component, so what is queued before Instance has made the component simply waits.
 * RunOnChildThread goes the other way and doesn't touch the queue.
 */
#include "framework/core/flow/thread_manager.h"

#include <deque>
#include <mutex>

#include "engine/platform/thread_pool.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "framework/core/attempt.h"
#include "framework/core/platform/game_context.h"

namespace Pellam {

COMPONENT(ThreadManager)

namespace {

constexpr auto LogTag = "ThreadManager";
constexpr double Spacing = 0.1;

std::mutex lock;
std::deque<std::function<void()>> actions;

std::function<void()> TakeFirst() {
    // Held only while taking, so the action runs unlocked and may call Action itself; the mutex is
    // not recursive.
    const std::lock_guard guard(lock);
    if (actions.empty()) return nullptr;
    auto first = std::move(actions.front());
    actions.pop_front();
    return first;
}

}  // namespace

ThreadManager& ThreadManager::Instance() {
    static Handle<ThreadManager> instance;
    if (!instance) instance = Scene::Current().Create(LogTag).Add<ThreadManager>();
    return *instance;
}

void ThreadManager::Action(std::function<void()> action) {
    if (!GameContext::IsPlaying) return Log::Info(LogTag, "操作被取消");
    if (!action) return;
    const std::lock_guard guard(lock);
    actions.push_back(std::move(action));
}

void ThreadManager::RunOnChildThread(std::function<void()> action, ThreadPool::AtEnd atEnd) {
    ThreadPool::Web().Run(std::move(action), atEnd);
}

void ThreadManager::OnFrame() {
    // Only an action that runs moves lastTime, so after a quiet spell the next one isn't held
    // back.
    if (GameTime::Now() - lastTime < Spacing) return;
    const auto action = TakeFirst();
    if (!action) return;
    lastTime = GameTime::Now();
    Attempt(action, LogTag, "主线程执行出错,{0}");
}

}  // namespace Pellam

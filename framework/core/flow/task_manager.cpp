/*
 * Keeps named tasks in three queues, one for each kind, and works through them in passes that
 * start at least a second apart. OnFrame starts the passes, RunPass spreads the tasks of a pass
 * over frames, and Tick decides what one task does and whether it is finished. One pass serves the
 * one-time and repeating tasks, a second one the countdowns, so a long queue of one sort doesn't
 * hold up the other.
 */
#include "framework/core/flow/task_manager.h"

#include "engine/basics/clock.h"
#include "engine/scene/game_time.h"
#include "framework/core/attempt.h"
#include "framework/core/platform/game_context.h"

namespace Pellam {

COMPONENT(TaskManager)

namespace {

constexpr auto LogTag = "TaskManager";
constexpr double UpdateInterval = 1;

bool IsDue(const TaskEntity& task) {
    switch (task.TaskType) {
        case TaskType::OntTime:
            return GameContext::Now() >= task.BeginTime;
        case TaskType::MultiTimes:
            return GameContext::Now() >= task.EndTime;
        default:
            // Tick has already taken this tick off the counter.
            return task.Counter <= 0;
    }
}

}  // namespace

TaskManager::Queue& TaskManager::QueueOf(TaskType type) {
    switch (type) {
        case TaskType::OntTime:
            return oneTimeQueue;
        case TaskType::MultiTimes:
            return multiTimesQueue;
        default:
            return countdownQueue;
    }
}

void TaskManager::Add(TaskEntity task) {
    if (task.TaskType != TaskType::OntTime) Log::Debug(LogTag, "Add task [{0}]", task.Name);
    // Copied first, because the assignment below moves the task, name included, before it
    // evaluates the index.
    const std::string name = task.Name;
    QueueOf(task.TaskType)[name] = std::make_shared<TaskEntity>(std::move(task));
}

bool TaskManager::Remove(const std::string& name) {
    // Names are unique only within a queue, so a task of the same name in a later queue stays.
    for (Queue* queue : {&multiTimesQueue, &countdownQueue, &oneTimeQueue}) {
        if (!queue->erase(name)) continue;
        Log::Debug(LogTag, "Remove task [{0}]", name);
        return true;
    }
    return false;
}

bool TaskManager::HasTask(const std::string& name) const {
    return multiTimesQueue.contains(name) || countdownQueue.contains(name) || oneTimeQueue.contains(name);
}

void TaskManager::Stop() {
    Log::Info(LogTag, "Stop all task");
    timedPass.Stop();
    countdownPass.Stop();
}

void TaskManager::OnStart() {
    // The first pass thus comes a full interval after the start.
    lastTimedPass = Clock::Current().RealSeconds();
    lastCountdownPass = GameTime::Now();
}

void TaskManager::OnFrame() {
    const double real = Clock::Current().RealSeconds(), game = GameTime::Now();
    // A pass takes one frame per task, so 120 tasks at 60 frames a second need two seconds; the
    // next pass waits for its end. Missed seconds are not made up.
    if (timedPass.Ended() && real >= lastTimedPass + UpdateInterval) {
        lastTimedPass = real;
        timedPass = StartCoroutine(RunPass({&oneTimeQueue, &multiTimesQueue}));
    }
    if (countdownPass.Ended() && game >= lastCountdownPass + UpdateInterval) {
        lastCountdownPass = game;
        countdownPass = StartCoroutine(RunPass({&countdownQueue}));
    }
}

Routine TaskManager::RunPass(std::vector<Queue*> queues) {
    for (Queue* queue : queues) {
        std::vector<std::string> names;
        // The names are copied because tasks may be added or removed during the frames in between;
        // Tick looks each one up again.
        for (const auto& [name, task] : *queue) names.push_back(name);
        for (const std::string& name : names) {
            Tick(*queue, name);
            co_await NextFrame();
        }
    }
}

void TaskManager::Tick(Queue& queue, const std::string& name) {
    const auto entry = queue.find(name);
    if (entry == queue.end()) return;
    const auto task = entry->second;  // what it runs may replace or remove it
    // With Counter 3 the ticks leave 2, 1 and 0: Action runs twice, then TaskCompleted. A counter
    // that starts at 0 or below completes on the first tick.
    if (task->TaskType == TaskType::Countdown) --task->Counter;

    const bool due = IsDue(*task), once = task->TaskType == TaskType::OntTime;
    // A one-time task acts when it is due, the other kinds as long as they are not.
    if (due == once && task->Action) Attempt(task->Action, LogTag, "执行任务[{0}]发生异常,{1}", name);
    if (!due) return;
    if (!once) {
        if (task->TaskCompleted)
            Attempt(task->TaskCompleted, LogTag, "执行任务[{0}]完成操作发生异常,{1}", name);
        Log::Debug(LogTag, "Task [{0}] run completed", name);
    }
    // Erased only if it is still the same object, so a task that its own callback added again
    // under this name survives.
    if (const auto now = queue.find(name); now != queue.end() && now->second == task) queue.erase(now);
}

}  // namespace Pellam

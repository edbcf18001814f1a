#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/core/behaviour/singleton_component.h"

namespace Pellam {

NAMED_ENUM(TaskType, OntTime, MultiTimes, Countdown)

// Something that is due later, under a name by which it is found again.
struct TaskEntity {
    Pellam::TaskType TaskType;
    std::string Name;
    int Counter = 0;     // of a countdown: ticks left
    DateTime BeginTime;  // of a one-time task
    DateTime EndTime;    // of a repeating one
    std::function<void()> Action, TaskCompleted;

    // Runs `action` once `beginTime` has come.
    static TaskEntity OneTime(std::string name, DateTime beginTime, std::function<void()> action) {
        return {Pellam::TaskType::OntTime, std::move(name), 0, beginTime, {}, std::move(action), {}};
    }
    // Runs `action` every second until `endTime`, then `completed`.
    static TaskEntity MultiTimes(std::string name, DateTime endTime, std::function<void()> action,
                                 std::function<void()> completed) {
        return {Pellam::TaskType::MultiTimes, std::move(name), 0, {}, endTime, std::move(action),
                std::move(completed)};
    }
    // Counts seconds of game time down: `action` at every tick but the last, then `completed`.
    static TaskEntity Countdown(std::string name, int counter, std::function<void()> action,
                                std::function<void()> completed) {
        return {Pellam::TaskType::Countdown, std::move(name),     counter, {}, {},
                std::move(action),           std::move(completed)};
    }
};

// Runs named tasks on a tick of a second, one task a frame. Countdowns stand still with the game's time; the
// others follow the accurate clock. Nothing of it outlives the program. Main thread only.
class TaskManager final : public SingletonComponent<TaskManager> {
public:
    // Replaces a task of the same type and name.
    void Add(TaskEntity task);
    // The first of that name: repeating tasks, then countdowns, then one-time tasks. Its completion doesn't
    // run.
    bool Remove(const std::string& name);
    bool HasTask(const std::string& name) const;
    // Ends what is running now; the tasks stay, and go on with the next tick.
    void Stop();

protected:
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override { Stop(); }

private:
    using Queue = OrderedMap<std::string, std::shared_ptr<TaskEntity>>;

    Queue& QueueOf(TaskType type);
    Routine RunPass(std::vector<Queue*> queues);
    void Tick(Queue& queue, const std::string& name);

    Queue oneTimeQueue, multiTimesQueue, countdownQueue;
    RoutineHandle timedPass, countdownPass;
    double lastTimedPass = 0, lastCountdownPass = 0;
    TEMPLATE_FIELDS(TaskManager, SingletonComponent<TaskManager>)
};

}  // namespace Pellam

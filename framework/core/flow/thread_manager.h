#pragma once

#include <functional>

#include "engine/platform/thread_pool.h"
#include "engine/scene/component.h"
#include "framework/core/common.h"

namespace Pellam {

// The way from worker threads back to the main thread. What they queue runs in its order, one action a frame
// and no two closer than a tenth of a second, so that a burst of results never makes the game stutter.
class ThreadManager final : public Component {
public:
    // Made when first asked for; start-up does that, on the main thread.
    static ThreadManager& Instance();

    // From any thread. Dropped once the game is ending.
    static void Action(std::function<void()> action);
    // For work that waits for a web server.
    static void RunOnChildThread(std::function<void()> action,
                                 ThreadPool::AtEnd atEnd = ThreadPool::AtEnd::Drop);

protected:
    void OnFrame() override;

private:
    double lastTime = 0;
    TEMPLATE_FIELDS(ThreadManager, Component)
};

}  // namespace Pellam

#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace Engine {

// Work beside the main thread: each job runs once; what it throws is reported.
class ThreadPool {
public:
    static ThreadPool& Instance();
    explicit ThreadPool(int threadCount = 4);
    ~ThreadPool() { Stop(); }

    void Run(std::function<void()> job);

    // Until nothing runs or waits. For stepped time, on which work takes none.
    void WaitIdle();

    // Waits for running jobs and drops the others. The program calls it before it ends.
    void Stop();
    // Long jobs ask this now and then and give up.
    bool IsStopping() const { return stopping; }

private:
    void Work();

    std::mutex mutex;
    std::condition_variable wake, idle;
    int running = 0;
    std::deque<std::function<void()>> jobs;
    std::atomic<bool> stopping = false;
    std::vector<std::thread> threads;
};

}  // namespace Engine

#pragma once

#include <atomic>
#include <chrono>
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
    // For what waits for others, such as web servers: nothing else shall wait for those.
    static ThreadPool& Web();
    // Both: for stepped time, on which work takes none, and at the end of the program.
    static void WaitAllIdle();
    static void StopAll();
    explicit ThreadPool(int threadCount = 4);
    ~ThreadPool() { Stop(); }

    // What becomes of a job when the program ends before it.
    enum class AtEnd { Drop, Finish };
    void Run(std::function<void()> job, AtEnd atEnd = AtEnd::Drop);
    // Of the job that the calling thread is at.
    static AtEnd OfCurrentJob();

    // Until nothing runs or waits, or for `patience`.
    void WaitIdle(std::chrono::duration<double> patience = std::chrono::hours(24));

    // The program calls it before it ends: no job runs any more when it returns. Those to finish have
    // `patience` to do so.
    void Stop(std::chrono::milliseconds patience = std::chrono::milliseconds(1500));
    // Long jobs ask this now and then and give up.
    bool IsOver(AtEnd atEnd = AtEnd::Drop) const { return atEnd == AtEnd::Drop ? stopping : outOfTime; }

private:
    struct Job {
        std::function<void()> work;
        AtEnd atEnd;
    };

    void Work();

    std::mutex mutex;
    std::condition_variable wake, idle;
    int running = 0, toFinish = 0;
    std::deque<Job> jobs;
    std::atomic<bool> stopping = false, outOfTime = false;
    std::vector<std::thread> threads;
};

}  // namespace Engine

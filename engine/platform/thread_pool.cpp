/*
 * Jobs pass through one queue: Run appends, the threads take from the front in Work, run the job
 * without the lock and report back through `idle`. Stop goes in two steps: `stopping` turns away
 * jobs that may be dropped, and `outOfTime` then sends the threads home.
 */
#include "engine/platform/thread_pool.h"

#include "engine/basics/guard.h"

namespace Engine {

namespace {

thread_local auto currentJob = ThreadPool::AtEnd::Drop;

}  // namespace

ThreadPool::AtEnd ThreadPool::OfCurrentJob() {
    return currentJob;
}

ThreadPool& ThreadPool::Instance() {
    static ThreadPool pool;
    return pool;
}

ThreadPool& ThreadPool::Web() {
    static ThreadPool pool;
    return pool;
}

void ThreadPool::WaitAllIdle() {
    Web().WaitIdle();
    Instance().WaitIdle();
}

void ThreadPool::StopAll() {
    Web().Stop();
    Instance().Stop();
}

ThreadPool::ThreadPool(int threadCount) {
    for (int i = 0; i < threadCount; ++i) threads.emplace_back([this] { Work(); });
}

void ThreadPool::Run(std::function<void()> work, AtEnd atEnd) {
    {
        std::lock_guard lock(mutex);
        // Asked under the lock that Stop also holds, so no job slips in behind its clearing of the
        // queue.
        if (IsOver(atEnd)) return;
        jobs.push_back({std::move(work), atEnd});
        toFinish += atEnd == AtEnd::Finish;
    }
    wake.notify_one();
}

void ThreadPool::WaitIdle(std::chrono::duration<double> patience) {
    std::unique_lock lock(mutex);
    idle.wait_for(lock, patience, [this] { return stopping || (running == 0 && jobs.empty()); });
}

void ThreadPool::Stop(std::chrono::milliseconds patience) {
    {
        std::unique_lock lock(mutex);
        stopping = true;
        std::erase_if(jobs, [](const Job& job) { return job.atEnd == AtEnd::Drop; });
        // The wait gives up the mutex, so the threads go on taking jobs meanwhile.
        idle.wait_for(lock, patience, [this] { return toFinish == 0; });
        outOfTime = true;
        // Only jobs to finish can still be queued here. With three counted, one running and two
        // queued, 3 - 2 leaves the running one, which Work subtracts itself.
        toFinish -= int(jobs.size());
        jobs.clear();
    }
    wake.notify_all();
    // Joining has no time limit: a long job that never asks IsOver holds up the end.
    for (std::thread& thread : threads) thread.join();
    threads.clear();
}

void ThreadPool::Work() {
    for (;;) {
        Job job;
        {
            std::unique_lock lock(mutex);
            wake.wait(lock, [this] { return outOfTime || !jobs.empty(); });
            if (outOfTime) return;
            job = std::move(jobs.front());
            jobs.pop_front();
            ++running;
        }
        currentJob = job.atEnd;
        Guard("Background work", job.work);
        job.work = nullptr;  // what it holds goes before anybody hears that it is done
        std::lock_guard lock(mutex);
        --running;
        toFinish -= job.atEnd == AtEnd::Finish;
        idle.notify_all();
    }
}

}  // namespace Engine

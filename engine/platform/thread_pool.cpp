#include "engine/platform/thread_pool.h"

#include "engine/basics/guard.h"

namespace Engine {

ThreadPool& ThreadPool::Instance() {
    static ThreadPool pool;
    return pool;
}

ThreadPool::ThreadPool(int threadCount) {
    for (int i = 0; i < threadCount; ++i) threads.emplace_back([this] { Work(); });
}

void ThreadPool::Run(std::function<void()> job) {
    {
        std::lock_guard lock(mutex);
        if (stopping) return;
        jobs.push_back(std::move(job));
    }
    wake.notify_one();
}

void ThreadPool::Stop() {
    {
        std::lock_guard lock(mutex);
        stopping = true;
        jobs.clear();
    }
    wake.notify_all();
    for (std::thread& thread : threads) thread.join();
    threads.clear();
}

void ThreadPool::Work() {
    for (;;) {
        std::function<void()> job;
        {
            std::unique_lock lock(mutex);
            wake.wait(lock, [this] { return stopping || !jobs.empty(); });
            if (stopping) return;
            job = std::move(jobs.front());
            jobs.pop_front();
        }
        Guard("Background work", job);
    }
}

}  // namespace Engine

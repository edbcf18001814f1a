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

void ThreadPool::WaitIdle() {
    std::unique_lock lock(mutex);
    idle.wait(lock, [this] { return stopping || (running == 0 && jobs.empty()); });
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
            ++running;
        }
        Guard("Background work", job);
        job = nullptr;  // what it holds goes before anybody hears that it is done
        std::lock_guard lock(mutex);
        if (--running == 0 && jobs.empty()) idle.notify_all();
    }
}

}  // namespace Engine

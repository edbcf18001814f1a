/*
 * Uses pools of one worker, so that jobs follow each other in a known order, and lets promises and
 * waiting jobs fix the moment at which things happen.
 */
#include "engine/platform/thread_pool.h"

#include <gtest/gtest.h>

#include <future>

#include "engine/basics/console.h"

using namespace Engine;

TEST(ThreadPool, ReportsWhatAJobThrowsAndGoesOn) {
    std::string reported;
    Console::Listen([&reported](const ConsoleEntry& entry) { reported = entry.text; });
    ThreadPool pool(1);
    std::promise<void> next;
    pool.Run([] { throw std::runtime_error("out of cards"); });
    pool.Run([&next] { next.set_value(); });
    // The second job can run only if the worker outlived the exception of the first.
    next.get_future().wait();
    EXPECT_NE(reported.find("out of cards"), reported.npos);
}

TEST(ThreadPool, FinishesAtTheEndWhatMustNotGetLost) {
    using AtEnd = ThreadPool::AtEnd;
    ThreadPool pool(1);
    std::promise<void> started;
    std::string done;
    // Holds the worker until Stop begins, so the jobs below are still queued then: the picture is
    // dropped, the upload runs.
    pool.Run([&] {
        started.set_value();
        while (!pool.IsOver()) std::this_thread::yield();
    });
    pool.Run([&] { done += "picture "; });
    pool.Run([&] { done += "upload "; }, AtEnd::Finish);
    // Uses up the 50 ms given to Stop, so the job after it is too late even with Finish.
    pool.Run(
        [&] {
            while (!pool.IsOver(AtEnd::Finish)) std::this_thread::yield();
        },
        AtEnd::Finish);
    pool.Run([&] { done += "too late "; }, AtEnd::Finish);
    started.get_future().wait();
    pool.Stop(std::chrono::milliseconds(50));
    EXPECT_EQ(done, "upload ");
}

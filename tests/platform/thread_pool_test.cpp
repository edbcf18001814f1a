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
    next.get_future().wait();
    EXPECT_NE(reported.find("out of cards"), reported.npos);
}

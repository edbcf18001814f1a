#pragma once

#include <algorithm>
#include <atomic>
#include <exception>
#include <string>
#include <thread>
#include <vector>

namespace Tools {

// Calls `work` for every index below `count`, on all cores. Answers what went wrong with each: an empty text
// for those that succeeded.
template <class Work>
std::vector<std::string> ForEachIndex(size_t count, const Work& work) {
    std::vector<std::string> failures(count);
    std::atomic<size_t> next = 0;
    const auto run = [&] {
        for (size_t index; (index = next++) < count;) {
            try {
                work(index);
            } catch (const std::exception& error) {
                failures[index] = error.what();
            }
        }
    };
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers) worker = std::jthread(run);
    workers.clear();  // waits for them
    return failures;
}

}  // namespace Tools

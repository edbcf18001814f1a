/*
 * Writes each entry to the standard error stream and then passes it to the listeners, on the
 * calling thread. The listeners are kept by number under one lock, which is not held while they
 * run.
 */
#include "engine/basics/console.h"

#include <cstdio>
#include <map>
#include <mutex>

namespace Engine {

namespace {

struct Listeners {
    std::mutex lock;
    std::map<int, Console::Listener> byId;
    int lastId = 0;
};

// Never destroyed: late entries may come while the program ends.
Listeners& AllListeners() {
    static auto* const listeners = new Listeners;
    return *listeners;
}

const char* Mark(Severity severity) {
    switch (severity) {
        case Severity::Warning:
            return "warning: ";
        case Severity::Error:
            return "error: ";
        case Severity::Exception:
            return "exception: ";
        default:
            return "";
    }
}

}  // namespace

void Console::Write(Severity severity, std::string_view text) {
    const ConsoleEntry entry{severity, std::string(text)};
    const std::string line = Mark(severity) + entry.text + "\n";
    // The line goes out in a single call, so that entries of several threads do not mix within a
    // line.
    std::fwrite(line.data(), 1, line.size(), stderr);

    Listeners& listeners = AllListeners();
    std::unique_lock guard(listeners.lock);
    // Calling a copy without the lock lets a listener write, listen or stop listening itself
    // without a deadlock. In return, one that is removed meanwhile may still get this entry.
    const auto called = listeners.byId;
    guard.unlock();
    for (const auto& [id, listener] : called) listener(entry);
}

int Console::Listen(Listener listener) {
    Listeners& listeners = AllListeners();
    std::lock_guard guard(listeners.lock);
    // Numbers start at 1 and are not given out again after a removal, so an old number cannot
    // remove a newer listener.
    listeners.byId[++listeners.lastId] = std::move(listener);
    return listeners.lastId;
}

void Console::StopListening(int id) {
    Listeners& listeners = AllListeners();
    std::lock_guard guard(listeners.lock);
    listeners.byId.erase(id);
}

}  // namespace Engine

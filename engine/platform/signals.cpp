/*
 * The signal handlers only set flags, which the program polls through QuitSignalled and
 * TakeCallToFront.
 */
#include "engine/platform/signals.h"

#include <csignal>
#include <initializer_list>

namespace Engine {
namespace {

volatile std::sig_atomic_t signalled = 0, called = 0;
constexpr int FrontSignal = SIGURG;  // is ignored by default

}  // namespace

void CatchQuitSignals() {
    struct sigaction action = {};
    action.sa_handler = [](int) { signalled = 1; };
    // SA_RESETHAND brings back the default action once the handler has run, so a second signal of
    // the same kind kills the program.
    action.sa_flags = SA_RESTART | SA_RESETHAND;
    for (int signal : {SIGINT, SIGTERM}) sigaction(signal, &action, nullptr);
    action.sa_handler = [](int) { called = 1; };
    action.sa_flags = SA_RESTART;
    sigaction(FrontSignal, &action, nullptr);
}

bool QuitSignalled() {
    return signalled;
}

void CallToFront(int process) {
    // To kill, zero or a negative number means a whole group of processes.
    if (process > 0) kill(process, FrontSignal);
}

bool TakeCallToFront() {
    const bool was = called;
    called = 0;
    return was;
}

}  // namespace Engine

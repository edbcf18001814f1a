#include "engine/platform/signals.h"

#include <csignal>
#include <initializer_list>

namespace Engine {
namespace {

volatile std::sig_atomic_t signalled = 0;

}  // namespace

void CatchQuitSignals() {
    struct sigaction action = {};
    action.sa_handler = [](int) { signalled = 1; };
    action.sa_flags = SA_RESTART | SA_RESETHAND;
    for (int signal : {SIGINT, SIGTERM}) sigaction(signal, &action, nullptr);
}

bool QuitSignalled() {
    return signalled;
}

}  // namespace Engine

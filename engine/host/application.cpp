/*
 * Keeps the listeners for pause and quit in two lists and calls each through Guard, when the pause
 * state really changes or when the program ends.
 */
#include "engine/host/application.h"

#include <utility>
#include <vector>

#include "engine/basics/guard.h"
#include "engine/platform/audio.h"

namespace Engine {
namespace {
std::vector<std::function<void(bool)>> pauseListeners;
std::vector<std::function<void()>> quitListeners;
}  // namespace

void Application::OnPause(std::function<void(bool)> listener) {
    pauseListeners.push_back(std::move(listener));
}
void Application::OnQuit(std::function<void()> listener) {
    quitListeners.push_back(std::move(listener));
}

void Application::SetPaused(bool value) {
    if (std::exchange(paused, value) == value) return;
    Audio::SetSuspended(value);
    // Goes by index and copies the listener, because one that is called may add another and so
    // move the vector's contents. The added one is told in the same round.
    for (size_t i = 0; i < pauseListeners.size(); ++i)
        Guard("Application", [listener = pauseListeners[i], value] { listener(value); });
}

void Application::TellQuit() {
    // The list is emptied first, so a second call does not tell the same listeners again.
    const auto listeners = std::exchange(quitListeners, {});
    for (auto one = listeners.rbegin(); one != listeners.rend(); ++one) Guard("Application", *one);
}

}  // namespace Engine

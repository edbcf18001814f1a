#pragma once

#include <functional>

namespace Engine {

// The program's own life: seen or hidden, and its end.
class Application {
public:
    // Told true when the window is hidden or minimised, false when it is back.
    static void OnPause(std::function<void(bool)> listener);
    // Told once, before the program ends in order; a killed program tells nobody.
    static void OnQuit(std::function<void()> listener);  // the last to ask is told first

    static void Quit() { quitting = true; }
    // The program's status will say that it could not do its work.
    static void Fail() { exitStatus = 1; }
    static int ExitStatus() { return exitStatus; }
    static bool Quitting() { return quitting; }

    static void SetPaused(bool paused);
    static bool Paused() { return paused; }
    static void TellQuit();

private:
    static inline bool quitting = false, paused = false;
    static inline int exitStatus = 0;
};

}  // namespace Engine

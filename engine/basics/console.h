#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Engine {

enum class Severity { Plain, Warning, Error, Exception };

struct ConsoleEntry {
    Severity severity;
    std::string text;
};

// Where the engine and the game report what happens. Every call is one entry, also with several lines, and
// may come from any thread.
class Console {
public:
    using Listener = std::function<void(const ConsoleEntry&)>;

    static void Write(Severity severity, std::string_view text);
    static void Plain(std::string_view text) { Write(Severity::Plain, text); }
    static void Warning(std::string_view text) { Write(Severity::Warning, text); }
    static void Error(std::string_view text) { Write(Severity::Error, text); }

    // Listeners are called on the writing thread. Returns what StopListening wants.
    static int Listen(Listener listener);
    static void StopListening(int id);
};

}  // namespace Engine

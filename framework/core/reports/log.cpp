/*
 * Names log levels and writes tagged lines to the console function for their kind; WriteFrom has
 * already checked the level.
 */
#include "framework/core/reports/log.h"

#include "engine/basics/console.h"

namespace Pellam {

std::string LogType::ToString() const {
    // Tests go from the highest down because any number is a level: 10 reads as "Info", 32 as
    // "Debug", 1 as "None".
    if (*this >= Debug) return "Debug";
    if (*this >= Info) return "Info";
    if (*this >= Warning) return "Warning";
    if (*this >= Error) return "Error";
    return "None";
}

void Log::Write(LogType kind, std::string_view tag, std::string_view message) {
    switch (kind.Level) {
        case LogType::Error.Level:
            return Console::Error(Fmt("[ERROR][{0}] {1}", tag, message));
        case LogType::Warning.Level:
            return Console::Warning(Fmt("[WARN][{0}] {1}", tag, message));
        case LogType::Info.Level:
            return Console::Plain(Fmt("[INFO][{0}] {1}", tag, message));
        default:
            return Console::Plain(Fmt("[DEBUG][{0}] {1}", tag, message));
    }
}

}  // namespace Pellam

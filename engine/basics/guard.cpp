/*
 * Rethrows the exception being handled to sort it by type, so both functions may only be called
 * while one is being handled; otherwise `throw;` ends the program.
 */
#include "engine/basics/guard.h"

#include <exception>

#include "engine/basics/console.h"

namespace Engine {

std::string CurrentExceptionText() {
    try {
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (const ObjectDestroyed&) {
        return "object destroyed";
    } catch (...) {
        return "unknown exception";
    }
}

void ReportCurrentException(std::string_view where) {
    try {
        throw;
    } catch (const ObjectDestroyed&) {
    } catch (...) {
        // The exception is being handled again here, so CurrentExceptionText can rethrow it.
        Console::Write(Severity::Exception, std::string(where) + ": " + CurrentExceptionText());
    }
}

}  // namespace Engine

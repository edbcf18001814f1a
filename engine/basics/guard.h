#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace Engine {

// Thrown when a handle to a destroyed object is used. Code that outlives its object ends this way, which is
// nothing to report; it is no std::exception, so that features' own handlers let it pass.
struct ObjectDestroyed {};

// What the exception being handled says.
std::string CurrentExceptionText();

// Writes the exception being handled to the console.
void ReportCurrentException(std::string_view where);

// The one boundary between the engine and the code it calls: whatever `fn` throws is reported with `where`,
// and the caller goes on. Returns whether `fn` ran to its end.
template <class F>
bool Guard(std::string_view where, F&& fn) {
    try {
        fn();
        return true;
    } catch (...) {
        ReportCurrentException(where);
        return false;
    }
}

// Runs `fn`; what it throws says first what it is about, such as a file.
template <class F>
auto About(std::string_view thing, F&& fn) {
    try {
        return fn();
    } catch (const std::exception& error) {
        throw std::runtime_error(std::string(thing) + ": " + error.what());
    }
}

}  // namespace Engine

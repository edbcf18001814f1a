#pragma once

#include "engine/basics/guard.h"
#include "framework/core/reports/log.h"

namespace Pellam {

// Runs what a service was handed by others. What it throws becomes an error line, whose last placeholder is
// the exception's text, and the service goes on.
template <class F, class... T>
void Attempt(const F& function, std::string_view logTag, std::string_view message, const T&... values) {
    try {
        function();
    } catch (const ObjectDestroyed&) {
    } catch (...) {
        Log::Error(logTag, message, values..., CurrentExceptionText());
    }
}

}  // namespace Pellam

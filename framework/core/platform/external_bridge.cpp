/*
 * Keeps the outside functions in one map, which the desktop library fills during construction and
 * which is searched at each call.
 */
#include "framework/core/platform/external_bridge.h"

#include <stdexcept>

#include "framework/core/platform/desktop_library.h"

namespace Pellam {

ExternalBridge::ExternalBridge() {
    ProvideDesktopLibrary(*this);
}

void ExternalBridge::Provide(const std::string& className, const std::string& member, Function function) {
    // CallStatic joins its names the same way, so both must keep the dot.
    functions[className + "." + member] = std::move(function);
}

std::any ExternalBridge::Invoke(const std::string& name, const Args& args) const {
    const auto found = functions.find(name);
    if (found == functions.end()) throw std::runtime_error("No outside library has " + name);
    return found->second(args);
}

}  // namespace Pellam

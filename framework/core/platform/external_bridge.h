#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>

#include "engine/basics/args.h"
#include "framework/core/common.h"
#include "framework/core/single_instance.h"

namespace Pellam {

// An object that lives in an outside library.
struct ExternalObject {
    std::string ClassName;
};

// The way to libraries outside the game, whose classes and members are known by name only. A library is a
// table of functions; the one of the desktop is in desktop_library.cpp.
class ExternalBridge final : public SingleInstanceBase<ExternalBridge> {
public:
    using Function = std::function<std::any(const Args&)>;

    ExternalBridge();

    // Replaces a function of the same name.
    void Provide(const std::string& className, const std::string& member, Function function);

    // Throws when there is no such member, and whatever the member throws. No answer reads as an empty one.
    template <class Result = void, class... T>
    Result CallStatic(const std::string& className, const std::string& member, T... args) const {
        const std::any answer = Invoke(className + "." + member, Args{std::any(std::move(args))...});
        if constexpr (!std::is_void_v<Result>)
            return answer.has_value() ? std::any_cast<Result>(answer) : Result();
    }
    template <class Result = void, class... T>
    Result Call(const ExternalObject& object, const std::string& member, T... args) const {
        return CallStatic<Result>(object.ClassName, member, std::move(args)...);
    }

private:
    std::any Invoke(const std::string& name, const Args& args) const;

    std::map<std::string, Function> functions;
};

}  // namespace Pellam

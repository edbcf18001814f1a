#pragma once

#include "engine/motion/routine.h"
#include "engine/platform/http.h"

namespace Engine {

// In a routine:
//     const auto call = SendHttp({.url = url});
//     const HttpResponse& answer = co_await call;
struct HttpAnswer : Wait {
    explicit HttpAnswer(std::shared_ptr<HttpCall> sent)
        : Wait([sent] { return sent->Done(); }), call(std::move(sent)) {}
    const HttpResponse& await_resume() const { return call->Response(); }

private:
    std::shared_ptr<HttpCall> call;
};

inline HttpAnswer operator co_await(const std::shared_ptr<HttpCall>& call) {
    return HttpAnswer(call);
}
// Without a name the call, and its answer, would be gone with the line.
HttpAnswer operator co_await(std::shared_ptr<HttpCall>&& call) = delete;

}  // namespace Engine

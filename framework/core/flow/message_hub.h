#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/basics/args.h"
#include "framework/core/common.h"
#include "framework/core/single_instance.h"

namespace Pellam {

// Lets components talk that must not know each other: whoever listens to a message name is called at once, in
// the order of registration. Main thread only.
class MessageHub : public SingleInstanceBase<MessageHub> {
public:
    // Keep it to remove the listener later; a copy is the same handler.
    class Callback {
    public:
        template <class F>
        requires std::invocable<F&, const Args&> Callback(F handler)
            : handler(std::make_shared<std::function<void(const Args&)>>(std::move(handler))) {}
        void operator()(const Args& data) const { (*handler)(data); }
        friend bool operator==(const Callback&, const Callback&) = default;

    private:
        std::shared_ptr<std::function<void(const Args&)>> handler;
    };

    // What a handler may capture is told at Engine::Event.
    void AddListener(const std::string& messageId, const Callback& messageHandler);
    void RemoveListener(const std::string& messageId, const Callback& messageHandler);
    // A handler that throws ends the broadcast; one whose component is gone is passed over.
    void Broadcast(const std::string& messageId, const Args& data = {});

private:
    std::unordered_map<std::string, std::vector<Callback>> handlers;
};

}  // namespace Pellam

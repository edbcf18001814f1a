/*
 * Keeps a list of handlers for each message name and calls them one after another inside
 * Broadcast, before it returns. A handler added twice is called twice, and each removal takes away
 * one of its registrations.
 */
#include "framework/core/flow/message_hub.h"

#include <algorithm>

#include "engine/basics/guard.h"
#include "framework/core/reports/log.h"

namespace Pellam {

namespace {
constexpr auto LogTag = "MessageHub";
}

void MessageHub::AddListener(const std::string& messageId, const Callback& messageHandler) {
    Log::Debug(LogTag, "Add listener [{0}]", messageId);
    handlers[messageId].push_back(messageHandler);
}

void MessageHub::RemoveListener(const std::string& messageId, const Callback& messageHandler) {
    const auto found = handlers.find(messageId);
    if (found == handlers.end()) return;
    Log::Debug(LogTag, "Remove listener [{0}]", messageId);
    auto& list = found->second;
    // Searches from the back: with A, B, A registered, removing A leaves A, B. The reverse
    // iterator is moved one on before base() because base() points one element behind.
    const auto last = std::find(list.rbegin(), list.rend(), messageHandler);
    if (last != list.rend()) list.erase(std::next(last).base());
}

void MessageHub::Broadcast(const std::string& messageId, const Args& data) {
    const auto found = handlers.find(messageId);
    // RemoveListener leaves an emptied list in the map, hence the second test.
    if (found == handlers.end() || found->second.empty()) {
        Log::Debug(LogTag, "Message [{0}] no listener", messageId);
        return;
    }
    Log::Debug(LogTag, "Broadcast message [{0}]", messageId);
    // A handler added meanwhile waits for the next broadcast; one removed meanwhile is still
    // called in this one.
    const auto called = found->second;  // handlers may add and remove
    for (const Callback& handler : called) {
        try {
            handler(data);
        } catch (const ObjectDestroyed&) {
        }
    }
}

}  // namespace Pellam

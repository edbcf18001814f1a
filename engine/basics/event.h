#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "engine/basics/guard.h"

namespace Engine {

// Something that others may want to know of. Listeners are called at once, in the order they came; one that
// fails leaves the others alone, and they may come and go while they are called.
template <class... T>
class Event {
public:
    using Listener = std::function<void(T...)>;

    // The answer removes the listener again. A page, with all that stands in its template, lives as long as
    // the game, so its listeners may capture `this` and stay. Whatever is destroyed earlier, like a row of a
    // list, removes its listener before or captures a Handle to itself.
    int operator+=(Listener listener) {
        listeners.emplace_back(++lastId, std::move(listener));
        return lastId;
    }
    void operator-=(int id) {
        std::erase_if(listeners, [id](const auto& entry) { return entry.first == id; });
    }

    void operator()(T... values) const {
        const auto copy = listeners;
        for (const auto& entry : copy)
            if (Has(entry.first)) Guard("Event", [&] { entry.second(values...); });
    }

private:
    bool Has(int id) const {
        return std::any_of(listeners.begin(), listeners.end(),
                           [id](const auto& entry) { return entry.first == id; });
    }

    std::vector<std::pair<int, Listener>> listeners;
    int lastId = 0;
};

}  // namespace Engine

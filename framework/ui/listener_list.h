#pragma once

#include <algorithm>
#include <vector>

#include "engine/basics/guard.h"

namespace Pellam {

// Listeners may come and go while they are being told: one that comes hears it in the same pass, one that
// goes hears nothing more, and nobody is passed over.
template <class T>
class ListenerList {
public:
    void Add(T& listener) { listeners.push_back(&listener); }
    void Remove(T& listener) {
        std::replace(listeners.begin(), listeners.end(), &listener, static_cast<T*>(nullptr));
        if (!telling) std::erase(listeners, nullptr);
    }
    template <class F>
    void Tell(const char* what, F tell) {
        ++telling;
        for (size_t i = 0; i < listeners.size(); ++i)
            if (T* listener = listeners[i]) Engine::Guard(what, [&] { tell(*listener); });
        if (--telling == 0) std::erase(listeners, nullptr);
    }
    size_t Size() const { return listeners.size(); }

private:
    std::vector<T*> listeners;
    int telling = 0;
};

}  // namespace Pellam

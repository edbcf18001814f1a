#pragma once

#include <functional>

namespace Pellam::Android {

// Asks the platform for a rating: inside the game where that is possible, else on the game's page in the
// store.
class Rate {
public:
    static void Do(bool inApp, std::function<void()> afterCompleted);
};

}  // namespace Pellam::Android

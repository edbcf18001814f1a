#pragma once

#include <functional>
#include <optional>

#include "game/common.h"
#include "game/data/services/registered.h"

namespace Game {

struct INetworkTime : Registered<INetworkTime> {
    // The local time as web servers know it, for the game's clock; nothing when none can be asked.
    using TimeAnswer = std::function<void(std::optional<DateTime>)>;
    virtual void GetInternetTime(TimeAnswer completedAction) {
        if (completedAction) completedAction({});
    }
};

}  // namespace Game

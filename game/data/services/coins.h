#pragma once

#include "game/data/services/registered.h"

namespace Game {

struct ICoinController : Registered<ICoinController> {
    virtual void RenewCoinToUI(bool /*anim*/) {}

    int UnderWay = 0;  // the player's already, but the counter waits until they have flown there
};

}  // namespace Game

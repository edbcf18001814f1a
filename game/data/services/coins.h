#pragma once

#include "game/data/services/registered.h"

namespace Game {

struct ICoinController : Registered<ICoinController> {
    virtual void RenewCoinToUI(bool /*anim*/) {}
};

}  // namespace Game

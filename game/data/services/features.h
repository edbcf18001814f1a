#pragma once

#include <string>

#include "game/common.h"
#include "game/data/services/registered.h"

namespace Game {

// What the player's copy in the cloud tells of features of the floors above.

struct IGroupLeaderboardManager : Registered<IGroupLeaderboardManager> {
    // How many contests the player has begun.
    virtual std::string GetStatusCode() const { return "-1"; }
    virtual void Synachronize(const std::string& /*statusCode*/) {}
};

struct IMonthlyPassManager : Registered<IMonthlyPassManager> {
    virtual DateTime LastPurchaseTime() const { return {}; }
    virtual void Synachronize(DateTime /*lastPurchaseTime*/) {}
};

}  // namespace Game

#pragma once

#include <functional>

namespace Game {

// What pages are opened with that belong to a higher floor than some who open them.

// LotteryPopup: which wheel.
struct LotteryRequest {
    int GroupId = 0;
    std::function<void()> AfterDraw{};  // the prize is the player's
};

// KeepWinPopup: asks whether a row of wins is to be given up.
struct KeepWinQuestion {};

// RatePopup
struct RateRequest {
    bool InApp = false;
};

}  // namespace Game

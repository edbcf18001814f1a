#pragma once

#include <functional>

#include "game/common.h"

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

// DailyPuzzleOverPopup, and DailyPuzzleMainPopup after it: how much of the table was cleared.
struct DailyPuzzleResult {
    int CurrentNumber = 0, TotalNumber = 0;
    const Sprite* destionIcon = nullptr;
    bool Success() const { return CurrentNumber >= TotalNumber; }
};

}  // namespace Game

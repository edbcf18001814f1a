#pragma once

#include "game/common.h"

namespace Game {

// The names stand in save keys and analytics events.
NAMED_ENUM(GameCategory, TriPeaks, Klondike, FreeCell, Spider, Golf, Pyramid, Editor = -1)
NAMED_ENUM(PlayMode, Normal, DailyPuzzle)
NAMED_ENUM(GameOverReason, OutOfMove, BombBloom, TimeOver, CompletedTarget, Cancel)

}  // namespace Game

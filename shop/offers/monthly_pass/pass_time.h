#pragma once

#include "framework/ui/widgets/count_down_control.h"
#include "game/common.h"

namespace Game {

// Runs to the end of the month. Each view has an id of its own.
void ShowPassTime(CountDownControl& countDown, const std::string& timerId,
                  std::function<void()> ended = nullptr);

}  // namespace Game

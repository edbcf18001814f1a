#pragma once

#include <gtest/gtest.h>

#include "engine/basics/clock.h"
#include "engine/platform/paths.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "game/common.h"
#include "tests/framework_core/heard_console.h"
#include "tests/platform/temporary_folder.h"

namespace Game {

// A game without a window, in a player folder of its own; time stands still on Wednesday 15 May 2024, ten
// o'clock.
class GameTest : public testing::Test {
protected:
    GameTest() {
        Clock::Use(&clock);
        Paths::SetPersistent(folder / "");
        Log::LogLevel = LogType::Debug;
        Travel(DateTime(2024, 5, 15, 10));
    }
    ~GameTest() override { Clock::Use(nullptr); }

    static void Travel(DateTime to) { GameContext::SetLocalAccurateTime(to); }

    const TemporaryFolder folder;
    SteppedClock clock;
    HeardConsole console;
};

}  // namespace Game

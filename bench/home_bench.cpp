#include <benchmark/benchmark.h>

#include <chrono>

#include "app/start.h"
#include "engine/basics/clock.h"
#include "engine/graphics/pictures.h"
#include "engine/host/host.h"
#include "engine/platform/paths.h"
#include "framework/ui/pages/screen_manager.h"
#include "tests/platform/temporary_folder.h"

using namespace Engine;

namespace {

constexpr double FrameTime = 1.0 / 60;

// The game without a window. Its clock is stepped, so that the second for which the loading page stays costs
// nothing but its frames.
struct Game {
    const TemporaryFolder folder;
    SteppedClock clock{DateTime(2026, 1, 5, 10)};
    std::optional<Host> host;

    Game() {
        Clock::Use(&clock);
        Paths::SetPersistent(folder / "");
        Pictures::Open(Paths::Resources() / "pictures");
        Pictures::ReadAhead();
        host.emplace(Renderer::Options{.title = "", .headless = true, .width = 54, .height = 96});
        StartGame();
        while (!Pellam::ScreenManager::Instance().CurrentScreen()) Step();
        host->Draw();
    }
    void Step() {
        clock.Advance(FrameTime);
        host->Step(FrameTime);
    }
    void Wait(double seconds) {
        for (; seconds > 0; seconds -= FrameTime) Step();
    }
};

std::unique_ptr<Game> game;

}  // namespace

// At most 1500 ms.
static void StartToHome(benchmark::State& state) {
    for (auto _ : state) game = std::make_unique<Game>();
}
BENCHMARK(StartToHome)->Iterations(1)->Unit(benchmark::kMillisecond);

// At most 1.66 ms: a tenth of a frame. The driver's part is not counted.
static void IdleHome(benchmark::State& state) {
    game->Wait(3);
    game->host->Draw();
    game->host->Present();
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        game->Step();
        game->host->Draw();
        state.SetIterationTime(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        game->host->Present();
    }
}
BENCHMARK(IdleHome)->UseManualTime()->Unit(benchmark::kMillisecond);

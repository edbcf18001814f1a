#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <chrono>
#include <fstream>

#include "app/start/services.h"
#include "app/start/start.h"
#include "engine/basics/clock.h"
#include "engine/graphics/pictures.h"
#include "engine/host/host.h"
#include "engine/input/pointer.h"
#include "engine/platform/audio.h"
#include "engine/platform/paths.h"
#include "engine/scene/scene.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "framework/ui/widgets/loader_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/modes/game_parameters.h"
#include "online/service/local_service.h"
#include "tests/platform/temporary_folder.h"

// The game as players have it, in a window and with sound. Without a display: xvfb-run build/play/home_bench
// (package xvfb)

using namespace Engine;

namespace {

// The machine's clock, which can be put forward.
class HastyClock final : public Clock {
public:
    double RealSeconds() const override { return Now() - start + skipped; }
    DateTime DeviceTime() const override { return DateTime(2026, 1, 5, 10).AddSeconds(RealSeconds()); }
    void Skip(double seconds) { skipped += seconds; }

    static double Now() {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }

private:
    const double start = Now();
    double skipped = 0;
};

struct RunningGame {
    const TemporaryFolder folder;
    HastyClock clock;
    std::optional<Host> host;

    RunningGame() {
        Clock::Use(&clock);
        Paths::SetPersistent(folder / "");
        Pictures::Open(Paths::Resources() / "pictures");
        Pictures::ReadAhead();
        host.emplace(Renderer::Options{.title = "Benchmark"});
        Audio::OpenDevice();
        StartGame();
        while (Pellam::LoaderHelper::CurrentProgress() < 0.95f) host->RunFrame();
        clock.Skip(1);  // for which the loading page stays
        while (!Pellam::ScreenManager::Instance().CurrentScreen()) host->RunFrame();
        host->RunFrame();
    }

    // Returns the longest frame, in seconds.
    double Run(double seconds) {
        double longest = 0;
        const double end = HastyClock::Now() + seconds;
        do {
            const double start = HastyClock::Now();
            host->RunFrame();
            longest = std::max(longest, HastyClock::Now() - start);
        } while (HastyClock::Now() < end);
        return longest;
    }
    // Opens a page over the home screen alone. Returns the longest frame while it comes up.
    double Open(const std::string& page, double seconds) {
        auto& popups = Pellam::PopupManager::Instance();
        popups.CloseAllActivePopup();
        Run(1);
        popups.Open(page);
        return Run(seconds);
    }
    // Pulls the page up with a finger. Returns the longest frame, too.
    double Pull() {
        Pointer& finger = Pointer::Instance();
        finger.Press({0, -400});
        double longest = 0;
        for (int i = 0; i < 60; ++i) {
            finger.Move({0, float(i) * 15 - 400});
            longest = std::max(longest, Run(0));
        }
        finger.Release({0, 500});
        return std::max(longest, Run(1));
    }
    void Tap(const std::string& page, const std::string& button) {
        const Node* node = Scene::Current().Root().FindDeep(page)->FindDeep(button);
        const Vec2 place = node->LocalToWorld(node->LocalRect().Center());
        Pointer::Instance().Press(place);
        host->RunFrame();
        Pointer::Instance().Release(place);
    }
};

std::unique_ptr<RunningGame> game;

// Of all threads.
double ProcessorSeconds() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    const auto seconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) / 1e6; };
    return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

double ResidentMegabytes() {
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return double(resident) * 4096 / (1 << 20);
}

// The share of one processor core that the game takes while nobody does anything: at most 0.05.
void MeasureRest(benchmark::State& state) {
    constexpr double seconds = 5;
    double used = 0;
    for (auto _ : state) {
        const double before = ProcessorSeconds();
        game->Run(seconds);
        used += ProcessorSeconds() - before;
    }
    state.counters["core"] = used / seconds / double(state.iterations());
    state.counters["MB"] = ResidentMegabytes();
}

}  // namespace

// At most 1500 ms.
static void StartToHome(benchmark::State& state) {
    for (auto _ : state) game = std::make_unique<RunningGame>();
}
BENCHMARK(StartToHome)->Iterations(1)->Unit(benchmark::kMillisecond);

// No frame over 33 ms on a quiet machine.
static void HomeToMap(benchmark::State& state) {
    double longest = 0;
    for (auto _ : state) {
        game->Run(2);
        longest = std::max(game->Open(Game::PageId::AssetPopup, 2), game->Pull());
    }
    state.counters["longest_ms"] = longest * 1000;
    state.counters["MB"] = ResidentMegabytes();
}
BENCHMARK(HomeToMap)->Iterations(1);

// Nor while somebody looks through the store.
static void ScrollStore(benchmark::State& state) {
    double opening = 0, longest = 0;
    for (auto _ : state) {
        opening = game->Open(Game::PageId::StorePopup, 1.5);
        longest = std::max(game->Pull(), game->Pull());
    }
    state.counters["opening_ms"] = opening * 1000;
    state.counters["longest_ms"] = longest * 1000;
    state.counters["MB"] = ResidentMegabytes();
}
BENCHMARK(ScrollStore)->Iterations(1);

// Its sixty cells are made at the first opening.
static void OpenPass(benchmark::State& state) {
    double longest = 0;
    for (auto _ : state) longest = game->Open("MonthlyPassPopup", 2);
    state.counters["longest_ms"] = longest * 1000;
}
BENCHMARK(OpenPass)->Iterations(1);

// Nor when a board has 10,000 lines.
static void OpenLongBoard(benchmark::State& state) {
    ValueMap rows;
    for (int i = 1; i <= 10'000; ++i)
        rows["R" + std::to_string(i)] = ValueMap{{"UserId", "player_" + std::to_string(i)},
                                                 {"Name", "Somebody " + std::to_string(i)},
                                                 {"HeadImage", "Inner:07"},
                                                 {"Score", 20'000 - i}};
    OwnService()->Write("LeaderBoard/Weekly/Data", rows);
    double longest = 0;
    for (auto _ : state) longest = game->Open(Game::PageId::LeaderboardPopup, 5);
    state.counters["longest_ms"] = longest * 1000;
}
BENCHMARK(OpenLongBoard)->Iterations(1);

// Neither here.
static void HomeToLevel(benchmark::State& state) {
    double longest = 0;
    for (auto _ : state) {
        Pellam::PopupManager::Instance().CloseAllActivePopup();
        game->Run(3);  // the finger that shows a new player the button
        game->Tap("HomePage", "playButton");
        longest = game->Run(2);
        game->Tap("StartGamePopup", "playButton");
        longest = std::max(longest, game->Run(6));
    }
    if (Pellam::ScreenManager::Instance().CurrentScreen()->Id() != Game::PageId::GamePage)
        state.SkipWithError("no level was opened");
    state.counters["longest_ms"] = longest * 1000;
}
BENCHMARK(HomeToLevel)->Iterations(1);

// Where only a finger moves, which shows a new player what can be played: at most 0.1 of a core.
static void PointingFinger(benchmark::State& state) {
    game->Run(3);
    MeasureRest(state);
}
BENCHMARK(PointingFinger)->Iterations(1);

// The longest frame while each page opens for the first time, in ms: none over 33 on a quiet machine.
static void FirstOpenings(benchmark::State& state) {
    using namespace Game::PageId;
    Game::UserInfo::Instance().SetLevel(12);
    Pellam::ScreenManager::Instance().Open(HomePage);
    for (auto _ : state) {
        game->Run(3);
        for (const char* page :
             {SettingPopup, EditProfilePopup, LanguageSettingPopup, ThemePopup, QuestsPopup, StoryMainPopup,
              AssetTaskPopup, KeepWinPopup, CollectCloverPopup})
            state.counters[page] = game->Open(page, 1) * 1000;
        Pellam::PopupManager::Instance().CloseAllActivePopup();
    }
}
BENCHMARK(FirstOpenings)->Iterations(1);

// Without anything new that a guide would point at.
static void IdleLevel(benchmark::State& state) {
    Game::UserInfo::Instance().SetLevel(12);
    Pellam::ScreenManager::Instance().ForceOpen(Game::PageId::GamePage, Game::GameParameters{});
    game->Run(12);
    MeasureRest(state);
}
BENCHMARK(IdleLevel)->Iterations(1);

static void IdleHome(benchmark::State& state) {
    Pellam::ScreenManager::Instance().Open(Game::PageId::HomePage);
    game->Run(4);
    MeasureRest(state);
}
BENCHMARK(IdleHome)->Iterations(1);

/*
 * Runs the real game inside a test. The constructor puts the clock and the save folder in place
 * before it starts the game, then steps until a first screen is up. From there a test deals a
 * level, lets time pass with Wait and taps cards; nothing moves between those calls, because time
 * advances only in Step.
 */
#pragma once

#include "app/start/start.h"
#include "engine/basics/clock.h"
#include "engine/graphics/pictures.h"
#include "engine/platform/paths.h"
#include "engine/platform/thread_pool.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"
#include "game/tripeaks/view/tri_peaks_game.h"
#include "tests/platform/temporary_folder.h"

// The whole game without a window, on stepped time, with a level on the table.
class HeadlessTable {
public:
    HeadlessTable() {
        Engine::Clock::Use(&clock);
        Engine::Paths::SetPersistent(folder / "");
        Engine::Pictures::Open(Engine::Paths::Resources() / "pictures");
        Game::UserInfo::Instance().AfterGuid(Game::GuideType::FirstOpenDialogue);  // no welcome
        StartGame();
        while (!Pellam::ScreenManager::Instance().CurrentScreen()) Step();
    }
    // Saves may still be on their way into the folder.
    ~HeadlessTable() { Engine::ThreadPool::WaitAllIdle(); }

    // Both clocks move before the scene does, so the scene's step sees the new time. Guides are
    // closed after it, in the same frame in which they opened.
    void Step() {
        constexpr double frame = 1.0 / 60;
        clock.Advance(frame);
        Engine::GameTime::Advance(frame);
        Engine::Scene::Current().Step();
        auto& popups = Pellam::PopupManager::Instance();
        if (!readsGuides && popups.CheckPopupIsActive(Game::PageId::GuidPopup))
            popups.Close(Game::PageId::GuidPopup);
    }
    // Rounds up to whole frames: Wait(0.01) still makes one step, Wait(0) none.
    void Wait(double seconds) {
        for (; seconds > 0; seconds -= 1.0 / 60) Step();
    }

    void Deal(int level) {
        Game::UserInfo::Instance().SetLevel(level);
        Pellam::ScreenManager::Instance().ForceOpen(Game::PageId::GamePage, Game::GameParameters{});
    }
    Game::TriPeaksGame& Game() const { return *Engine::Scene::Current().FindFirst<Game::TriPeaksGame>(); }
    static void Tap(Game::CardItem& card) { card.OnPointerDown({}); }

    bool readsGuides = false;  // else they are closed at once

private:
    // Members die after the destructor's body, so the folder is still there while the last saves
    // are awaited.
    const TemporaryFolder folder;
    Engine::SteppedClock clock{Engine::DateTime(2026, 1, 5, 10)};
};

/*
 * Starts the program and turns its end into an exit status. Play claims the data folder before a
 * window opens; if another instance holds it, that one is called to the front and this one leaves
 * with status 3. Exceptions that reach Play are told to the player and give 1, wrong arguments
 * give 2.
 */
#include <SDL_messagebox.h>
#include <SDL_stdinc.h>
#include <unistd.h>

#include <cstdio>
#include <cstring>
#include <exception>

#include "app/start/services.h"
#include "app/start/start.h"
#include "engine/graphics/pictures.h"
#include "engine/host/application.h"
#include "engine/host/host.h"
#include "engine/platform/audio.h"
#include "engine/platform/paths.h"
#include "engine/platform/signals.h"
#include "engine/platform/thread_pool.h"
#include "game/data/tables/config_helper.h"

namespace {

constexpr int StatusWhenOpen = 3;

// Who has started the game by its icon sees no terminal.
void Tell(const std::string& message) {
    std::fprintf(stderr, "%s\n", message.c_str());
    const char* driver = SDL_getenv("SDL_VIDEODRIVER");
    const bool hasDisplay = !driver || std::strcmp(driver, "offscreen") != 0;
    // With a terminal the line on stderr is enough, and the offscreen driver has nobody to show a
    // box to.
    if (hasDisplay && !isatty(STDERR_FILENO))
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, Game::ConfigHelper::AppName, message.c_str(),
                                 nullptr);
}

void OpenWindowAndRun() {
    Engine::CatchQuitSignals();
    Engine::Pictures::Open(Engine::Paths::Resources() / "pictures");
    Engine::Pictures::ReadAhead();
    // A local of this function: it is destroyed on return, and also when an exception leaves,
    // before Play tells of the error.
    Engine::Host host({.title = Game::ConfigHelper::AppName,
                       .icon = Engine::Paths::Resources() / "pictures/Images-UI-WindowIcon.png",
                       .place = Engine::Paths::Persistent() / "window"});
    Engine::Audio::OpenDevice();
    StartGame();
    host.Run();
    Engine::Audio::SetSuspended(true);
}

int Play(const std::string& folder) {
    try {
        // Must come before the claim, which is otherwise made on the default folder.
        if (!folder.empty()) Engine::Paths::SetPersistent(folder);
        Engine::Paths::ClaimPersistent();
        OpenWindowAndRun();
        return Engine::Application::ExitStatus();
    } catch (const Engine::Paths::FolderInUse& answer) {
        Engine::CallToFront(answer.owner);
        Tell(answer.what());
        return StatusWhenOpen;
    } catch (const std::exception& error) {
        Tell(std::string("The game cannot start: ") + error.what());
        return 1;
    }
}

}  // namespace

int main(int argc, char** argv) {
    // Exactly two arguments count; --data without a folder ends in the usage line.
    const bool folderChosen = argc == 3 && std::strcmp(argv[1], "--data") == 0;
    if (argc > 1 && !folderChosen) {
        std::fprintf(stderr, "usage: %s [--data FOLDER]   keep the player's data there\n", argv[0]);
        return 2;
    }
    const int status = Play(folderChosen ? argv[2] : "");
    // The window is gone by now; the last upload is not.
    Engine::ThreadPool::StopAll();
    // After the thread pool, so that the local service is still there while the pool's work ends.
    StopServices();
    return status;
}

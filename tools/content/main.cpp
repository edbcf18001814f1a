/*
 * Loads the tables for both commands and on request writes each broken law to the error stream.
 * The exit code is 0 on success, 1 for broken laws or an exception and 2 for an unknown command.
 */
#include <iostream>

#include "engine/graphics/pictures.h"
#include "engine/platform/paths.h"
#include "framework/ui/localization_manager.h"
#include "game/data/tables/game_data.h"
#include "tools/content/laws.h"

namespace {

// Pictures and texts are opened first, because the laws look things up in both.
int Check() {
    Engine::Pictures::Open(Engine::Paths::Resources() / "pictures");
    Pellam::LocalizationManager::Instance().Initial("Localization");
    const auto faults = Tools::BrokenLaws();
    for (const std::string& fault : faults) std::cerr << fault << "\n";
    return faults.empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
    const std::string command = count > 1 ? arguments[1] : "";
    try {
        Game::GameData::Instance().Initial();
        if (command == "read") return 0;
        if (command == "check") return Check();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    std::cerr << "content read              reads all tables\n"
                 "content check             names every broken law of the tables\n";
    return 2;
}

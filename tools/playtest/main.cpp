/*
 * Sets up a game with a clock of its own and a seeded dice, adds the commands and then obeys a
 * script or standard input. A script stops at its first failure, while a conversation reports
 * failures and goes on. If lines follow the end of the game in a script, the process replaces
 * itself with a new one that skips the lines already played. Folder, clock and seed must be set
 * before StartGame, and a folder made for a new player is removed at the end.
 */
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <system_error>
#include <vector>

#include "app/start/services.h"
#include "app/start/start.h"
#include "engine/basics/console.h"
#include "engine/basics/random.h"
#include "engine/graphics/pictures.h"
#include "engine/platform/open_url.h"
#include "engine/platform/paths.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "tools/playtest/driver.h"
#include "tools/playtest/hands.h"
#include "tools/playtest/klondike_commands.h"
#include "tools/playtest/level_commands.h"
#include "tools/playtest/looking.h"
#include "tools/playtest/page_commands.h"
#include "tools/playtest/service_commands.h"
#include "tools/playtest/soak.h"
#include "tools/playtest/stubborn.h"
#include "tools/playtest/table_check.h"

using namespace Engine;

namespace {

const char* const usage =
    "usage: playtest [--data FOLDER] [--seed N] [--clock \"2026-01-05 10:00:00\"] [--real-window] SCRIPT\n"
    "Without --data a new player plays, who is forgotten at the end.\n"
    "SCRIPT is a file of commands, one a line, or - to read them from standard input.\n"
    "What follows a quit or kill in a file is played after a new start.\n";

struct Options {
    std::string script, data, clock = "2026-01-05 10:00:00";
    unsigned long seed = 1;
    bool realWindow = false;
    bool throwAway = false;  // the player's folder, at the end
    // Counts lines of the file, blank ones and remarks included, so it matches the numbering in
    // RunScript.
    int skippedLines = 0;    // played before the last new start
};

// For a player who is forgotten at the end: in memory if possible, for every save waits for the disk.
std::string MakeFolder() {
    for (const auto& place : {std::filesystem::path("/dev/shm"), std::filesystem::temp_directory_path()}) {
        std::string folder = place / "playtest-XXXXXX";
        // mkdtemp writes the final name over the X's in the string itself, so the folder can be
        // returned as it is. If it fails, the next place is tried.
        if (mkdtemp(folder.data())) return folder;
    }
    throw std::runtime_error("no folder for a new player");
}

Options Read(int argc, char** argv) {
    Options options;
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i];
        // Takes the word after the option and moves i past it, so the loop does not see the value
        // as a script.
        const auto value = [&]() -> std::string {
            if (i + 1 == argc) throw std::invalid_argument(word + " needs a value");
            return argv[++i];
        };
        // --throw-away and --skip-lines are missing from the usage because StartAnew passes them
        // on to the next process.
        if (word == "--data")
            options.data = value();
        else if (word == "--seed")
            options.seed = std::stoul(value());
        else if (word == "--clock")
            options.clock = value();
        else if (word == "--throw-away")
            options.throwAway = true;
        else if (word == "--skip-lines")
            options.skippedLines = std::stoi(value());
        else if (word == "--real-window")
            options.realWindow = true;
        else if (options.script.empty())
            options.script = word;
        else
            throw std::invalid_argument("what is " + word + "?");
    }
    if (options.script.empty()) throw std::invalid_argument("no script");
    // A folder made here is always thrown away, while one named with --data stays unless
    // --throw-away is given as well.
    if (options.data.empty()) {
        options.data = MakeFolder();
        options.throwAway = true;
    }
    return options;
}

// Answers each command at once and goes on after a failure, so that a program can play.
int Converse(Driver& driver) {
    // Ended is asked before reading, so no line is taken from the input after the game has ended.
    for (std::string line; !driver.Ended() && std::getline(std::cin, line);) {
        try {
            std::string answer = driver.Execute(line);
            if (!answer.empty() && answer.back() != '\n') answer += '\n';
            // Every answer closes with a line "ok" or "error: ...", by which the other side knows
            // that it is complete. endl also flushes, without which a program at the other end of
            // a pipe could wait for ever.
            std::cout << answer << "ok" << std::endl;
        } catch (const Driver::Failure& failure) {
            std::cout << "error: " << failure.reason << std::endl;
        } catch (const std::exception& error) {
            std::cout << "error: " << error.what() << std::endl;
        }
    }
    return driver.ExitStatus();
}

// The same program again, a moment later, for the rest of the script.
void StartAnew(Options options, int playedLines) {
    // execv replaces the process without running destructors or exit handlers, so the services are
    // stopped first.
    StopServices();
    options.clock =
        Pellam::GameContext::Now().ToString("yyyy-MM-dd HH:mm:ss");  // also after a journey in time
    // The next seed, 2 after 1, keeps the new start from repeating the same dice. Both strings
    // need names, because the list below holds only pointers and they must live until execv.
    const std::string seed = std::to_string(options.seed + 1), lines = std::to_string(playedLines);
    std::vector<const char*> arguments{
        "playtest",     options.script.c_str(), "--clock", options.clock.c_str(), "--seed", seed.c_str(),
        "--skip-lines", lines.c_str(),          "--data",  options.data.c_str()};
    if (options.throwAway) arguments.push_back("--throw-away");
    if (options.realWindow) arguments.push_back("--real-window");
    arguments.push_back(nullptr);
    // Text still in the buffer would be lost with the old process.
    std::cout.flush();
    execv("/proc/self/exe", const_cast<char**>(arguments.data()));
    // Reached only if execv fails; on success it does not return.
    throw std::system_error(errno, std::generic_category(), "playtest cannot start anew");
}

int RunScript(Driver& driver, const Options& options) {
    std::ifstream in(options.script);
    if (!in) throw std::runtime_error(options.script + " cannot be read");
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        // The number grows for skipped, blank and remark lines too, so that it fits both the error
        // message and --skip-lines.
        if (++number <= options.skippedLines || line.empty() || line[0] == '#') continue;
        if (driver.Ended()) StartAnew(options, number - 1);
        std::string reason;
        try {
            std::cout << driver.Execute(line);
            continue;
        } catch (const Driver::Failure& failure) {
            reason = failure.reason;
        } catch (const std::exception& error) {
            reason = error.what();
        }
        std::cerr << options.script << ":" << number << ": " << line << "\n  " << reason << "\n";
        return 1;
    }
    return driver.ExitStatus();
}

}  // namespace

int main(int argc, char** argv) {
    // Stays 1 for failures during the start; wrong arguments make it 2, and otherwise the script
    // or conversation decides.
    int status = 1;
    Options options;
    try {
        options = Read(argc, argv);
        Paths::SetPersistent(options.data);
        Paths::ClaimPersistent();
        const auto start = DateTime::Parse(options.clock);
        if (!start) throw std::invalid_argument(options.clock + " is no date and time");
        static SteppedClock clock(*start);  // threads of the game read it until the very end
        Clock::Use(&clock);
        Dice().Seed(options.seed);
        Pellam::Log::LogLevel = Pellam::LogType::Error;
        Pictures::Open(Paths::Resources() / "pictures");
        // Without a real window a link counts as opened, but no browser appears.
        if (!options.realWindow) UseUrlOpener([](const std::string&) { return true; });
        Driver driver(clock,
                      {.title = "Playtest", .headless = !options.realWindow, .width = 1080, .height = 1920});
        AddLookingCommands(driver);
        AddLevelCommands(driver);
        AddKlondikeCommands(driver);
        AddPageCommands(driver);
        AddCheckCommand(driver);
        AddSoakCommand(driver);
        AddStubbornCommand(driver);
        AddHandsCommand(driver);
        AddServiceCommand(driver);
        // Only at the first start. A later one must keep what the script has done to the guides,
        // for instance with newcomer.
        if (options.skippedLines == 0) KnowTheStory(true);
        StartGame();
        status = options.script == "-" ? Converse(driver) : RunScript(driver, options);
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << "\n" << usage;
        status = 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
    }
    StopServices();
    // With an error code remove_all does not throw, so a folder that cannot be deleted leaves the
    // exit status as it was.
    if (std::error_code ignored; options.throwAway) {
        std::filesystem::remove_all(options.data, ignored);
        std::filesystem::remove_all(Paths::Device(), ignored);
    }
    // _Exit does not flush the streams, so the last output has to be written out here.
    std::cout.flush();
    std::_Exit(status);  // as a killed program ends; an orderly end has told everybody before
}

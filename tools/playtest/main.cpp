#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iostream>

#include "app/start.h"
#include "engine/basics/console.h"
#include "engine/basics/random.h"
#include "engine/graphics/pictures.h"
#include "engine/platform/paths.h"
#include "tools/playtest/driver.h"
#include "tools/playtest/looking.h"
#include "tools/playtest/page_commands.h"

using namespace Engine;

namespace {

const char* const usage =
    "usage: playtest [--data FOLDER] [--seed N] [--clock \"2026-01-05 10:00:00\"] [--real-window] SCRIPT\n"
    "SCRIPT is a file of commands, one a line, or - to read them from standard input.\n";

struct Options {
    std::string script, data, clock = "2026-01-05 10:00:00";
    unsigned long seed = 1;
    bool realWindow = false;
};

Options Read(int argc, char** argv) {
    Options options;
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i];
        const auto value = [&]() -> std::string {
            if (i + 1 == argc) throw std::invalid_argument(word + " needs a value");
            return argv[++i];
        };
        if (word == "--data")
            options.data = value();
        else if (word == "--seed")
            options.seed = std::stoul(value());
        else if (word == "--clock")
            options.clock = value();
        else if (word == "--real-window")
            options.realWindow = true;
        else if (options.script.empty())
            options.script = word;
        else
            throw std::invalid_argument("what is " + word + "?");
    }
    if (options.script.empty()) throw std::invalid_argument("no script");
    return options;
}

// Answers each command at once and goes on after a failure, so that a program can play.
int Converse(Driver& driver) {
    for (std::string line; !driver.Ended() && std::getline(std::cin, line);) {
        try {
            std::string answer = driver.Execute(line);
            if (!answer.empty() && answer.back() != '\n') answer += '\n';
            std::cout << answer << "ok" << std::endl;
        } catch (const Driver::Failure& failure) {
            std::cout << "error: " << failure.reason << std::endl;
        } catch (const std::exception& error) {
            std::cout << "error: " << error.what() << std::endl;
        }
    }
    return driver.ExitStatus();
}

int RunScript(Driver& driver, const std::string& file) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error(file + " cannot be read");
    int number = 0;
    for (std::string line; !driver.Ended() && std::getline(in, line);) {
        ++number;
        std::string reason;
        try {
            std::cout << driver.Execute(line);
            continue;
        } catch (const Driver::Failure& failure) {
            reason = failure.reason;
        } catch (const std::exception& error) {
            reason = error.what();
        }
        std::cerr << file << ":" << number << ": " << line << "\n  " << reason << "\n";
        return 1;
    }
    return driver.ExitStatus();
}

}  // namespace

int main(int argc, char** argv) {
    int status = 1;
    try {
        const Options options = Read(argc, argv);
        if (!options.data.empty()) Paths::SetPersistent(options.data);
        const auto start = DateTime::Parse(options.clock);
        if (!start) throw std::invalid_argument(options.clock + " is no date and time");
        SteppedClock clock(*start);
        Clock::Use(&clock);
        Dice().Seed(options.seed);
        Pictures::Open(Paths::Resources() / "pictures");
        Driver driver(clock,
                      {.title = "Playtest", .headless = !options.realWindow, .width = 1080, .height = 1920});
        AddLookingCommands(driver);
        AddPageCommands(driver);
        StartGame();
        status = options.script == "-" ? Converse(driver) : RunScript(driver, options.script);
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << "\n" << usage;
        status = 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
    }
    std::cout.flush();
    std::_Exit(status);  // as a killed program ends; an orderly end has told everybody before
}

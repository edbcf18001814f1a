/*
 * Loads the game's tables, which Town reads, before it turns the arguments into habits and a seed,
 * runs one life with them and prints it.
 */
#include <iostream>

#include "framework/core/reports/log.h"
#include "game/data/tables/game_data.h"
#include "tools/economy/life.h"

// economy [SEED] [unlucky | casual | daily | eager | long]: a life from the first level to the last.
int main(int count, char** arguments) {
    try {
        Game::Log::LogLevel = Game::LogType::Error;
        Game::GameData::Instance().Initial();
        Tools::Habits habits;
        uint64_t seed = 1;
        // Words apply from left to right, and a preset replaces all habits: "casual unlucky" keeps
        // both, "unlucky casual" drops the bad luck. Any other word is read as the seed; stoull
        // throws if it has no number in front, and the exit code is 1.
        for (int i = 1; i < count; ++i) {
            const std::string word = arguments[i];
            if (word == "unlucky")
                habits.isUnlucky = true;
            else if (word == "casual")
                habits = Tools::HasLittleTime;
            else if (word == "daily")
                habits = Tools::ComesDaily;
            else if (word == "eager")
                habits = Tools::IsEager;
            else if (word == "long")
                habits = Tools::CannotStop;
            else
                seed = std::stoull(word);
        }
        Tools::Print(Tools::Live(habits, seed), std::cout);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}

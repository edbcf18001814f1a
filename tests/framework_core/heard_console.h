/*
 * Gathers console entries from its construction to its destruction, so create it before the code
 * whose output matters.
 */
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/basics/console.h"

// What the console wrote during a test.
class HeardConsole {
public:
    ~HeardConsole() { Engine::Console::StopListening(id); }

    bool Holds(const std::string& part) const {
        return std::any_of(entries.begin(), entries.end(),
                           [&](const auto& entry) { return entry.text.find(part) != std::string::npos; });
    }

    std::vector<Engine::ConsoleEntry> entries;

private:
    // Declared after entries, so the list exists before the listener can add to it.
    const int id = Engine::Console::Listen([this](const auto& entry) { entries.push_back(entry); });
};

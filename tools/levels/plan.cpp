/*
 * Reads the level plan from text, line by line. A line that starts at the margin opens a level,
 * and the indented lines after it are its strokes; blank lines and lines starting with // are
 * skipped. Any error is thrown again with the file and line in front of it.
 */
#include "tools/levels/plan.h"

#include <fstream>
#include <sstream>
#include <stdexcept>

#include "framework/core/extension_helper.h"

namespace Tools {

using namespace Game;

namespace {

// "Key 1, Obstacle 3"
std::vector<std::pair<CardType, int>> ReadKinds(const std::string& text) {
    std::vector<std::pair<CardType, int>> kinds;
    for (const std::string& piece : ExtensionHelper::Split(text, ',')) {
        std::istringstream words(piece);
        std::string name;
        // Stays 1 when the piece is only a name, so "Key" means the same as "Key 1".
        int count = 1;
        words >> name >> count;
        const auto kind = ParseEnum<CardType>(name);
        if (!kind) throw std::runtime_error("there is no kind of card called " + name);
        kinds.emplace_back(*kind, count);
    }
    return kinds;
}

// "12 Butterfly | 70 % | Key 1, Obstacle 3"
LevelPlan ReadHeading(const std::string& line) {
    const auto fields = ExtensionHelper::SplitFields(line, '|', 2);
    LevelPlan plan;
    std::istringstream title(fields[0]);
    title >> plan.number;
    // The rest of the title is the name, so it may contain spaces.
    std::getline(title >> std::ws, plan.name);
    plan.name = Trim(plan.name);
    // Takes what stands before the percent sign, or the whole field if there is none: "70 %"
    // becomes 0.7.
    plan.winRate = ExtensionHelper::ToFloatWithException(fields[1].substr(0, fields[1].find('%'))) / 100;
    if (fields.size() > 2) plan.kinds = ReadKinds(fields[2]);
    return plan;
}

}  // namespace

std::vector<LevelPlan> ReadPlan(const std::filesystem::path& file) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error(file.string() + " can't be read");
    std::vector<LevelPlan> plans;
    int number = 0;
    for (std::string line; std::getline(stream, line);) {
        ++number;
        if (line.starts_with("//") || Trim(line).empty()) continue;
        try {
            // Only a space marks a stroke; a line that starts with a tab is read as a heading.
            if (line.starts_with(' ')) {
                if (plans.empty()) throw std::runtime_error("a stroke without a level");
                plans.back().strokes.emplace_back(Trim(line));
                continue;
            }
            plans.push_back(ReadHeading(line));
            // The new level is already in the list, so its number must equal the size. Level n
            // thus always stands at index n - 1.
            if (plans.back().number != static_cast<int>(plans.size()))
                throw std::runtime_error("levels are numbered from 1 without gaps");
        } catch (const std::exception& error) {
            throw std::runtime_error(Fmt("{0}:{1}: {2}", file.string(), number, error.what()));
        }
    }
    return plans;
}

}  // namespace Tools

#pragma once

#include <map>
#include <set>
#include <string>

#include "framework/core/storage/security_helper.h"
#include "tools/common/fingerprint.h"

// Turns readable texts into the enciphered ones that the game loads.
namespace Tools {

namespace fs = std::filesystem;

struct TextFolder {
    const char *source, *output;
};
// Data/LevelConf is made from tables/LevelConf.txt, whatever the source's extension.
constexpr TextFolder TextFolders[] = {{"tables", "Data"}, {"levels", "Data/Levels"}};
constexpr TextFolder StringTables{"texts", "Localization/Texts"};

// Lines that start with "//" explain a source to its reader. The game gets them empty, so that its messages
// name the source's own lines.
inline std::string WithoutComments(const std::string& source) {
    std::string text;
    std::istringstream lines(source);
    for (std::string line; std::getline(lines, line);) text += (line.starts_with("//") ? "" : line) + "\n";
    return text;
}

inline bool Encipher(const std::string& text, const fs::path& target) {
    const std::string enciphered = Pellam::SecurityHelper::DesEncrypt(text);
    return RebuildIfChanged(target, enciphered, [&] { WriteFile(target, enciphered); });
}

// Every part of the game keeps its texts in a folder of its own; the game reads one table a language.
inline int BuildStringTables(const fs::path& sources, const fs::path& output, std::set<fs::path>& targets) {
    std::set<fs::path> files;
    if (fs::exists(sources))
        for (const auto& entry : fs::recursive_directory_iterator(sources))
            if (entry.path().extension() == ".xml") files.insert(entry.path());
    std::map<fs::path, std::string> tables;
    for (const fs::path& file : files)
        tables[output / file.filename().replace_extension(".txt")] += WithoutComments(ReadFile(file));
    int made = 0;
    for (const auto& [target, entries] : tables) {
        targets.insert(target);
        made += Encipher("<Resources>\n" + entries + "</Resources>\n", target);
    }
    return made;
}

// A text whose source is gone must not stay in the game.
inline void RemoveOthers(const fs::path& folder, const std::set<fs::path>& kept) {
    if (!fs::exists(folder)) return;
    std::set<fs::path> gone;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".txt" && !kept.contains(entry.path())) gone.insert(entry.path());
    for (const fs::path& path : gone) {
        fs::remove(path);
        fs::remove(path.string() + ".made-from");
    }
}

// Returns how many texts were made anew.
inline int BuildTexts(const fs::path& sources, const fs::path& output) {
    int made = 0;
    std::set<fs::path> targets;
    for (const TextFolder& folder : TextFolders) {
        if (!fs::exists(sources / folder.source)) continue;
        for (const auto& entry : fs::recursive_directory_iterator(sources / folder.source)) {
            if (!entry.is_regular_file() || entry.path().extension() == ".md") continue;
            const fs::path name = fs::relative(entry.path(), sources / folder.source);
            const fs::path target = (output / folder.output / name).replace_extension(".txt");
            if (!targets.insert(target).second)
                throw std::runtime_error(target.string() + " has two sources");
            made += Encipher(WithoutComments(ReadFile(entry.path())), target);
        }
    }
    made += BuildStringTables(sources / StringTables.source, output / StringTables.output, targets);
    for (const TextFolder& folder : TextFolders) RemoveOthers(output / folder.output, targets);
    RemoveOthers(output / StringTables.output, targets);
    return made;
}

}  // namespace Tools

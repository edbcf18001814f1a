#pragma once

#include <filesystem>
#include <fstream>
#include <functional>
#include <sstream>
#include <string>

// Lets a resource step skip what has not changed since the last build.
namespace Tools {

inline std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream in(path, std::ios::binary);
    if (!in) throw std::runtime_error(path.string() + ": cannot be read");
    std::ostringstream text;
    text << in.rdbuf();
    return text.str();
}

// Everybody on this machine may read it, unlike what the game keeps for its player.
inline void WriteFile(const std::filesystem::path& path, const std::string& content) {
    std::ofstream out(path, std::ios::binary);
    if (!(out << content).flush()) throw std::runtime_error(path.string() + ": cannot be written");
}

// Runs `make` unless `output` exists and was made from the same `ingredients`: sources, options, the version
// of the maker. The mark is written last, so a step that was cut short runs again.
inline bool RebuildIfChanged(const std::filesystem::path& output, const std::string& ingredients,
                             const std::function<void()>& make) {
    namespace fs = std::filesystem;
    const fs::path mark = output.string() + ".made-from";
    const std::string fingerprint = std::to_string(std::hash<std::string>{}(ingredients));
    if (fs::exists(output) && fs::exists(mark) && ReadFile(mark) == fingerprint) return false;
    fs::create_directories(output.parent_path());
    fs::remove(mark);
    make();
    std::ofstream(mark) << fingerprint;
    return true;
}

}  // namespace Tools

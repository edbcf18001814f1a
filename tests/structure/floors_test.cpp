/*
 * Walks the source folders and checks that quoted includes point only to the same floor of `house`
 * or a lower one. FloorOf turns a path into its index in `house`, IncludesOf reads the include
 * lines of a file, and the test compares the floors of the two. Both sides must be paths from the
 * root with forward slashes, or they match no place.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <optional>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

// From the ground up. A folder may include from its own floor and from those below.
const std::vector<std::vector<std::string>> house{
    {"engine/basics"},
    {"engine/graphics", "engine/platform"},
    {"engine"},
    {"framework/core"},
    {"framework/ui"},
    {"game/common.h", "game/data"},
    {"game/cards"},
    {"game/rewards"},
    {"game/modes", "game/tripeaks", "game/klondike"},
    {"game/events", "game/story"},
    {"game/shell"},
    {"online"},
    {"shop"},
    {"app"},
};

// Of the innermost folder that is named above; none for what isn't part of the game.
std::optional<size_t> FloorOf(const std::string& file) {
    std::optional<size_t> found;
    // The longest match wins, whatever the order: "engine/basics/a.h" fits "engine/basics" on
    // floor 0 and "engine" on floor 2, and gets 0.
    size_t longest = 0;
    for (size_t floor = 0; floor < house.size(); ++floor)
        for (const std::string& place : house[floor])
            if ((file == place || file.starts_with(place + "/")) && place.size() > longest)
                found = floor, longest = place.size();
    return found;
}

std::vector<std::string> IncludesOf(const fs::path& source) {
    std::vector<std::string> includes;
    // The opening `#include "` has 10 characters, so the path starts there and ends before the
    // last quote. Includes in angle brackets and indented ones are passed over.
    std::ifstream in(source);
    for (std::string line; std::getline(in, line);)
        if (line.starts_with("#include \"")) includes.push_back(line.substr(10, line.rfind('"') - 10));
    return includes;
}

}  // namespace

TEST(Floors, NobodyIncludesFromAbove) {
    const fs::path root = SOURCE_FOLDER;
    int read = 0;
    for (const char* folder : {"engine", "framework", "game", "online", "shop", "app"}) {
        if (!fs::exists(root / folder)) continue;
        for (const auto& entry : fs::recursive_directory_iterator(root / folder)) {
            const std::string extension = entry.path().extension();
            if (extension != ".h" && extension != ".cpp") continue;
            const std::string file = fs::relative(entry.path(), root).generic_string();
            const auto own = FloorOf(file);
            if (!own) {
                ADD_FAILURE() << file << " lies on no floor";
                continue;
            }
            for (const std::string& include : IncludesOf(entry.path())) {
                const auto other = FloorOf(include);
                // An include on no floor fails too, such as one written relative to its own
                // folder.
                EXPECT_TRUE(other && *other <= *own) << file << " includes " << include;
                ++read;
            }
        }
    }
    // Without this, a wrong root would pass, as no include would be read.
    EXPECT_GT(read, 1000);
}

/*
 * Command line for rendering the picture sources, either to pack them into atlases or to draw them
 * on one sheet. The exit code is 0 when done, 1 when an exception was reported, and 2 for wrong
 * arguments.
 */
#include <algorithm>
#include <cstdio>
#include <cstring>

#include "tools/pictures/pack.h"
#include "tools/pictures/sheet.h"

namespace {

int Usage() {
    std::puts(
        "pictures build SOURCES OUTPUT      renders what changed and packs it\n"
        "pictures sheet OUT.png [FOLDER…]   draws the pictures of these folders, with their names");
    return 2;
}

int Build(const std::filesystem::path& sources, const std::filesystem::path& output) {
    // The cache lies in a folder below the output, where the tidying at the end of Pack does not
    // look.
    Tools::Pack(Tools::RenderAll(sources, output / "rendered"), output);
    return 0;
}

int Sheet(const std::filesystem::path& output, const std::vector<std::string>& folders) {
    const std::filesystem::path cache = std::filesystem::path(PICTURE_OUTPUT) / "rendered";
    auto drawings = Tools::RenderAll(PICTURE_SOURCES, cache);
    // Folders are compared as plain beginnings of names: "card" keeps "cards/ace" too. Without
    // folders everything stays.
    std::erase_if(drawings, [&](const Tools::Drawing& drawing) {
        return !folders.empty() &&
               std::none_of(folders.begin(), folders.end(),
                            [&](const std::string& folder) { return drawing.name.starts_with(folder); });
    });
    Tools::DrawSheet(drawings, cache, output);
    return 0;
}

}  // namespace

int main(int argc, char** argv) try {
    const std::vector<std::string> words(argv + 1, argv + argc);
    if (words.size() == 3 && words[0] == "build") return Build(words[1], words[2]);
    if (words.size() >= 2 && words[0] == "sheet") return Sheet(words[1], {words.begin() + 2, words.end()});
    return Usage();
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}

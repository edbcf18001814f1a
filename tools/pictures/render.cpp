/*
 * Turns SVG sources into PNG files with rsvg-convert, after filling in shared definitions and
 * colours. RenderAll loads the Kit once, lists the sources and runs Render for them on several
 * workers, which only read the Kit and write to their own drawing. Render expands the source,
 * converts it if the expanded text has changed, and takes size and fingerprint from the files in
 * the cache. Failures are collected and thrown together when the workers are done.
 */
#include "tools/pictures/render.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <cstring>
#include <map>
#include <nlohmann/json.hpp>
#include <regex>

#include "tools/common/fingerprint.h"
#include "tools/common/workers.h"

extern char** environ;

namespace Tools {
namespace {

namespace fs = std::filesystem;

constexpr int largestInAtlas = 1000;

// What drawings share: colours by name, definitions that `<defs id="NAME"/>` takes from NAME.svg, and which
// folders lie in one atlas because they are drawn in turn.
struct Kit {
    std::map<std::string, std::string> defs;
    nlohmann::json palette = nlohmann::json::object();
    std::vector<std::vector<std::string>> groups;
    size_t early = 0;  // of the groups, how many are loaded at the start

    // Each part is optional. Without the folder the kit is empty, and Apply throws once a drawing
    // asks for a definition or a colour.
    explicit Kit(const fs::path& folder) {
        if (!fs::exists(folder)) return;
        // A definition file may be a drawing of its own, with a frame around its defs.
        static const std::regex frame(R"(<\?xml[^>]*>|</?svg[^>]*>|</?defs[^>]*>)");
        for (const auto& file : fs::directory_iterator(folder))
            if (file.path().extension() == ".svg")
                defs[file.path().stem().string()] = std::regex_replace(ReadFile(file.path()), frame, "");
        if (fs::exists(folder / "palette.json"))
            palette = nlohmann::json::parse(ReadFile(folder / "palette.json"));
        // Without this file there are no groups: every drawing gets group 0, and as `early` is 0
        // too, none counts as early.
        if (!fs::exists(folder / "atlases.json")) return;
        const auto atlases = nlohmann::json::parse(ReadFile(folder / "atlases.json"));
        // Early groups must come first, since RenderAll tells them by their index. With two early
        // and three late ones, 0 and 1 are early, 2 to 4 late, and 5 is for drawings no group
        // names.
        atlases.at("early").get_to(groups);
        early = groups.size();
        for (const auto& group : atlases.at("late")) groups.push_back(group);
    }

    // Of a drawing; those that no group names are the last.
    size_t GroupOf(const std::string& name) const {
        // The slashes keep whole folder names apart: "cards/ace" lies in "cards", "cardsets/ace"
        // does not. If several groups match, the first counts.
        const auto holds = [&](const std::vector<std::string>& folders) {
            return std::ranges::any_of(folders,
                                       [&](const auto& f) { return (name + "/").starts_with(f + "/"); });
        };
        return static_cast<size_t>(std::ranges::find_if(groups, holds) - groups.begin());
    }

    std::string Apply(const std::string& svg) const {
        static const std::regex place(R"re(<defs\s+id="([a-z]+)"\s*/>)re"), word("@([A-Za-z0-9_-]+)@");
        // Definitions go in before colours, because they may contain colour names themselves.
        const std::string complete = Replace(svg, place, [this](const std::string& name) {
            if (!defs.contains(name)) throw std::runtime_error("the kit has no " + name + ".svg");
            return "<defs>" + defs.at(name) + "</defs>";
        });
        return Replace(complete, word, [this](const std::string& name) {
            if (!palette.contains(name)) throw std::runtime_error("the palette has no @" + name + "@");
            return palette[name].get<std::string>();
        });
    }

private:
    template <typename Text>
    static std::string Replace(std::string text, const std::regex& pattern, Text textFor) {
        std::string result;
        // The text put in goes straight to the result and is not searched again. A definition
        // inside a definition therefore stays unexpanded, and a replacement cannot cause an
        // endless loop.
        for (std::smatch found; std::regex_search(text, found, pattern); text = found.suffix().str())
            result += found.prefix().str() + textFor(found[1].str());
        return result + text;
    }
};

// Takes either kind of quotes. A missing attribute and an empty one both give "".
std::string Attribute(const std::string& root, const std::string& name) {
    std::smatch found;
    return std::regex_search(root, found, std::regex(name + R"(\s*=\s*["']([^"']*)["'])")) ? found[1].str()
                                                                                           : "";
}

Engine::Border ReadBorder(const std::string& text) {
    if (text.empty()) return {};
    Engine::Border border;
    std::istringstream in(text);
    if (!(in >> border.left >> border.top >> border.right >> border.bottom))
        throw std::runtime_error("data-border needs four numbers: left top right bottom");
    return border;
}

void ReadSize(Drawing& drawing) {
    std::ifstream in(drawing.png, std::ios::binary);
    // A PNG has its width in bytes 16 to 19 and its height in 20 to 23, high byte first. The lower
    // two of each are read, so 4 and 0 give 1024. The zeros set here remain if the file is missing
    // or too short, and lead to the exception below.
    unsigned char head[24] = {};
    in.read(reinterpret_cast<char*>(head), sizeof head);
    drawing.width = head[18] << 8 | head[19];
    drawing.height = head[22] << 8 | head[23];
    if (drawing.width <= 0 || drawing.height <= 0) throw std::runtime_error("no picture came out");
}

Drawing Render(const Kit& kit, const fs::path& source, const std::string& name, const fs::path& cache) {
    const std::string svg = kit.Apply(ReadFile(source));
    const size_t start = svg.find("<svg");
    if (start == std::string::npos) throw std::runtime_error("no <svg> in it");
    const std::string root = svg.substr(start, svg.find('>', start) - start);

    Drawing drawing{name, cache / (name + ".png"), {}, 0, 0, ReadBorder(Attribute(root, "data-border"))};
    // The expanded text decides, not the source file: a new colour in the palette renders again
    // just the drawings that use it.
    RebuildIfChanged(drawing.png, svg, [&] {
        const std::string expanded = cache / (name + ".svg");
        std::ofstream(expanded) << svg;
        Convert(expanded, drawing.png);
    });
    drawing.source = ReadFile(drawing.png.string() + ".made-from");
    ReadSize(drawing);
    // The longer side counts: 1000 still goes into an atlas, 1001 gets its own file.
    drawing.ownFile = std::max(drawing.width, drawing.height) > largestInAtlas ||
                      Attribute(root, "data-own-file") == "true";
    return drawing;
}

std::vector<fs::path> FindSources(const fs::path& folder) {
    std::vector<fs::path> found;
    for (auto it = fs::recursive_directory_iterator(folder); it != fs::recursive_directory_iterator(); ++it) {
        const bool hidden = it->path().filename().string().starts_with("_");
        // Folders beginning with an underscore are not entered, which keeps the definitions in
        // `_kit` from being rendered as drawings.
        if (hidden && it->is_directory()) it.disable_recursion_pending();
        if (!hidden && it->path().extension() == ".svg") found.push_back(it->path());
    }
    // Directories are listed in no fixed order; sorting by folder and then file keeps the atlases
    // the same from run to run.
    std::sort(found.begin(), found.end(), [](const fs::path& a, const fs::path& b) {
        return std::pair(a.parent_path(), a.filename()) < std::pair(b.parent_path(), b.filename());
    });
    return found;
}

}  // namespace

void Convert(const std::string& svg, const std::string& png) {
    const std::string complaints = svg + ".log";
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // Error output goes to a log beside the SVG, to become the text of the exception. No shell is
    // involved, so blanks in paths do no harm.
    posix_spawn_file_actions_addopen(&actions, 2, complaints.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
    const char* arguments[] = {"rsvg-convert", svg.c_str(), "-o", png.c_str(), nullptr};
    pid_t child = 0;
    const int failure =
        posix_spawnp(&child, arguments[0], &actions, nullptr, const_cast<char**>(arguments), environ);
    posix_spawn_file_actions_destroy(&actions);
    // posix_spawnp returns its error instead of setting errno.
    if (failure) throw std::runtime_error("rsvg-convert cannot be started (package librsvg2-bin)");
    int status = 0;
    waitpid(child, &status, 0);
    // The raw status is non-zero after a failing exit code as well as after a signal.
    if (status != 0) throw std::runtime_error(ReadFile(complaints));
}

std::vector<Drawing> RenderAll(const fs::path& sources, const fs::path& cache) {
    const Kit kit(sources / "_kit");
    const std::vector<fs::path> files = FindSources(sources);
    // Sized in advance, so that each worker can fill its own element without a lock.
    std::vector<Drawing> drawings(files.size());
    const auto failures = ForEachIndex(files.size(), [&](size_t i) {
        // "cards/ace.svg" below the sources is named "cards/ace".
        const std::string name = fs::relative(files[i], sources).replace_extension().generic_string();
        drawings[i] = Render(kit, files[i], name, cache);
        drawings[i].group = kit.GroupOf(name);
        drawings[i].early = drawings[i].group < kit.early;
    });
    std::string report;
    for (size_t i = 0; i < files.size(); ++i)
        if (!failures[i].empty()) report += files[i].string() + ": " + failures[i] + "\n";
    if (!report.empty()) throw std::runtime_error(report.substr(0, report.size() - 1));
    // Brings each group together for LayOutAll; being stable, it keeps the order by folder and
    // file within a group.
    std::ranges::stable_sort(drawings, {}, &Drawing::group);
    return drawings;
}

}  // namespace Tools

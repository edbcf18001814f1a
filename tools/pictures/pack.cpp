/*
 * Packs rendered drawings into atlases and writes the index of where each one lies. LayOutAll
 * forms the atlases by trying LayOut on growing groups, Describe turns each into its index entry,
 * and Draw paints it if that entry or a drawing in it has changed. The atlases point into the
 * vector given to Pack and copy nothing from it, so it must stay as it is until the end.
 */
#include "tools/pictures/pack.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/graphics/pixels.h"
#include "tools/common/fingerprint.h"

namespace Tools {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

constexpr int usualWidth = 2048, largestSide = 4096;
// Round each drawing, filled with its own edge: smaller copies of the atlas mix neighbouring pixels.
constexpr int gutter = 8;

struct Place {
    const Drawing* drawing;
    int x = 0, y = 0;
};

struct Atlas {
    std::vector<Place> places;
    int width = 0, height = 0;
};

// In rows; a drawing goes into the first that has room, the highest first. Drawings that are alike
// share a place: decks of cards have many ranks and suits in common.
Atlas LayOut(std::vector<const Drawing*> drawings, int atlasWidth = usualWidth) {
    // With the highest first, the drawing that opens a row sets its height, and those that join
    // later always fit under it.
    std::stable_sort(drawings.begin(), drawings.end(),
                     [](const Drawing* a, const Drawing* b) { return a->height > b->height; });
    struct Row {
        int y, used;
    };
    std::vector<Row> rows;
    Atlas atlas{{}, atlasWidth};
    // The keys are views of the fingerprints inside the drawings, not copies.
    std::map<std::string_view, Place> placed;
    for (const Drawing* drawing : drawings) {
        if (const auto twin = placed.find(drawing->source); twin != placed.end()) {
            atlas.places.push_back({drawing, twin->second.x, twin->second.y});
            continue;
        }
        // Gutters on both sides, then rounded up to a multiple of 8: a width of 100 becomes 116,
        // then 120.
        const int width = (drawing->width + 2 * gutter + 7) / 8 * 8;
        auto row = std::ranges::find_if(rows, [&](const Row& row) { return row.used + width <= atlasWidth; });
        if (row == rows.end()) {
            row = rows.insert(row, {atlas.height, 0});
            atlas.height += (drawing->height + 2 * gutter + 7) / 8 * 8;
        }
        atlas.places.push_back({drawing, row->used + gutter, row->y + gutter});
        placed[drawing->source] = atlas.places.back();
        row->used += width;
    }
    // Too high at the usual width, it is tried once more at the largest. That may still be too
    // high, which LayOutAll checks.
    return atlas.height > largestSide && atlasWidth < largestSide ? LayOut(drawings, largestSide) : atlas;
}

// Neighbours in a group are drawn together, so they go into the same atlas.
std::vector<Atlas> LayOutAll(const std::vector<Drawing>& drawings) {
    std::vector<Atlas> atlases;
    std::vector<const Drawing*> group;
    for (const Drawing& drawing : drawings) {
        if (drawing.ownFile) continue;
        group.push_back(&drawing);
        // The drawing is added on trial. If it belongs to another group or makes the atlas too
        // high, it is taken out again, the atlas is closed without it, and it starts the next one.
        // The drawings must therefore come sorted by group, as RenderAll returns them.
        if (group.front()->group == drawing.group && LayOut(group).height <= largestSide) continue;
        group.pop_back();
        atlases.push_back(LayOut(group));
        group = {&drawing};
    }
    if (!group.empty()) atlases.push_back(LayOut(group));
    for (const Drawing& drawing : drawings)
        if (drawing.ownFile) atlases.push_back({{{&drawing}}, drawing.width, drawing.height});
    return atlases;
}

Engine::Pixels Load(const fs::path& png) {
    const std::string file = ReadFile(png);
    return Engine::DecodePicture({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
}

// With as much of its stretched edge as there is room for.
void Copy(const Engine::Pixels& from, Engine::Pixels& to, int left, int top) {
    // A pixel outside the drawing repeats the nearest one inside: x = -3 reads column 0. In a file
    // of its own the drawing starts at 0 and fills the picture, so the limits leave no edge to
    // draw.
    const int endX = std::min(from.width + gutter, to.width - left);
    const int endY = std::min(from.height + gutter, to.height - top);
    for (int y = -std::min(gutter, top); y < endY; ++y)
        for (int x = -std::min(gutter, left); x < endX; ++x)
            std::memcpy(to.At(left + x, top + y),
                        from.At(std::clamp(x, 0, from.width - 1), std::clamp(y, 0, from.height - 1)), 4);
}

void Draw(const Atlas& atlas, const fs::path& file) {
    Engine::Pixels pixels(atlas.width, atlas.height);
    for (const Place& place : atlas.places) Copy(Load(place.drawing->png), pixels, place.x, place.y);
    Engine::Premultiply(pixels);
    const auto png = Engine::EncodePng(pixels);
    std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), png.size());
}

Json Describe(const Atlas& atlas) {
    Json pictures = Json::object();
    for (const auto& [drawing, x, y] : atlas.places) {
        Json& entry = pictures[drawing->name] = {{"at", {x, y, drawing->width, drawing->height}}};
        const auto& [left, top, right, bottom] = drawing->border;
        if (drawing->border != Engine::Border{}) entry["border"] = {left, top, right, bottom};
    }
    // The first drawing can speak for the atlas, because LayOutAll never mixes groups and `early`
    // follows from the group. There must be at least one place.
    const Drawing& first = *atlas.places.front().drawing;
    return {{"size", {atlas.width, atlas.height}}, {"early", first.early}, {"pictures", pictures}};
}

void RemoveOthers(const fs::path& folder, const Json& index) {
    // Collected first, so that nothing is removed while the folder is being read.
    std::vector<fs::path> old;
    for (const auto& file : fs::directory_iterator(folder))
        if (file.path().extension() == ".png" && !index.contains(file.path().filename().string()))
            old.push_back(file.path());
    for (const fs::path& file : old) {
        fs::remove(file);
        fs::remove(file.string() + ".made-from");
    }
}

}  // namespace

void Pack(const std::vector<Drawing>& drawings, const fs::path& output) {
    fs::create_directories(output);
    Json index = Json::object();
    int number = 0;
    for (const Atlas& atlas : LayOutAll(drawings)) {
        const Drawing& first = *atlas.places.front().drawing;
        // Drawings with their own file come last from LayOutAll, so the numbers of the real
        // atlases have no gaps.
        std::string name = "atlas-" + std::to_string(number++) + ".png";
        if (first.ownFile) {
            name = first.name + ".png";
            // "cards/back" becomes "cards-back.png", as the output has no folders for them.
            std::replace(name.begin(), name.end(), '/', '-');
        }
        index[name] = Describe(atlas);

        // The entry holds places and sizes, so a drawing that merely moved also causes a new
        // atlas. The fingerprints below add changes of content.
        std::string ingredients = "premultiplied" + index[name].dump();
        for (const Place& place : atlas.places)
            ingredients += ReadFile(place.drawing->png.string() + ".made-from");
        RebuildIfChanged(output / name, ingredients, [&] { Draw(atlas, output / name); });
    }
    std::ofstream(output / "pictures.json") << index.dump(1) << "\n";
    // Must come after the loop: a picture not yet in the index would be deleted.
    RemoveOthers(output, index);
}

}  // namespace Tools

/*
 * Reads an index of packed picture files and hands out sprites that point into their textures.
 * Open builds a Library and puts it on the one shared Shelf, which every lookup then uses; before
 * that, lookups find nothing. Each texture gets its size from the index and a function that reads
 * and decodes its file later, so opening reads no pixels.
 */
#include "engine/graphics/pictures.h"

#include <malloc.h>

#include <array>
#include <fstream>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

#include "engine/basics/console.h"
#include "engine/basics/guard.h"
#include "engine/graphics/texture.h"

namespace Engine {
namespace {

std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream in(path, std::ios::binary);
    if (!in) throw std::runtime_error(path.string() + ": cannot be read");
    return {std::istreambuf_iterator<char>(in), {}};
}

Pixels Load(const std::filesystem::path& path) {
    const std::string bytes = ReadFile(path);
    // About is given the path along with the work, as decoder errors don't name the file.
    Pixels pixels = About(path.string(), [&] {
        return DecodePicture({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    });
    // The files hold colours already multiplied by their alpha. Without this mark, Premultiply
    // would do it again and darken soft edges.
    pixels.premultiplied = true;
    return pixels;
}

// Sprites and `early` point to textures, which are held by pointer so that they stay put when the
// list grows or the library is moved.
struct Library {
    std::vector<std::unique_ptr<Texture>> textures;
    std::vector<const Texture*> early;  // wanted from the start
    std::map<std::string, Sprite> sprites;
    std::set<std::string> missed;
};

Library& Shelf() {
    static Library library;
    return library;
}

// Without a slash, rfind gives npos, and adding 1 wraps to 0: the whole path is the name.
std::string NameOf(const std::string& path) {
    return path.substr(path.rfind('/') + 1);
}

Library ReadIndex(const std::filesystem::path& folder, const nlohmann::json& index) {
    Library library;
    for (const auto& [file, atlas] : index.items()) {
        const auto [width, height] = atlas.at("size").get<std::array<float, 2>>();
        // The path is copied into the function, which outlives this loop.
        library.textures.push_back(std::make_unique<Texture>(int(width), int(height),
                                                             [path = folder / file] { return Load(path); }));
        if (atlas.value("early", false)) library.early.push_back(library.textures.back().get());
        for (const auto& [path, entry] : atlas.at("pictures").items()) {
            const auto at = entry.at("at").get<std::array<float, 4>>();
            // `at` holds x, y, width and height in pixels. 64, 32, 128, 64 in a file of 256 by 128
            // gives a uv of 0.25, 0.25, 0.5, 0.5.
            Sprite sprite{NameOf(path),
                          library.textures.back().get(),
                          {at[2], at[3]},
                          {at[0] / width, at[1] / height, at[2] / width, at[3] / height},
                          {}};
            if (entry.contains("border")) {
                const auto [left, top, right, bottom] = entry["border"].get<std::array<float, 4>>();
                sprite.border = {left, top, right, bottom};
            }
            library.sprites[path] = sprite;
        }
    }
    return library;
}

}  // namespace

void Pictures::Open(const std::filesystem::path& folder) {
    const std::filesystem::path index = folder / "pictures.json";
    const std::string text = ReadFile(index);
    // The new library replaces the old one only once it is complete, so an exception leaves the
    // shelf as it was. Opening again ends the life of sprites handed out before.
    Shelf() = About(index.string(), [&] { return ReadIndex(folder, nlohmann::json::parse(text)); });
}

const Sprite* Pictures::Find(const std::string& path) {
    const auto found = Shelf().sprites.find(path);
    return found == Shelf().sprites.end() ? nullptr : &found->second;
}

const Sprite* Pictures::Get(const std::string& path) {
    const Sprite* sprite = Find(path);
    // insert reports whether the name was new, which limits the warning to once a name.
    if (!sprite && Shelf().missed.insert(path).second)
        Console::Warning("There is no picture \"" + path + "\".");
    return sprite;
}

std::vector<const Sprite*> Pictures::InFolder(const std::string& folder) {
    std::vector<const Sprite*> found;
    // The slash keeps "Images/Common" from matching "Images/CommonOld". Names are sorted, so the
    // matches lie together and the loop can stop at the first other one.
    const std::string prefix = folder + "/";
    const auto& sprites = Shelf().sprites;
    for (auto it = sprites.lower_bound(prefix); it != sprites.end() && it->first.starts_with(prefix); ++it)
        found.push_back(&it->second);
    return found;
}

void Pictures::ReadAhead() {
    // What pictures are read into goes back to the system at once; what every frame needs stays for reuse.
    mallopt(M_ARENA_MAX, 2);  // else every thread keeps a heap of its own
    // Blocks from 1 MiB get their own mapping, which is returned when freed. Setting this also
    // stops glibc from raising the limit by itself after such a block is freed.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    mallopt(M_TRIM_THRESHOLD, 1 << 24);
    for (const Texture* texture : Shelf().early) {
        texture->Prepare();
        texture->ReadAhead();
    }
}

void Pictures::Prepare(const Sprite* sprite) {
    if (sprite) sprite->texture->Prepare();
}

void Pictures::Release(const Sprite* sprite) {
    // Only a picture that fills its file has exactly this uv; releasing any other would take the
    // texture from its neighbours.
    const bool hasOwnFile = sprite && sprite->uv == Rect{0, 0, 1, 1};
    if (hasOwnFile) sprite->texture->Release();
}

}  // namespace Engine

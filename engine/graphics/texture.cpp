/*
 * Keeps pixels, or a function that yields them, until the renderer wants them on the card. Prepare
 * queues a texture, NextPrepared starts background reads for the queue and returns one whose read
 * has finished, and TakePixels hands over the result. The queue holds bare pointers, so the
 * destructor takes its own out.
 */
#include "engine/graphics/texture.h"

#include <algorithm>
#include <cstring>

#include "engine/graphics/renderer.h"

namespace Engine {

Texture::Texture(int width, int height, std::function<Pixels()> load)
    : width(width), height(height), load(std::move(load)) {}

Texture::Texture(Pixels pixels) : width(pixels.width), height(pixels.height), own(std::move(pixels)) {
    Premultiply(own);
}

Texture::~Texture() {
    std::erase(prepared, this);
    Release();
}

void Texture::Write(int x, int y, Pixels part) {
    Premultiply(part);
    for (int row = 0; row < part.height; ++row)
        std::memcpy(own.At(x, y + row), part.At(0, row), size_t(part.width) * 4);
    // The changed rows are one half-open range that spans all writes: 3 rows at y 2, then 2 rows
    // at y 10, give 2 to 12, with the untouched rows between included.
    const bool clean = firstChangedRow == endOfChangedRows;
    firstChangedRow = clean ? y : std::min(firstChangedRow, y);
    endOfChangedRows = std::max(clean ? 0 : endOfChangedRows, y + part.height);
}

void Texture::Prepare() const {
    if (!IsMissing() || !load || std::find(prepared.begin(), prepared.end(), this) != prepared.end()) return;
    prepared.push_back(this);
}

void Texture::ReadAhead() const {
    if (IsMissing() && load && !ahead.valid()) ahead = std::async(std::launch::async, load);
}

const Texture* Texture::NextPrepared() {
    // What has reached the card meanwhile must leave first: ReadAhead starts nothing for it, and
    // its future may have no state to wait on.
    std::erase_if(prepared, [](const Texture* texture) { return !texture->IsMissing(); });
    for (const Texture* texture : prepared) texture->ReadAhead();
    const auto read = std::find_if(prepared.begin(), prepared.end(), [](const Texture* texture) {
        return texture->ahead.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    return read == prepared.end() ? nullptr : *read;
}

Pixels Texture::TakePixels() const {
    // get() empties the future, so that the texture can be read ahead again after a release.
    Pixels pixels = ahead.valid() ? ahead.get() : load();
    Premultiply(pixels);
    return pixels;
}

void Texture::Release() const {
    if (renderer) renderer->Forget(*this);
}

}  // namespace Engine

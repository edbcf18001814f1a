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
    Release();
}

void Texture::Write(int x, int y, Pixels part) {
    Premultiply(part);
    for (int row = 0; row < part.height; ++row)
        std::memcpy(own.At(x, y + row), part.At(0, row), size_t(part.width) * 4);
    const bool clean = firstChangedRow == endOfChangedRows;
    firstChangedRow = clean ? y : std::min(firstChangedRow, y);
    endOfChangedRows = std::max(clean ? 0 : endOfChangedRows, y + part.height);
}

void Texture::Release() const {
    if (renderer) renderer->Forget(*this);
}

}  // namespace Engine

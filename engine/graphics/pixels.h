#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace Engine {

// Red, green, blue, alpha; rows from the top.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;
    bool premultiplied = false;  // colours already multiplied by alpha; pictures from elsewhere never are

    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), rgba(size_t(width) * height * 4) {}
    uint8_t* At(int x, int y) { return rgba.data() + (size_t(y) * width + x) * 4; }
    const uint8_t* At(int x, int y) const { return rgba.data() + (size_t(y) * width + x) * 4; }
};

// Reads PNG and JPEG, also from strangers: anything damaged, or larger than `maxSide`, throws
// std::runtime_error before memory is taken for it.
Pixels DecodePicture(std::span<const uint8_t> file, int maxSide = 8192);
// Multiplies colours by alpha: soft edges then stay clean however they are scaled.
void Premultiply(Pixels& pixels);
// At half the size, which must be even. Premultiplied.
Pixels Halved(const Pixels& pixels);
std::vector<uint8_t> EncodePng(const Pixels& pixels);

}  // namespace Engine

#include "online/cloud/social/head_picture.h"

#include <algorithm>
#include <array>

#include "engine/graphics/pixels.h"
#include "game/data/tables/config_helper.h"

namespace Game {

namespace {

constexpr int LargestSide = 4096;

// Each new pixel is the mean of those it covers.
Pixels Shrunk(const Pixels& from, int width, int height) {
    Pixels to(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const auto edge = [](int i, int length, int source) { return static_cast<int>(int64_t(i) * source / length); };
            const int left = edge(x, width, from.width), right = std::max(left + 1, edge(x + 1, width, from.width));
            const int top = edge(y, height, from.height);
            const int bottom = std::max(top + 1, edge(y + 1, height, from.height));
            std::array<int64_t, 4> sum{};
            for (int row = top; row < bottom; ++row)
                for (int column = left; column < right; ++column)
                    for (int i = 0; i < 4; ++i) sum[i] += from.At(column, row)[i];
            const int64_t count = int64_t(right - left) * (bottom - top);
            for (int i = 0; i < 4; ++i) to.At(x, y)[i] = static_cast<uint8_t>(sum[i] / count);
        }
    return to;
}

}  // namespace

std::string HeadPicture(const std::string& file) {
    const Pixels picture = DecodePicture({reinterpret_cast<const uint8_t*>(file.data()), file.size()}, LargestSide);
    const auto png = EncodePng(Shrunk(picture, std::min(picture.width, ConfigHelper::DefaultHeadImageWidth),
                                      std::min(picture.height, ConfigHelper::DefaultHeadImageHeight)));
    return {png.begin(), png.end()};
}

}  // namespace Game

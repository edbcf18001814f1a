/*
 * Turns the bytes of a picture file into a round PNG. HeadPicture decodes them, lets Shrunk cut
 * out and reduce the middle square, and then has CutRound clear the corners, last so that the rim
 * is smoothed at the final size.
 */
#include "online/cloud/social/head_picture.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/graphics/pixels.h"
#include "game/data/tables/config_helper.h"

namespace Game {

namespace {

constexpr int LargestSide = 4096;

// The square in the middle. Each new pixel is the mean of those it covers.
Pixels Shrunk(const Pixels& from, int side) {
    const int source = std::min(from.width, from.height);
    const int marginX = (from.width - source) / 2, marginY = (from.height - source) / 2;
    // Neighbours share an edge, so no pixel is skipped or counted twice: 100 pixels onto 3 give 0,
    // 33, 66, 100. `side` must not exceed `source`, or a range would be empty and `count` zero;
    // the minimum taken in HeadPicture sees to that.
    const auto edge = [=](int i) { return static_cast<int>(int64_t(i) * source / side); };
    Pixels to(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            std::array<int64_t, 4> sum{};
            for (int row = edge(y); row < edge(y + 1); ++row)
                for (int column = edge(x); column < edge(x + 1); ++column)
                    for (int i = 0; i < 4; ++i) sum[i] += from.At(marginX + column, marginY + row)[i];
            const int64_t count = int64_t(edge(x + 1) - edge(x)) * (edge(y + 1) - edge(y));
            for (int i = 0; i < 4; ++i) to.At(x, y)[i] = static_cast<uint8_t>(sum[i] / count);
        }
    return to;
}

// As the frames of heads are.
void CutRound(Pixels& picture) {
    const double radius = picture.width / 2.0;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            // Distance from the pixel's centre to the rim, negative outside. At 0.5 an alpha of
            // 255 becomes 127, which softens the edge.
            const double inside = radius - std::hypot(x + 0.5 - radius, y + 0.5 - radius);
            uint8_t& alpha = picture.At(x, y)[3];
            alpha = static_cast<uint8_t>(alpha * std::clamp(inside, 0.0, 1.0));
        }
}

}  // namespace

std::string HeadPicture(const std::string& file) {
    const Pixels picture =
        DecodePicture({reinterpret_cast<const uint8_t*>(file.data()), file.size()}, LargestSide);
    Pixels head =
        Shrunk(picture, std::min({picture.width, picture.height, ConfigHelper::DefaultHeadImageWidth}));
    CutRound(head);
    const auto png = EncodePng(head);
    return {png.begin(), png.end()};
}

}  // namespace Game

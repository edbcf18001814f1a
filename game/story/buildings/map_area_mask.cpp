/*
 * Draws the dark, soft-edged mask over a closed area of the map and keeps it as a picture.
 * CreateMaskData turns the outline into columns of alpha, with bands that get darker from the edge
 * inwards, and blurs the result. Load uses a stored picture if there is one; else it draws and
 * saves one in the background and reads it back. LoadCompleted both starts this and tells when it
 * is over, so it is meant to be asked repeatedly.
 */
#include "game/story/buildings/map_area_mask.h"

#include <algorithm>

#include "engine/graphics/pixels.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "framework/core/storage/resource_helper.h"
#include "game/data/tables/res_path.h"

namespace Game {

COMPONENT(MapAreaMask)

namespace {

constexpr auto LogTag = "MapAreaMask";
constexpr int N = 5;       // pixels a band is thick
constexpr int Grade = 10;  // bands from the edge to the inside
constexpr float MaxAlpah = 0.5f;
constexpr float Step = MaxAlpah / Grade;
constexpr int BlurSize = 6;

struct Point {
    int X, Y;
};

// From the left end to the right one, in one direction round the outline.
std::vector<Point> Chain(const std::vector<Point>& outline, size_t left, size_t right, size_t step) {
    // Keeps just the points that lie farther right than the last one kept; those that turn back or
    // go straight up are dropped. X therefore rises strictly along the chain, which HeightAt needs
    // for its search and so as not to divide by zero. A step of size - 1 walks backwards, because
    // the index wraps round.
    std::vector<Point> chain{outline[left]};
    for (size_t i = left; i != right;) {
        i = (i + step) % outline.size();
        if (outline[i].X > chain.back().X)
            chain.push_back(outline[i]);
        else if (chain.size() == 1 && outline[i].X == chain.back().X)
            chain.back() = outline[i];  // an upright left end
    }
    return chain;
}

int HeightAt(const std::vector<Point>& chain, int x) {
    // Between two points the height is on the straight line, cut to a whole number: from (0, 10)
    // to (4, 20), x = 1 gives 12. Outside the chain the nearest end counts.
    const auto next = std::ranges::find_if(chain, [x](const Point& point) { return point.X >= x; });
    if (next == chain.end()) return chain.back().Y;
    if (next == chain.begin() || next->X == x) return next->Y;
    const Point& from = *(next - 1);
    return static_cast<int>(static_cast<float>(from.Y) + static_cast<float>(next->Y - from.Y) *
                                                             static_cast<float>(x - from.X) /
                                                             static_cast<float>(next->X - from.X));
}

void FillColumn(MapAreaMask::MaskData& mask, int x, int bottom, int top, float inside) {
    // Paints from both ends at once, five pixels a band, in steps of 0.05. In a column from 0 to
    // 99 the nine bands take 0 to 44 and 55 to 99, rising from 0.05 to 0.45, and 45 to 54 get
    // inside. In a short column the ends meet earlier and the darker bands are left out.
    for (int band = 1; band < Grade && bottom <= top; ++band) {
        const float alpha = static_cast<float>(band) * Step;
        for (int i = 0; i < N && bottom <= top; ++i) mask.At(x, bottom++) = alpha;
        for (int i = 0; i < N && bottom <= top; ++i) mask.At(x, top--) = alpha;
    }
    for (; bottom <= top; ++bottom) mask.At(x, bottom) = inside;
}

// In place: what is blurred already counts with its new values, which smears a little and looks like fog.
void Blur(MapAreaMask::MaskData& mask, Point min, Point max) {
    constexpr int half = BlurSize / 2;
    for (int x = min.X; x <= max.X; ++x)
        for (int y = min.Y; y <= max.Y; ++y) {
            // The upper ends are not included: around x = 10 the columns 7 to 12 count. In a mask
            // one pixel wide or high nothing would be left to average, which is why count is
            // tested.
            const int right = std::min(mask.Width - 1, x + half), upper = std::min(mask.Height - 1, y + half);
            float sum = 0;
            int count = 0;
            for (int j = std::max(0, y - half); j < upper; ++j)
                for (int i = std::max(0, x - half); i < right; ++i, ++count) sum += mask.At(i, j);
            if (count > 0) mask.At(x, y) = sum / static_cast<float>(count);
        }
}

std::vector<uint8_t> ToPng(const MapAreaMask::MaskData& mask) {
    Pixels pixels(mask.Width, mask.Height);
    for (int y = 0; y < mask.Height; ++y)
        for (int x = 0; x < mask.Width; ++x)
            pixels.At(x, mask.Height - 1 - y)[3] = static_cast<uint8_t>(std::lround(mask.At(x, y) * 255));
    return EncodePng(pixels);
}

void SaveMask(const std::string& file, const std::vector<Vec2>& outline, Vec2 size) {
    const auto mask = MapAreaMask::CreateMaskData(outline, size);
    if (!mask) throw std::runtime_error("the outline has too few points");
    const auto png = ToPng(*mask);
    FileHelper::SaveBinary(file, {reinterpret_cast<const char*>(png.data()), png.size()});
}

}  // namespace

std::optional<MapAreaMask::MaskData> MapAreaMask::CreateMaskData(const std::vector<Vec2>& points, Vec2 size) {
    MaskData mask(static_cast<int>(size.x), static_cast<int>(size.y));
    // Too few points or an area without pixels give no mask, and SaveMask turns that into an
    // exception.
    if (points.size() < 4 || mask.Alpha.empty()) return std::nullopt;
    std::vector<Point> outline;
    for (const Vec2& point : points)
        outline.push_back(
            {static_cast<int>(size.x * 0.5f + point.x), static_cast<int>(size.y * 0.5f + point.y)});
    const auto left = std::ranges::min_element(outline, {}, &Point::X);
    const auto right = std::ranges::max_element(outline, {}, &Point::X);
    const auto index = [&](auto point) { return static_cast<size_t>(point - outline.begin()); };
    const auto back = Chain(outline, index(left), index(right), outline.size() - 1);
    const auto forth = Chain(outline, index(left), index(right), 1);
    const auto [lowest, highest] = std::ranges::minmax(outline, {}, &Point::Y);

    const int minX = std::max(0, left->X), maxX = std::min(right->X, mask.Width - 1);
    for (int x = minX; x <= maxX; ++x) {
        // Sorting the two heights makes it unimportant which way round the outline was drawn.
        const auto [bottom, top] = std::minmax({HeightAt(back, x), HeightAt(forth, x)});
        // The middle of a column also fades towards the left and right ends, by 0.01 for each
        // column: 20 columns in it is 0.2, and from 50 on it is the full 0.5.
        const int toEnd = std::min(x - minX, maxX - x);
        FillColumn(mask, x, std::max(0, bottom), std::min(top, mask.Height - 1),
                   std::min(MaxAlpah, static_cast<float>(toEnd) * Step / N));
    }
    // A margin of BlurSize round the shape is blurred too, so that the edge runs out softly beyond
    // the outline.
    Blur(mask, {std::max(0, minX - BlurSize), std::max(0, lowest.Y - BlurSize)},
         {std::min(maxX + BlurSize, mask.Width - 1), std::min(highest.Y + BlurSize, mask.Height - 1)});
    return mask;
}

bool MapAreaMask::LoadCompleted() {
    // Without _IsLoading each further question would start the drawing again while the first is
    // still at work.
    if (!img->GetSprite() && !failed && !_IsLoading) StartCoroutine(Load(), true);
    return img->GetSprite() || failed;
}

Routine MapAreaMask::Load() {
    // The picture is found by Id alone. While its file can be read the outline isn't looked at, so
    // a changed outline needs another Id or the old file gone.
    const std::string file = Fmt("{0}{1}.png", ResPath::GenerateMaskPath(), Id);
    if (const Sprite* known = ResourceHelper::ReadSprite(file)) {
        img->SetSprite(known);
        co_return;
    }
    _IsLoading = true;
    // Works on copies, so the background never touches the component or its node.
    const auto make = [file, points = outline, size = RectT().Size()] { SaveMask(file, points, size); };
    co_await Background(make);
    _IsLoading = false;
    img->SetSprite(ResourceHelper::ReadSprite(file));
    if (img->GetSprite()) co_return;
    Log::Error(LogTag, "生成贴图失败,{0}", file);
    // Counts as completed, so whoever waits for LoadCompleted isn't held up for good, and no new
    // attempt is made.
    failed = true;
    img->SetColor({0, 0, 0, MaxAlpah});  // plain, but what is closed stays dark
}

}  // namespace Game

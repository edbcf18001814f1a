/*
 * Turns lines of text into places for cards on the board, and measures how far one card covers
 * another. DrawShape reads each stroke through Words, and the function for its kind hands the
 * cards one by one to a shared `add`, which mirrors and weaves them. Once all strokes are drawn,
 * FitToBoard scales and moves the whole, so strokes may use any coordinates and only their
 * proportions count. The order of the places is kept throughout, because later ones lie on top.
 */
#include "tools/levels/shape.h"

#include <cmath>
#include <functional>
#include <numbers>
#include <sstream>
#include <stdexcept>

#include "engine/graphics/clip.h"

namespace Tools {

using namespace Engine;

namespace {

constexpr size_t MostCards = 80;

// Reads a stroke word by word.
class Words {
public:
    explicit Words(const std::string& line) : line(line), stream(line) {}

    std::string Next(const char* wanted) {
        std::string word;
        if (!(stream >> word)) Fail(wanted);
        return word;
    }
    float Number(const char* wanted) { return ToNumber(Next(wanted), wanted); }
    // "3,4" or "3x4"; a single number stands for both.
    Vec2 Pair(char separator, const char* wanted) {
        const std::string word = Next(wanted);
        // Without a separator `middle` is npos and substr takes the whole word, so "300" gives 300
        // for both.
        const auto middle = word.find(separator);
        const float first = ToNumber(word.substr(0, middle), wanted);
        return {first, middle == word.npos ? first : ToNumber(word.substr(middle + 1), wanted)};
    }
    // Whether `word` comes next; takes it.
    bool Take(const std::string& word) {
        const auto place = stream.tellg();
        std::string next;
        if (stream >> next && next == word) return true;
        // A read past the end of the line leaves the stream failed, and seekg does nothing on a
        // failed stream.
        stream.clear();
        stream.seekg(place);
        return false;
    }
    // Refuses leftover words, so a misspelt "turn" is reported instead of being dropped.
    void End() {
        std::string rest;
        if (stream >> rest) Fail("nothing more");
    }
    [[noreturn]] void Fail(const std::string& wanted) const {
        throw std::runtime_error("\"" + line + "\": expected " + wanted);
    }

private:
    float ToNumber(const std::string& word, const char* wanted) const {
        const auto number = ParseFloat(word);
        if (!number) Fail(wanted);
        return static_cast<float>(*number);
    }

    std::string line;
    std::istringstream stream;
};

float Radians(float degrees) {
    return degrees * std::numbers::pi_v<float> / 180;
}

using Add = std::function<void(float x, float y, float angle)>;

// How far along a row a card stands, from 0 to 1: five cards get 0, 0.25, 0.5, 0.75 and 1. A
// single card stays at the start, which also avoids dividing by zero.
float Share(int index, int count) {
    return count < 2 ? 0 : static_cast<float>(index) / (count - 1);
}

void DrawLine(Words& words, const Add& add) {
    const int count = static_cast<int>(words.Number("a count"));
    const Vec2 from = words.Pair(',', "the first place"), to = words.Pair(',', "the last place");
    float first = 0, last = 0;
    if (words.Take("turn")) {
        first = words.Number("the first angle");
        last = words.Number("the last angle");
    }
    // Five cards from -200,0 to 200,0 stand 100 apart; with "turn -20 20" they are turned by -20,
    // -10, 0, 10 and 20 degrees.
    for (int i = 0; i < count; ++i) {
        const Vec2 place = Lerp(from, to, Share(i, count));
        add(place.x, place.y, std::lerp(first, last, Share(i, count)));
    }
}

void DrawArc(Words& words, const Add& add) {
    const int count = static_cast<int>(words.Number("a count"));
    const Vec2 centre = words.Pair(',', "the middle"), radius = words.Pair('x', "a radius");
    const float from = words.Number("the first angle"), to = words.Number("the last angle");
    // With a lean of 1 the card at 20 degrees is turned by -70 and the one at 160 by 70. The
    // remainder below keeps turns within 90 either way: at 270 degrees a turn of 180 becomes 0.
    const float lean = words.Take("turn") ? words.Number("how far cards lean") : 0;
    for (int i = 0; i < count; ++i) {
        const float angle = std::lerp(from, to, Share(i, count));
        // Never upside down: who plays must read the cards.
        add(centre.x + radius.x * std::cos(Radians(angle)), centre.y + radius.y * std::sin(Radians(angle)),
            std::remainder((angle - 90) * lean, 180.0f));
    }
}

void DrawPeak(Words& words, const Add& add) {
    const int rows = static_cast<int>(words.Number("a count"));
    const Vec2 top = words.Pair(',', "the first row's middle"), step = words.Pair(',', "the steps");
    for (int row = 0; row < std::abs(rows); ++row) {
        // 4 gives rows of 1, 2, 3, 4 and -4 gives 4, 3, 2, 1. Each row is centred on `top`: four
        // cards with a step of 160 stand at -240, -80, 80 and 240 from it.
        const int count = rows > 0 ? row + 1 : -rows - row;
        for (int i = 0; i < count; ++i)
            add(top.x + (i - (count - 1) / 2.0f) * step.x, top.y + row * step.y, 0);
    }
}

void DrawGrid(Words& words, const Add& add) {
    const Vec2 count = words.Pair('x', "columns and rows"), middle = words.Pair(',', "the middle"),
               step = words.Pair(',', "the steps");
    // Rows start at the top if the vertical step is negative: three rows with a step of -120 lie
    // at 120, 0 and -120 from the middle.
    for (int row = 0; row < count.y; ++row)
        for (int column = 0; column < count.x; ++column)
            add(middle.x + (column - (count.x - 1) / 2) * step.x,
                middle.y + (row - (count.y - 1) / 2) * step.y, 0);
}

// Goes straight to `places` and not through `add`, so "mirror" and "weave" don't change it.
void DrawCloud(Words& words, std::vector<Place>& places, float size) {
    const Vec2 place = words.Pair(',', "a place");
    // A cloud hides as much as four cards, so it is drawn smaller than they are.
    places.push_back({place.x, place.y, 0, size * 0.6f, true});
}

// Makes cards as large as the board allows, and no larger than they are drawn; scroll levels fit their height
// and begin at the left.
void FitToBoard(std::vector<Place>& places) {
    // Needs at least one place; DrawShape makes sure of that before the call.
    Vec2 lowest = Corners(places[0])[0], highest = lowest;
    float size = 0;
    for (const Place& place : places) {
        size = std::max(size, place.size);
        for (const Vec2 corner : Corners(place)) {
            lowest = {std::min(lowest.x, corner.x), std::min(lowest.y, corner.y)};
            highest = {std::max(highest.x, corner.x), std::max(highest.y, corner.y)};
        }
    }
    const Vec2 extent = highest - lowest;
    // Measured as drawn, before any scaling: a shape wider than 1680, one and a half boards,
    // scrolls.
    const bool scrolls = extent.x > 1.5f * 2 * BoardHalfWidth;
    // `size` is the largest of all places, so none ends up above 1. A shape 1400 wide and 900 high
    // with cards of size 1 could keep its size for the height, but its width brings the factor
    // down to 1120 / 1400 = 0.8.
    const float largest = std::min(1 / size, 2 * BoardHalfHeight / extent.y);
    const float factor = scrolls ? largest : std::min(largest, 2 * BoardHalfWidth / extent.x);
    const Vec2 middle = (lowest + highest) * 0.5f;
    // Puts the left edge of a scroll level exactly on -BoardHalfWidth and centres other shapes.
    const float left = scrolls ? -BoardHalfWidth - lowest.x * factor : -middle.x * factor;
    for (Place& place : places) {
        place.x = place.x * factor + left;
        place.y = (place.y - middle.y) * factor;
        place.size *= factor;
    }
}

}  // namespace

std::vector<Place> DrawShape(const std::vector<std::string>& strokes) {
    std::vector<Place> places;
    // Outlives the single stroke: a "size" holds for the strokes after it until the next one.
    float size = 1;
    for (const std::string& stroke : strokes) {
        Words words(stroke);
        // Read in this order, so "weave mirror" is refused as an unknown stroke.
        const bool mirrored = words.Take("mirror"), woven = words.Take("weave");
        std::vector<Place> above;
        int index = 0;
        const Add add = [&](float x, float y, float angle) {
            if (places.size() + above.size() > MostCards) words.Fail(Fmt("at most {0} cards", MostCards));
            // Odd cards wait in `above` until the stroke is done, so five cards are laid as 0, 2,
            // 4, 1, 3. The index counts cards before mirroring, which makes both sides weave
            // alike.
            std::vector<Place>& layer = woven && index++ % 2 ? above : places;
            layer.push_back({x, y, angle, size});
            if (mirrored) layer.push_back({-x, y, -angle, size});
        };
        if (words.Take("size"))
            size = words.Number("a size");
        else if (words.Take("cloud"))
            DrawCloud(words, places, size);
        else if (words.Take("line"))
            DrawLine(words, add);
        else if (words.Take("arc"))
            DrawArc(words, add);
        else if (words.Take("peak"))
            DrawPeak(words, add);
        else if (words.Take("grid"))
            DrawGrid(words, add);
        else
            words.Fail("size, line, arc, peak or grid");
        words.End();
        places.insert(places.end(), above.begin(), above.end());
    }
    if (places.empty()) throw std::runtime_error("its shape has no cards");
    FitToBoard(places);
    return places;
}

std::vector<Vec2> Corners(const Place& place) {
    std::vector<Vec2> corners;
    const float cosine = std::cos(Radians(place.angle)), sine = std::sin(Radians(place.angle));
    // Goes round the card counter-clockwise from its lower left. CoveredShare needs neighbouring
    // corners to follow each other, both for its two triangles and for the outline it clips to.
    for (const Vec2 side : {Vec2{-1, -1}, Vec2{1, -1}, Vec2{1, 1}, Vec2{-1, 1}}) {
        const Vec2 corner = side * place.Extent() * 0.5f;
        corners.push_back(
            {place.x + corner.x * cosine - corner.y * sine, place.y + corner.x * sine + corner.y * cosine});
    }
    return corners;
}

float CoveredShare(const Place& below, const Place& above) {
    // Half of both diagonals: cards whose middles are farther apart can't touch, which saves the
    // clipping.
    const float reach = (below.Extent().Length() + above.Extent().Length()) / 2;
    if (std::hypot(below.x - above.x, below.y - above.y) > reach) return 0;
    const std::vector<Vec2> card = Corners(below);
    Mesh mesh;
    for (const int corner : {0, 1, 2, 0, 2, 3}) mesh.vertices.push_back({card[corner], {}, {}});
    Clip(mesh, Corners(above));
    float area = 0;
    // Clipping may leave more triangles than the two it began with. Each adds half the cross
    // product of two sides, without sign, so the direction of its corners doesn't matter. An
    // upright card shifted by 95, half its width, over an equal one covers 0.5.
    for (size_t i = 0; i + 2 < mesh.vertices.size(); i += 3) {
        const Vec2 a = mesh.vertices[i + 1].position - mesh.vertices[i].position;
        const Vec2 b = mesh.vertices[i + 2].position - mesh.vertices[i].position;
        area += std::abs(a.x * b.y - a.y * b.x) / 2;
    }
    return area / (below.Extent().x * below.Extent().y);
}

}  // namespace Tools

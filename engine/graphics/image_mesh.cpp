/*
 * Builds the triangles for pictures, rectangles with holes, and effects laid over pictures.
 * ImageMesh lays out a rectangle, whole or in nine slices, and then cuts it to the fill amount;
 * the other entry points add a turned picture, surround a hole, sweep a light or dissolve a mesh.
 * Much of the shaping is done by building too much and clipping it in place, so code that needs
 * the original again works on a copy. Positions grow upwards while texture rows grow downwards,
 * which is why the two are paired crosswise.
 */
#include "engine/graphics/image_mesh.h"

#include <array>
#include <numbers>

#include "engine/graphics/clip.h"

namespace Engine {
namespace {

// The lower corners take uv.Top(), the larger v, because v runs downwards.
void AddRect(Mesh& mesh, const Rect& r, const Rect& uv, Color color) {
    mesh.AddQuad({{r.x, r.y}, color, {uv.x, uv.Top()}}, {{r.x, r.Top()}, color, {uv.x, uv.y}},
                 {{r.Right(), r.Top()}, color, {uv.Right(), uv.y}},
                 {{r.Right(), r.y}, color, {uv.Right(), uv.Top()}});
}

// Corners are paired by index, so both outlines need the same number of them in the same order.
// The last one joins up with the first.
void AddRing(Mesh& mesh, std::span<const Vec2> inner, std::span<const Vec2> outer, Color innerColor,
             Color outerColor) {
    for (size_t i = 0; i < inner.size(); ++i) {
        const size_t next = (i + 1) % inner.size();
        mesh.AddQuad({inner[i], innerColor, {}}, {outer[i], outerColor, {}}, {outer[next], outerColor, {}},
                     {inner[next], innerColor, {}});
    }
}

// The smaller ratio wins, so the picture fits both ways and is centred: a 200 by 200 picture in
// 100 by 50 is scaled by 0.25 to 50 by 50. A picture without a size takes the whole rectangle.
Rect FitInto(const Rect& rect, Vec2 size) {
    if (size.x <= 0 || size.y <= 0) return rect;
    const Vec2 fit = size * std::min(rect.width / size.x, rect.height / size.y);
    return {rect.Center().x - fit.x / 2, rect.Center().y - fit.y / 2, fit.x, fit.y};
}

// Where the cuts of a sliced picture lie along one side: in the rectangle, and in the picture.
struct Slices {
    std::array<float, 4> place, part;

    // Only the places shrink, never the parts of the picture. With length 100, picture length 40
    // and borders of 10, the cuts lie at 0, 10, 90, 100 and at 0, 0.25, 0.75, 1.
    Slices(float length, float pictureLength, float first, float last, float shrink) {
        place = {0, first * shrink, length - last * shrink, length};
        part = {0, first / pictureLength, 1 - last / pictureLength, 1};
    }
};

void AddSliced(Mesh& mesh, const Rect& rect, const Sprite& sprite, Color color) {
    const Border& border = sprite.border;
    // Borders that don't fit shrink, both ways alike: round corners stay round.
    const float shrink = std::min({1.0f, rect.width / std::max(border.left + border.right, 1e-3f),
                                   rect.height / std::max(border.top + border.bottom, 1e-3f)});
    const Slices across(rect.width, sprite.size.x, border.left, border.right, shrink);
    const Slices down(rect.height, sprite.size.y, border.top, border.bottom, shrink);
    const Rect& uv = sprite.uv;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const float width = across.place[column + 1] - across.place[column];
            const float height = down.place[row + 1] - down.place[row];
            if (width <= 0 || height <= 0) continue;
            const Rect part{uv.x + uv.width * across.part[column], uv.y + uv.height * down.part[row],
                            uv.width * (across.part[column + 1] - across.part[column]),
                            uv.height * (down.part[row + 1] - down.part[row])};
            // Rows are counted from the top, but a rectangle starts at its bottom, so the lower
            // cut gives y.
            AddRect(mesh, {rect.x + across.place[column], rect.Top() - down.place[row + 1], width, height},
                    part, color);
        }
    }
}

// Where a ray from the middle leaves the rectangle; a turn of 1/8 leads to a corner whatever its shape.
Vec2 OnEdge(const Rect& rect, float turn) {
    const float angle = turn * 2 * std::numbers::pi_v<float>;
    const Vec2 ray{std::cos(angle), std::sin(angle)};
    // Stretches the ray until its longer part is 0.5, half a side. At 1/8 turn both parts become
    // 0.5, which is the upper right corner.
    const float reach = 0.5f / std::max(std::abs(ray.x), std::abs(ray.y));
    return rect.Center() + ray * rect.Size() * reach;
}

// Sectors of at most an eighth turn, so that each is a triangle.
Mesh FillRadially(const Mesh& whole, const Rect& rect, const ImageStyle& style) {
    // In the order of FillOrigin, as turns counted from the right towards the top: Left is half a
    // turn, Bottom three quarters.
    const float start = std::array{0.5f, 0.75f, 0.0f, 0.25f}[int(style.fillOrigin)];
    const float direction = style.clockwise ? -1 : 1;
    Mesh result{whole.texture, whole.additive, {}};
    // Sectors start at a quarter turn, so every corner falls on a border between two of them and
    // none is cut off. An amount of 0.3 gives two full sectors and one of 0.05.
    for (float from = 0; from < style.fillAmount; from += 0.125f) {
        const float to = std::min(from + 0.125f, style.fillAmount);
        Mesh part = whole;
        Clip(part, Polygon{rect.Center(), OnEdge(rect, start + direction * from),
                           OnEdge(rect, start + direction * to)});
        result.vertices.insert(result.vertices.end(), part.vertices.begin(), part.vertices.end());
    }
    return result;
}

void Fill(Mesh& mesh, const Rect& rect, const ImageStyle& style) {
    const float amount = std::clamp(style.fillAmount, 0.0f, 1.0f);
    // Amounts of 1 and more end here, so FillRadially never goes round twice; a negative one gives
    // it no sectors.
    if (amount == 1) return;
    if (style.fillMethod == FillMethod::Radial360) {
        mesh = FillRadially(mesh, rect, style);
        return;
    }
    // The kept part begins at the left or bottom unless the origin is the opposite side. With a
    // width of 200, an amount of 0.25 and Right, it is the last 50.
    Rect kept = rect;
    if (style.fillMethod == FillMethod::Horizontal) {
        kept.width *= amount;
        if (style.fillOrigin == FillOrigin::Right) kept.x = rect.Right() - kept.width;
    } else {
        kept.height *= amount;
        if (style.fillOrigin == FillOrigin::Top) kept.y = rect.Top() - kept.height;
    }
    Clip(mesh, Corners(kept));
}

// A hash, not a random number: the same grid point gives the same value from 0 to 1 each time, so
// a pattern stands still between frames.
float Noise(int x, int y) {
    uint32_t n = uint32_t(x) * 0x8da6b343u ^ uint32_t(y) * 0xd8163841u;
    n = (n ^ n >> 13) * 0x5bd1e995u;
    return float((n ^ n >> 15) & 0xffff) / 0xffff;
}

// Blends the four grid points around p. At (2.25, 3.5) each row is a quarter of the way from x 2
// to 3, and the two rows count equally. Rounding down keeps this right for negative positions too.
float SmoothNoise(Vec2 p) {
    const float x = std::floor(p.x), y = std::floor(p.y);
    const auto row = [&](int dy) {
        return std::lerp(Noise(int(x), int(y) + dy), Noise(int(x) + 1, int(y) + dy), p.x - x);
    };
    return std::lerp(row(0), row(1), p.y - y);
}

// Splits the longest side until all are short.
void AddFine(std::vector<Vertex>& out, const Vertex& a, const Vertex& b, const Vertex& c, float longest) {
    const float ab = (b.position - a.position).Length(), bc = (c.position - b.position).Length(),
                ca = (a.position - c.position).Length();
    // Renames the corners so that ab is the longest side, keeping their order round the triangle.
    if (bc > ab && bc >= ca) return AddFine(out, b, c, a, longest);
    if (ca > ab && ca > bc) return AddFine(out, c, a, b, longest);
    if (ab <= longest) {
        out.insert(out.end(), {a, b, c});
        return;
    }
    const Vertex middle{Lerp(a.position, b.position, 0.5f), Lerp(a.color, b.color, 0.5f),
                        Lerp(a.uv, b.uv, 0.5f)};
    // The corners must not lie in `out`, as they are still read after it has grown.
    AddFine(out, a, middle, c, longest);
    AddFine(out, middle, b, c, longest);
}

}  // namespace

Mesh ImageMesh(const Rect& rect, const Sprite* sprite, const ImageStyle& style) {
    Mesh mesh;
    if (rect.width <= 0 || rect.height <= 0) return mesh;
    if (sprite) mesh.texture = sprite->texture;
    const Rect area = sprite && style.preserveAspect ? FitInto(rect, sprite->size) : rect;

    // A filled picture with borders is sliced first and cut afterwards, so the cut doesn't squeeze
    // its borders.
    if (sprite && style.type != ImageType::Simple && sprite->border != Border{})
        AddSliced(mesh, area, *sprite, style.color);
    else
        AddRect(mesh, area, sprite ? sprite->uv : Rect{0, 0, 1, 1}, style.color);
    // Measured on the fitted area, so that half an amount is half of the visible picture.
    if (style.type == ImageType::Filled) Fill(mesh, area, style);
    return mesh;
}

void AddPicture(std::vector<Mesh>& meshes, const Sprite& sprite, Vec2 middle, Vec2 right, Vec2 up,
                Color color, bool additive) {
    // Only the last mesh is looked at: joining an earlier one would draw the picture below the
    // meshes in between.
    if (meshes.empty() || meshes.back().texture != sprite.texture || meshes.back().additive != additive)
        meshes.push_back({sprite.texture, additive, {}});
    const Rect& uv = sprite.uv;
    meshes.back().AddQuad({middle - right - up, color, {uv.x, uv.Top()}},
                          {middle - right + up, color, {uv.x, uv.y}},
                          {middle + right + up, color, {uv.Right(), uv.y}},
                          {middle + right - up, color, {uv.Right(), uv.Top()}});
}

Mesh HoleMesh(const Rect& rect, std::span<const Vec2> hole, Color color, float softness) {
    Mesh mesh;
    const Polygon edge = Grown(hole, softness);
    // The rings need a partner for each corner. When growing changes their number, or there is no
    // hole, the whole rectangle is covered.
    if (edge.size() != hole.size() || hole.empty()) {
        AddRect(mesh, rect, {}, color);
        return mesh;
    }
    // Far enough out to pass the rectangle's corners on every side, wherever the hole lies; the
    // clip then removes the excess.
    const float farAway = 2 * (rect.width + rect.height) + (rect.Center() - hole[0]).Length();
    if (softness > 0) AddRing(mesh, hole, edge, color.WithAlpha(0), color);
    AddRing(mesh, edge, Grown(hole, farAway), color, color);
    Clip(mesh, Corners(rect));
    return mesh;
}

Mesh ShineMesh(const Mesh& picture, const Rect& area, float progress, float width, Color color) {
    Mesh shine{picture.texture, true, {}};
    const float slant = area.height * 0.35f;
    // The extra slant and width at both ends keep the leaning band outside. For an area from 0 to
    // 200, 100 high, and a width of 120, the middle runs from -155 to 355.
    const float middle = std::lerp(area.x - slant - width, area.Right() + slant + width, progress);
    // The light peaks along the middle line and fades to both sides. Colours blend evenly within a
    // triangle, so the peak needs vertices of its own, which clipping each half at that line
    // provides.
    for (const float side : {-1.0f, 1.0f}) {
        const float edge = middle + side * width / 2;
        Mesh half = picture;
        Clip(half, Polygon{{middle - slant, area.y},
                           {middle + slant, area.Top()},
                           {edge + slant, area.Top()},
                           {edge - slant, area.y}});
        for (Vertex& v : half.vertices) {
            // From -1 at the bottom to 1 at the top, to follow the same slant as the clip. The
            // area's height and the band's width are divisors and must not be zero.
            const float height = (v.position.y - area.y) / area.height * 2 - 1;
            const float distance = std::abs(v.position.x - slant * height - middle) / (width / 2);
            v.color = color.WithAlpha(color.a * v.color.a * std::max(0.0f, 1 - distance));
        }
        shine.vertices.insert(shine.vertices.end(), half.vertices.begin(), half.vertices.end());
    }
    return shine;
}

void Dissolve(Mesh& picture, float progress) {
    if (progress <= 0) return;
    if (progress >= 1) return picture.vertices.clear();
    constexpr float patch = 18, softness = 0.25f;
    std::vector<Vertex> fine;
    // Opacity is set at vertices only, so triangles have to be smaller than a patch for the
    // pattern to show.
    for (size_t i = 0; i + 2 < picture.vertices.size(); i += 3)
        AddFine(fine, picture.vertices[i], picture.vertices[i + 1], picture.vertices[i + 2], patch / 2);
    for (Vertex& v : fine) {
        // The threshold rises from -0.25, where even noise 0 stays opaque, to 1, where nothing
        // does. At progress 0.6 it is 0.5: noise 0.5625 leaves 0.0625, a quarter of the softness,
        // so a quarter of the opacity.
        const float left = SmoothNoise(v.position * (1 / patch)) - std::lerp(-softness, 1.0f, progress);
        v.color.a *= std::clamp(left / softness, 0.0f, 1.0f);
    }
    picture.vertices = std::move(fine);
}

}  // namespace Engine

/*
 * Packs drawn glyphs into large shared textures and remembers where each one went. GetGlyph looks
 * in its map first; on a miss it has the font draw the glyph, and Store copies the image into the
 * last page, or into a new one when that is full. Map entries and pages stay at their addresses as
 * more are added, so references and texture pointers handed out remain valid.
 */
#include "engine/graphics/glyph_cache.h"

#include <map>
#include <memory>
#include <tuple>

#include "engine/graphics/texture.h"

namespace Engine {
namespace {

constexpr int side = 1024, gap = 2;

struct Page {
    Texture texture{Pixels(side, side)};
    int x = gap, y = gap, rowHeight = 0;

    // Rows from the top; false when nothing of this size fits any more.
    bool Take(int width, int height) {
        if (x + width + gap > side) {
            x = gap;
            y += rowHeight + gap;
            rowHeight = 0;
        }
        if (y + height + gap > side) return false;
        rowHeight = std::max(rowHeight, height);
        return true;
    }
};

std::vector<std::unique_ptr<Page>>& Pages() {
    static std::vector<std::unique_ptr<Page>> pages;
    return pages;
}

CachedGlyph Store(const Font::Image& image) {
    const int width = image.pixels.width, height = image.pixels.height;
    // The limit of 1020 a side is what an empty page can hold, so the second Take below cannot
    // fail.
    if (width <= 0 || height <= 0 || std::max(width, height) > side - 2 * gap) return {};
    if (Pages().empty() || !Pages().back()->Take(width, height)) {
        Pages().push_back(std::make_unique<Page>());
        Pages().back()->Take(width, height);
    }
    Page& page = *Pages().back();
    page.texture.Write(page.x, page.y, image.pixels);
    const float unit = 1.0f / side;
    const CachedGlyph glyph{&page.texture,
                            {float(image.left), float(image.top - height), float(width), float(height)},
                            {page.x * unit, page.y * unit, width * unit, height * unit}};
    page.x += width + gap;
    return glyph;
}

}  // namespace

const CachedGlyph& GetGlyph(const Font::Glyph& glyph, const Font::Brush& brush) {
    static std::map<std::tuple<const Font*, uint32_t, Font::Brush>, CachedGlyph> glyphs;
    const auto key = std::tuple(glyph.font, glyph.index, brush);
    const auto known = glyphs.find(key);
    if (known != glyphs.end()) return known->second;
    // The right side runs first: if drawing throws, no empty entry is left behind.
    return glyphs[key] = Store(glyph.font->Draw(glyph.index, brush));
}

}  // namespace Engine

/*
 * Finds fonts with Fontconfig, shapes text with HarfBuzz and draws single glyphs with FreeType.
 * ShapeText splits a text into runs that share a font and gets one glyph per character from
 * Font::Shape, so the result lines up with the text. Font::Draw later turns a glyph's index into
 * an image. Fonts are opened at first use and then kept, which keeps the font pointers inside
 * glyphs usable.
 */
#include "engine/graphics/font.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

namespace Engine {
namespace {

FT_Library FreeType() {
    // Runs once, at the first call. If it throws, the variable stays unset and the next call tries
    // again.
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) throw std::runtime_error("The font library cannot be started.");
        return made;
    }();
    return library;
}

struct FontFile {
    std::string path;
    int index = 0;
};

FontFile FindFont(const std::string& family, bool bold, const std::string& package) {
    FcPattern* wanted = FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, family.c_str(), FC_WEIGHT,
                                       FcTypeInteger, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_MEDIUM, nullptr);
    FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result;
    FcPattern* found = FcFontMatch(nullptr, wanted, &result);
    FontFile file;
    FcChar8 *path = nullptr, *itsFamily = nullptr;
    bool fits = found && FcPatternGetString(found, FC_FILE, 0, &path) == FcResultMatch;
    // The path belongs to the found pattern and has to be copied before that is destroyed.
    if (fits) file.path = reinterpret_cast<char*>(path);
    if (fits) FcPatternGetInteger(found, FC_INDEX, 0, &file.index);
    // Fontconfig answers with the nearest font it has when the family isn't installed, so the name
    // is compared to notice a substitute.
    fits = fits && FcPatternGetString(found, FC_FAMILY, 0, &itsFamily) == FcResultMatch &&
           reinterpret_cast<char*>(itsFamily) == family;
    FcPatternDestroy(wanted);
    if (found) FcPatternDestroy(found);
    if (!fits)
        throw std::runtime_error("The font " + family + " is missing. Please install the package " + package +
                                 ".");
    return file;
}

// Three passes of a running mean come close to a soft lens.
void Blur(std::vector<uint8_t>& coverage, int width, int height, int radius) {
    std::vector<uint8_t> line;
    const auto smooth = [&](uint8_t* first, int count, int step) {
        // The mean is written over its own source, so it is taken from a copy of the line.
        line.resize(count);
        for (int i = 0; i < count; ++i) line[i] = first[i * step];
        int sum = 0;
        for (int i = -radius; i < count; ++i) {
            if (i + radius < count) sum += line[i + radius];
            if (i - radius - 1 >= 0) sum -= line[i - radius - 1];
            if (i >= 0) first[i * step] = uint8_t(sum / (2 * radius + 1));
        }
    };
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < height; ++y) smooth(&coverage[size_t(y) * width], width, 1);
        for (int x = 0; x < width; ++x) smooth(&coverage[x], height, width);
    }
}

Font::Image ToImage(const FT_BitmapGlyph glyph, int blur) {
    const FT_Bitmap& bitmap = glyph->bitmap;
    // Each of the three passes spreads the glyph by `blur` pixels, so a blur of 2 needs 6 more on
    // every side.
    const int margin = 3 * blur, width = int(bitmap.width) + 2 * margin,
              height = int(bitmap.rows) + 2 * margin;
    std::vector<uint8_t> coverage(size_t(width) * height);
    for (int y = 0; y < int(bitmap.rows); ++y)
        std::copy_n(bitmap.buffer + y * bitmap.pitch, bitmap.width,
                    &coverage[size_t(y + margin) * width + margin]);
    if (blur > 0 && !coverage.empty()) Blur(coverage, width, height, blur);

    // The image grew by the margin to the left and upwards, so its offset moves along and the
    // glyph stays where it was.
    Font::Image image{Pixels(width, height), glyph->left - margin, glyph->top + margin};
    // The same coverage in all four channels is white with premultiplied alpha.
    for (size_t i = 0; i < coverage.size(); ++i) std::fill_n(&image.pixels.rgba[i * 4], 4, coverage[i]);
    image.pixels.premultiplied = true;
    return image;
}

}  // namespace

// Releases whichever handles were set. That also covers a constructor that throws halfway, since
// this member is complete by then and gets destroyed.
struct Font::Handles {
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    float unitsPerSize = 1000;

    ~Handles() {
        if (shaper) hb_font_destroy(shaper);
        if (face) FT_Done_Face(face);
    }
};

Font::Font(const std::string& family, bool bold, float rounding, const std::string& package)
    : handles(std::make_unique<Handles>()), rounding(rounding) {
    const FontFile file = FindFont(family, bold, package);
    if (FT_New_Face(FreeType(), file.path.c_str(), file.index, &handles->face))
        throw std::runtime_error("The font " + file.path + " cannot be read.");
    // HarfBuzz opens the file by itself, apart from the FreeType face, so the sizes set in Draw
    // don't disturb shaping.
    hb_blob_t* blob = hb_blob_create_from_file(file.path.c_str());
    hb_face_t* face = hb_face_create(blob, file.index);
    handles->shaper = hb_font_create(face);
    handles->unitsPerSize = float(hb_face_get_upem(face));
    // The shaper holds its own references to face and blob; these two calls only give up the local
    // ones.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
}

// Stands here because the unique_ptr can destroy Handles only where that type is complete.
Font::~Font() = default;

bool Font::Has(char32_t character) const {
    return FT_Get_Char_Index(handles->face, character) != 0;
}

// Signs that only direct others are hidden, though fonts draw them.
bool Font::Shows(char32_t character) const {
    if (hb_unicode_general_category(hb_unicode_funcs_get_default(), character) ==
        HB_UNICODE_GENERAL_CATEGORY_FORMAT)
        return false;
    const FT_UInt index = FT_Get_Char_Index(handles->face, character);
    // Loading without scale needs no size to be set. A glyph without outline points, such as a
    // space, counts as not shown.
    return index != 0 && !FT_Load_Glyph(handles->face, index, FT_LOAD_NO_SCALE) &&
           handles->face->glyph->outline.n_points > 0;
}

std::vector<Font::Glyph> Font::Shape(std::u32string_view text) const {
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_codepoints(buffer, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()), 0,
                             int(text.size()));
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    // Fills in only what is still unset, such as the script, so the direction set before it stays.
    hb_buffer_guess_segment_properties(buffer);
    // Ligatures are switched off over the whole text, so that letters keep glyphs of their own.
    const hb_feature_t features[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)},
                                     {HB_TAG('c', 'l', 'i', 'g'), 0, 0, unsigned(-1)}};
    hb_shape(handles->shaper, buffer, features, 2);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    // One entry per character. A character that was merged into another's cluster keeps index 0
    // and advance 0.
    std::vector<Glyph> glyphs(text.size(), Glyph{this, 0, 0});
    // A cluster is the position of its character in the text. Going backwards leaves the first
    // glyph's index in place when several share a cluster, while their advances add up. Advances
    // are in font units: 600 of 1000 becomes 0.6 of the size.
    for (unsigned i = count; i-- > 0;) {
        Glyph& glyph = glyphs[infos[i].cluster];
        glyph.index = infos[i].codepoint;
        glyph.advance += positions[i].x_advance / handles->unitsPerSize;
    }
    hb_buffer_destroy(buffer);
    return glyphs;
}

Font::Image Font::Draw(uint32_t index, const Brush& brush) const {
    const FT_Face face = handles->face;
    // FreeType counts in 64ths of a point, and at 72 dpi a point is a pixel, so size 20 is passed
    // as 1280.
    FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(brush.size * 64)), 72, 72);
    FT_Glyph glyph = nullptr;
    // The stroker needs an outline, so bitmaps stored in the font are refused. FT_Get_Glyph makes
    // a copy that must be released below.
    if (FT_Load_Glyph(face, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) ||
        FT_Get_Glyph(face->glyph, &glyph))
        return {};

    // Rounding grows with the size while the outline is added as it is: 0.016 at size 50 with an
    // outline of 2 gives 2.8 pixels.
    const float growth = rounding * brush.size + brush.outline;
    if (growth > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(FreeType(), &stroker);
        FT_Stroker_Set(stroker, FT_Fixed(growth * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                       0);
        // Takes the outer border, which is the filled shape made larger, and puts it in place of
        // the old glyph, which is freed.
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    Image image;
    // A third of the blur goes to each of the three passes: 6 becomes a radius of 2. If rendering
    // fails, the image stays empty and the glyph is still released.
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true))
        image = ToImage(reinterpret_cast<FT_BitmapGlyph>(glyph), int(std::lround(brush.blur / 3)));
    FT_Done_Glyph(glyph);
    return image;
}

namespace {

std::string hanFamily = "Noto Sans CJK SC";

const Font& Use(const std::string& family, bool bold, float rounding, const std::string& package) {
    // The key is family and weight, so `rounding` and `package` count only when a font is first
    // opened. The pointers keep each font at one address, which ShapeText compares.
    static std::map<std::pair<std::string, bool>, std::unique_ptr<Font>> fonts;
    auto& font = fonts[{family, bold}];
    if (!font) font = std::make_unique<Font>(family, bold, rounding, package);
    return *font;
}

// Tries the fonts in turn and ends with the Han font without asking whether it has the character.
// Control characters stay with the first font.
const Font& FontFor(char32_t character, bool bold) {
    const Font& latin = Use("Quicksand", bold, bold ? 0.018f : 0.016f, "fonts-quicksand");
    if (latin.Has(character) || character < ' ') return latin;
    const Font& wide = Use("Noto Sans", bold, bold ? 0.008f : 0.014f, "fonts-noto-core");
    if (wide.Has(character)) return wide;
    return Use(hanFamily, bold, bold ? 0.008f : 0.014f, "fonts-noto-cjk");
}

}  // namespace

std::vector<Font::Glyph> ShapeText(std::u32string_view text, bool bold) {
    std::vector<Font::Glyph> glyphs;
    for (size_t start = 0; start < text.size();) {
        const Font& font = FontFor(text[start], bold);
        // Neighbours with the same font are shaped together, so that the shaper can fit them to
        // each other.
        size_t end = start + 1;
        while (end < text.size() && &FontFor(text[end], bold) == &font) ++end;
        const auto run = font.Shape(text.substr(start, end - start));
        glyphs.insert(glyphs.end(), run.begin(), run.end());
        start = end;
    }
    return glyphs;
}

bool CanShow(char32_t character) {
    constexpr char32_t wideSpace = 0x3000;
    // Spaces have no outline and would fail in Shows, so they are let through by name.
    return character == ' ' || character == wideSpace || FontFor(character, true).Shows(character);
}

void UseHanStyle(HanStyle style) {
    constexpr const char* families[] = {"Noto Sans CJK SC", "Noto Sans CJK TC", "Noto Sans CJK JP",
                                        "Noto Sans CJK KR"};
    // The style's number picks the family, so this list must follow the order of HanStyle. Glyphs
    // shaped before the change still point to the former font, which stays open.
    hanFamily = families[static_cast<size_t>(style)];
}

}  // namespace Engine

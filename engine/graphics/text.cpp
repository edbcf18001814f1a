/*
 * Lays out text in a rectangle and turns the result into textured quads. LayOutText reads colour
 * tags into one list of characters, shapes them, looks for a size that fits, breaks lines and
 * gives each character its place; MakeTextMeshes later builds quads from that layout. Lines are
 * index ranges into the character list, so the list must not change once they are taken. Breaking
 * works with widths in parts of the font size, which lets one shaped text be tried at many sizes
 * without shaping it again.
 */
#include "engine/graphics/text.h"

#include <optional>
#include <string>

#include "engine/basics/utf8.h"
#include "engine/graphics/glyph_cache.h"

namespace Engine {
namespace {

// A line of size 1. Its middle is that of the capital letters, so that text sits well in a button.
constexpr float ascent = 0.95f, lineHeight = 1.2f;

using Character = TextLayout::Character;

constexpr std::string_view openTag = "<color=", closeTag = "</color>";

struct OpenTag {
    Color color;
    size_t length;
};

// For "<color=red>" the bracket is at 10, so "red" goes to ParseColor and the length is 11.
// Whatever ParseColor rejects is no tag and stays in the text.
std::optional<OpenTag> ReadOpenTag(std::string_view text) {
    if (!text.starts_with(openTag)) return {};
    const size_t end = text.find('>');
    if (end == text.npos) return {};
    const auto color = ParseColor(text.substr(openTag.size(), end - openTag.size()));
    if (!color) return {};
    return OpenTag{*color, end + 1};
}

// Whether the tag that ends before `text` is closed in it, counting those nested inside.
bool IsClosedIn(std::string_view text) {
    // The depth starts at 1 for the tag already read. In "a<color=red>b</color>" it goes to 2 and
    // back to 1, so the outer tag is not closed.
    for (int depth = 1; !text.empty(); text.remove_prefix(1)) {
        if (ReadOpenTag(text)) ++depth;
        if (text.starts_with(closeTag) && --depth == 0) return true;
    }
    return false;
}

// Colours form a stack with the style's own at the bottom, which is not popped. A tag without its
// end, or an end without its tag, is kept as visible text.
std::vector<Character> ReadTags(std::string_view text, const TextStyle& style) {
    std::vector<Character> characters;
    std::vector<Color> colors{style.color};
    while (!text.empty()) {
        const auto tag = style.tags ? ReadOpenTag(text) : std::nullopt;
        if (tag && IsClosedIn(text.substr(tag->length))) {
            // The style's alpha also applies to tagged text, so a text that fades does so as a
            // whole: a full red at style alpha 0.5 gets 0.5.
            colors.push_back(tag->color.WithAlpha(tag->color.a * style.color.a));
            text.remove_prefix(tag->length);
        } else if (colors.size() > 1 && text.starts_with(closeTag)) {
            colors.pop_back();
            text.remove_prefix(closeTag.size());
        } else {
            const char32_t code = TakeCodePoint(text);
            // Dropping the carriage return leaves a Windows line end as a single break.
            if (code != '\r') characters.push_back({code, colors.back(), {}, {}, 0});
        }
    }
    return characters;
}

std::vector<Character> Shape(std::string_view text, const TextStyle& style) {
    std::vector<Character> characters = ReadTags(text, style);
    std::u32string codes;
    // Control characters are shaped as blanks rather than left out, so that glyph i still belongs
    // to character i.
    for (const Character& c : characters) codes += c.code < ' ' ? U' ' : c.code;
    const auto glyphs = ShapeText(codes, style.bold);
    for (size_t i = 0; i < characters.size(); ++i) {
        characters[i].glyph = glyphs[i];
        // The line break stays in the list, to have a place for the caret, but takes no width.
        if (characters[i].code == '\n') characters[i].glyph.advance = 0;
    }
    return characters;
}

bool Contains(std::u32string_view set, char32_t c) {
    return set.find(c) != set.npos;
}

// Han characters and kana; Korean breaks at spaces.
bool IsIdeographic(char32_t c) {
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0);
}

// Needs i to be at least 1. The bans come before the permissions, so a closing mark does not start
// a line even after a Han character. A break after a blank leaves that blank at the end of the
// upper line.
bool MayBreakBefore(const std::vector<Character>& text, size_t i) {
    const char32_t a = text[i - 1].code, b = text[i].code;
    if (Contains(U"、。，．・：；！？）」』】〉》〕ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々…!?:;,.)”’»%", b))
        return false;
    if (Contains(U"（「『【〈《〔“‘«(", a)) return false;
    const bool isFrenchQuote = a == ' ' && i > 1 && text[i - 2].code == U'«';
    if (isFrenchQuote) return false;
    // "well-known" may break after its hyphen, but "-5" stays together.
    const bool afterHyphen = a == '-' && !(b >= '0' && b <= '9');
    return a == ' ' || afterHyphen || IsIdeographic(a) || IsIdeographic(b);
}

bool IsBetween(char32_t c, char32_t first, char32_t last) {
    return c >= first && c <= last;
}

bool IsHiragana(char32_t c) {
    return IsBetween(c, 0x3041, 0x309F);
}

bool IsKatakana(char32_t c) {
    return IsBetween(c, 0x30A1, 0x30FF);
}

bool IsHan(char32_t c) {
    return IsBetween(c, 0x4E00, 0x9FFF);
}

// Whether a line that ends before text[i] reads badly. Japanese has no spaces, but its phrases mostly begin
// with Han characters or katakana and go on in hiragana; a particle behind a noun ends one as well.
bool SplitsPhrase(const std::vector<Character>& text, size_t i, bool isJapanese) {
    const char32_t before = text[i - 1].code, after = text[i].code;
    // A number keeps its counter in Chinese as well, so this comes before the test for Japanese.
    if (IsBetween(before, '0', '9') && IsIdeographic(after)) return true;
    if (!isJapanese || Contains(U" 、。，：！？）」』…", before)) return false;
    if (IsHiragana(after)) {
        // In 本をよむ a break before よ is good, as を follows a noun. A break before む is bad: よ is no
        // such particle.
        const bool followsNoun = i > 1 && (IsHan(text[i - 2].code) || IsKatakana(text[i - 2].code));
        return !followsNoun || !Contains(U"をがはの", before);
    }
    return (IsKatakana(before) && IsKatakana(after)) || (IsHan(before) && IsHan(after));
}

// Kana decide it. A text of Han characters alone is treated as not Japanese, and its phrases are
// not looked for.
bool IsJapanese(const std::vector<Character>& text) {
    return std::any_of(text.begin(), text.end(),
                       [](const Character& c) { return IsHiragana(c.code) || IsKatakana(c.code); });
}

// The end is exclusive, and next is where the following line starts: one past the end when a line
// break lies between, else the same.
struct Line {
    size_t first = 0, end = 0, next = 0;
    float width = 0;  // without blanks at the end
    bool cutsWord = false, splitsPhrase = false;
};

// Lengths are in parts of the font size. A phrase stays whole unless that leaves most of the line empty.
Line TakeLine(const std::vector<Character>& text, size_t first, float longest, bool isJapanese) {
    Line atBreak, atPhrase;
    float width = 0, inked = 0;
    for (size_t i = first; i < text.size(); ++i) {
        if (text[i].code == '\n') return {first, i, i + 1, inked};
        if (i > first && MayBreakBefore(text, i)) {
            atBreak = {first, i, i, inked, false, SplitsPhrase(text, i, isJapanese)};
            if (!atBreak.splitsPhrase) atPhrase = atBreak;
        }
        width += text[i].glyph.advance;
        if (text[i].code == ' ') continue;
        // The three ways out go from best to worst: a break between phrases if its line fills more
        // than 30 percent, any permitted break, and at last a cut inside a word. The last one asks
        // for i > first, so each line takes at least one character and the loop moves on.
        if (width > longest && atPhrase.width > longest * 0.3f) return atPhrase;
        if (width > longest && atBreak.end > first) return atBreak;
        if (width > longest && i > first) return {first, i, i, inked, true};
        inked = width;
    }
    // Going one past the size ends the loop in BreakLines.
    return {first, text.size(), text.size() + 1, inked};
}

std::vector<Line> BreakLines(const std::vector<Character>& text, float longest) {
    const bool isJapanese = IsJapanese(text);
    std::vector<Line> lines;
    // Because of <=, an empty text still gives one line, and "a\n" gives two, the second empty.
    // Extent relies on there being at least one.
    for (size_t first = 0; first <= text.size(); first = lines.back().next)
        lines.push_back(TakeLine(text, first, longest, isJapanese));
    return lines;
}

// A width that was measured before must hold the same text again.
constexpr float tolerance = 0.01f;

std::vector<Line> BreakLines(const std::vector<Character>& text, const TextStyle& style, float size,
                             float width) {
    // Dividing by the size turns units into parts of the font size. Without wrapping only line
    // breaks in the text end a line.
    const float longest = style.wrap ? (width + tolerance) / size : std::numeric_limits<float>::infinity();
    return BreakLines(text, longest);
}

auto CountSplits(const std::vector<Line>& lines) {
    return std::count_if(lines.begin(), lines.end(), [](const Line& line) { return line.splitsPhrase; });
}

// Centred lines look best at equal lengths: the narrowest width that needs no more lines or splits.
std::vector<Line> Balance(const std::vector<Character>& text, std::vector<Line> lines) {
    float widest = 0;
    for (const Line& line : lines) widest = std::max(widest, line.width);
    // Halves the interval until it is within a fifth of the font size. Starting from a widest line
    // of 10, it tries 7.5 and then 6.25 or 8.75. Only accepted results replace the lines, so the
    // last good ones are returned.
    for (float narrow = widest / 2, wide = widest; wide - narrow > 0.2f;) {
        const float width = (narrow + wide) / 2;
        auto narrower = BreakLines(text, width);
        const bool cuts =
            std::any_of(narrower.begin(), narrower.end(), [](const Line& l) { return l.cutsWord; });
        if (cuts || narrower.size() > lines.size() || CountSplits(narrower) > CountSplits(lines)) {
            narrow = width;
        } else {
            wide = width;
            lines = std::move(narrower);
        }
    }
    return lines;
}

// The first line counts in full and each further one by the spacing: three lines at spacing 1 and
// size 20 are 1.2 * 3 * 20 = 72 high. An empty list would make the unsigned subtraction wrap
// around.
Vec2 Extent(const std::vector<Line>& lines, const TextStyle& style, float size) {
    float widest = 0;
    for (const Line& line : lines) widest = std::max(widest, line.width);
    return Vec2{widest, lineHeight * (1 + (lines.size() - 1) * style.lineSpacing)} * size;
}

bool Fits(const std::vector<Character>& text, const TextStyle& style, float size, const Rect& rect) {
    const auto lines = BreakLines(text, style, size, rect.width);
    for (const Line& line : lines)
        if (line.cutsWord) return false;
    const Vec2 extent = Extent(lines, style, size);
    return extent.x <= rect.width + tolerance && extent.y <= rect.height + tolerance;
}

float BestSize(const std::vector<Character>& text, const TextStyle& style, const Rect& rect) {
    if (!style.bestFit || Fits(text, style, style.size, rect)) return style.size;
    // Searches between the least size and the wanted one: for 20 and 40 it tries 30, then 35 if
    // that fits. It returns the lower bound, less than or equal to half a unit below one that
    // failed. The least size itself is not tested and is the answer when nothing larger fits.
    float fitting = std::min(style.minSize, style.size), tooLarge = style.size;
    while (tooLarge - fitting > 0.5f) {
        const float size = (fitting + tooLarge) / 2;
        (Fits(text, style, size, rect) ? fitting : tooLarge) = size;
    }
    return fitting;
}

float Aligned(HorizontalAlign align, const Rect& rect, float width) {
    if (align == HorizontalAlign::Left) return rect.x;
    return align == HorizontalAlign::Right ? rect.Right() - width : rect.Center().x - width / 2;
}

// Gives the upper edge of the text block, as y grows upwards and lines are set from the top down.
float AlignedTop(VerticalAlign align, const Rect& rect, float height) {
    if (align == VerticalAlign::Top) return rect.Top();
    return align == VerticalAlign::Bottom ? rect.y + height : rect.Center().y + height / 2;
}

void Add(std::vector<Mesh>& meshes, const CachedGlyph& glyph, Vec2 origin, float unitsPerPixel, Color color) {
    if (!glyph.texture) return;
    // Neighbouring glyphs from the same texture share a mesh, which keeps the number of runs small
    // while the order of the glyphs is kept.
    if (meshes.empty() || meshes.back().texture != glyph.texture)
        meshes.push_back({glyph.texture, false, {}});
    const Vec2 low = origin + glyph.place.Min() * unitsPerPixel,
               high = origin + glyph.place.Max() * unitsPerPixel;
    const Rect& uv = glyph.uv;
    // The lower corners take uv.Top(), the larger v, since v grows downwards while y grows
    // upwards.
    meshes.back().AddQuad({low, color, {uv.x, uv.Top()}}, {{low.x, high.y}, color, {uv.x, uv.y}},
                          {high, color, {uv.Right(), uv.y}},
                          {{high.x, low.y}, color, {uv.Right(), uv.Top()}});
}

}  // namespace

// An index behind the last character gives the pen's place after it, which is also the answer for
// an empty text.
Vec2 TextLayout::Caret(size_t index) const {
    return index < characters.size() ? characters[index].position : end;
}

TextLayout LayOutText(std::string_view text, const TextStyle& style, const Rect& rect) {
    TextLayout layout;
    layout.characters = Shape(text, style);
    const float size = layout.size = BestSize(layout.characters, style, rect);
    auto lines = BreakLines(layout.characters, style, size, rect.width);
    // A single line has nothing to balance, and at the left or right edge full lines are wanted.
    // Balancing keeps the size that was chosen before.
    if (lines.size() > 1 && style.horizontal == HorizontalAlign::Center)
        lines = Balance(layout.characters, std::move(lines));
    layout.extent = Extent(lines, style, size);
    layout.lines = int(lines.size());

    // The pen runs along the baseline: at size 20 the first one lies 0.95 * 20 = 19 below the top
    // of the block.
    Vec2 pen{0, AlignedTop(style.vertical, rect, layout.extent.y) - ascent * size};
    for (const Line& line : lines) {
        pen.x = Aligned(style.horizontal, rect, line.width * size);
        // Runs to next, not end, so that a line break gets a place for the caret too. The last
        // line's next is one past the list, hence the minimum.
        for (size_t i = line.first; i < std::min(line.next, layout.characters.size()); ++i) {
            Character& c = layout.characters[i];
            c.position = pen;
            c.width = c.glyph.advance * size;
            pen.x += c.width;
        }
        layout.end = pen;
        pen.y -= lineHeight * style.lineSpacing * size;
    }
    return layout;
}

// Measures at the style's full size, without the search for a smaller one and without balancing.
Vec2 PreferredTextSize(std::string_view text, const TextStyle& style, float width) {
    return Extent(BreakLines(Shape(text, style), style, style.size, width), style, style.size);
}

TextMeshes MakeTextMeshes(const TextLayout& layout, const TextStyle& style, float pixelsPerUnit,
                          size_t visible) {
    // Few steps, so that a window being resized doesn't fill the cache.
    const float scale = std::max(1.0f, std::round(pixelsPerUnit * 32)) / 32;
    const Font::Brush face{layout.size * scale, 0, 0};
    const Font::Brush outline{face.size, style.outlineWidth * scale, 0};
    // The shadow takes the outline's width too, so it belongs to the outlined shape and not just
    // to the bare face.
    const Font::Brush shadow{face.size, outline.outline, style.shadowSoftness * scale};

    TextMeshes meshes;
    // The limit only hides characters. The layout was made for the full text, so nothing moves
    // when more of it becomes visible.
    for (size_t i = 0; i < std::min(visible, layout.characters.size()); ++i) {
        const Character& c = layout.characters[i];
        if (c.code <= ' ') continue;
        const auto add = [&](std::vector<Mesh>& to, const Font::Brush& brush, Vec2 offset, Color color) {
            // Glyphs are made in pixels, and 1 / scale brings them back to the layout's units.
            Add(to, GetGlyph(c.glyph, brush), c.position + offset, 1 / scale, color);
        };
        // Shadow, outline and face go into separate lists, so that a shadow can be drawn below its
        // neighbour's face and not over it.
        if (style.shadowColor.a > 0) add(meshes.shadow, shadow, style.shadowOffset, style.shadowColor);
        if (style.outlineWidth > 0) add(meshes.outline, outline, {}, style.outlineColor);
        add(meshes.face, face, {}, c.color);
    }
    return meshes;
}

}  // namespace Engine

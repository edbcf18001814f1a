#pragma once

#include <limits>
#include <string_view>
#include <vector>

#include "engine/basics/named_enum.h"
#include "engine/graphics/font.h"
#include "engine/graphics/mesh.h"

namespace Engine {

NAMED_ENUM(HorizontalAlign, Left, Center, Right)
NAMED_ENUM(VerticalAlign, Top, Middle, Bottom)

struct TextStyle {
    float size = 40;
    Color color{};
    HorizontalAlign horizontal = HorizontalAlign::Center;
    VerticalAlign vertical = VerticalAlign::Middle;
    bool bold = true;
    bool wrap = true;
    float lineSpacing = 1;
    bool tags = true;  // false: shows them as they are written

    // Takes the largest size up to `size` at which the text fits into its rectangle.
    bool bestFit = false;
    float minSize = 12;

    Color outlineColor{0, 0, 0, 1};
    float outlineWidth = 0;
    Color shadowColor{0, 0, 0, 0};
    Vec2 shadowOffset{0, -3};
    float shadowSoftness = 4;
};

struct TextLayout {
    struct Character {
        char32_t code = 0;
        Color color;
        Font::Glyph glyph;
        Vec2 position;  // its left end on the base line
        float width = 0;
    };

    std::vector<Character> characters;  // without tags
    float size = 0;                     // of the font
    Vec2 extent;                        // of all lines together
    int lines = 0;
    Vec2 end;  // of the last line, on its base line

    // Where the caret stands before a character, and after the last.
    Vec2 Caret(size_t index) const;
};

// Knows line feeds, and `<color=#RRGGBB>…</color>`, also with alpha; a broken tag is shown as it is.
TextLayout LayOutText(std::string_view text, const TextStyle& style, const Rect& rect);

// What the text takes at its full size, when lines may be at most `width` long.
Vec2 PreferredTextSize(std::string_view text, const TextStyle& style,
                       float width = std::numeric_limits<float>::infinity());

// To be drawn in this order. Gradients belong on `face` alone.
struct TextMeshes {
    std::vector<Mesh> shadow, outline, face;
};

// `pixelsPerUnit` (see Renderer::Scale) makes the letters crisp; `visible` shows only the first characters.
TextMeshes MakeTextMeshes(const TextLayout& layout, const TextStyle& style, float pixelsPerUnit,
                          size_t visible = std::numeric_limits<size_t>::max());

}  // namespace Engine

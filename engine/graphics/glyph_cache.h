#pragma once

#include "engine/graphics/font.h"
#include "engine/graphics/sprite.h"

namespace Engine {

struct CachedGlyph {
    const Texture* texture = nullptr;  // none for a blank
    Rect place;                        // in pixels from the glyph's origin
    Rect uv;
};

// Draws a glyph when first asked for; it then stays, so meshes may keep what they got.
const CachedGlyph& GetGlyph(const Font::Glyph& glyph, const Font::Brush& brush);

}  // namespace Engine

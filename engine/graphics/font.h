#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/pixels.h"

namespace Engine {

// A font file. Lengths are in parts of the font size unless they say pixels.
class Font {
public:
    struct Glyph {
        const Font* font = nullptr;
        uint32_t index = 0;
        float advance = 0;
    };

    // How a glyph is drawn into the cache: all in pixels.
    struct Brush {
        float size = 0, outline = 0, blur = 0;
        friend auto operator<=>(const Brush&, const Brush&) = default;
    };

    struct Image {
        Pixels pixels;
        int left = 0, top = 0;  // from the glyph's origin to the upper left corner, upwards
    };

    // `rounding`: every edge is moved outwards by this much, which rounds the corners. Throws
    // std::runtime_error when no such font is installed, naming the package that has it.
    Font(const std::string& family, bool bold, float rounding, const std::string& package);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    bool Has(char32_t character) const;
    bool Shows(char32_t character) const;  // has it, and it can be seen
    // One glyph a character.
    std::vector<Glyph> Shape(std::u32string_view text) const;
    Image Draw(uint32_t glyph, const Brush& brush) const;

private:
    struct Handles;
    std::unique_ptr<Handles> handles;
    float rounding;
};

// The game's lettering: a round Latin face, and others in the same weight for the scripts it lacks.
std::vector<Font::Glyph> ShapeText(std::u32string_view text, bool bold);
// False for what would be an empty box, or nothing at all.
bool CanShow(char32_t character);

// Chinese, Japanese and Korean share characters, but write some of them differently.
enum class HanStyle { Simplified, Traditional, Japanese, Korean };
void UseHanStyle(HanStyle style);

}  // namespace Engine

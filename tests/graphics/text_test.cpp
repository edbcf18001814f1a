/*
 * Checks how text is laid out and drawn: line breaks, colour tags, fitting sizes, the caret and
 * letters that appear one by one. LayOutText gives the characters with place, width and colour,
 * and the tests read those; only the last goes on to MakeTextMeshes. The expected breaks depend on
 * the widths of the font's letters, so another font can change them.
 */
#include "engine/graphics/text.h"

#include <gtest/gtest.h>

#include "engine/basics/utf8.h"

namespace Engine {
namespace {

// Finds the lines by their height: y points up, so a character lower than the one before begins a
// new line. INFINITY makes the first character open the first line. The layout keeps line breaks
// as characters, and they are left out here.
std::vector<std::string> Lines(const TextLayout& layout) {
    std::vector<std::string> lines;
    float y = INFINITY;
    for (const auto& c : layout.characters) {
        if (c.position.y < y) lines.emplace_back();
        y = c.position.y;
        if (c.code != '\n') AppendCodePoint(lines.back(), c.code);
    }
    return lines;
}

TEST(Text, BreaksLinesWhereTheLanguageAllows) {
    struct Case {
        const char* text;
        float width;
        std::vector<std::string> lines;
    };
    // A space stays at the end of the line it closes, and a word that is too wide is split.
    // Closing marks never start a line here and opening ones never end one, so "您。" and "「这" stay
    // whole. French marks keep their inner spaces, and 5局 is not parted.
    const Case cases[] = {
        {"one two three", 170, {"one two ", "three"}},
        {"one\ntwo", 1000, {"one", "two"}},
        {"WWWW", 90, {"WW", "WW"}},
        {"Oh la la !", 150, {"Oh la ", "la !"}},
        {"恭喜您。通过", 130, {"恭喜", "您。通", "过"}},
        {"出「这个」", 90, {"出", "「这", "个」"}},
        {"说“来”吧", 90, {"说", "“来”", "吧"}},
        {"dit « oui »", 150, {"dit ", "« oui »"}},
        {"„Ja“ sagt", 120, {"„Ja“ ", "sagt"}},
        {"勝つたびにポイントがもらえます。", 370, {"勝つたびに", "ポイントが", "もらえます。"}},
        {"每赢5局就送", 130, {"每赢", "5局就", "送"}},
    };
    for (const auto& [text, width, lines] : cases) {
        const TextStyle style{.horizontal = HorizontalAlign::Left};
        EXPECT_EQ(Lines(LayOutText(text, style, {0, 0, width, 500})), lines);
    }
}

TEST(Text, ColoursWhatTagsEncloseAndShowsBrokenTags) {
    const auto shown = [](const char* text) {
        std::string result;
        // Shows colour as capitals. Only red counts, so the green "c" stays small, and "D" proves
        // that the outer colour returns once the inner tag has closed.
        for (const auto& c : LayOutText(text, {.color = {0, 0, 0, 1}}, {}).characters)
            result += c.color.r > 0 ? char(std::toupper(int(c.code))) : char(c.code);
        return result;
    };
    EXPECT_EQ(shown("a <color=#ff0000>b<color=#00ff00>c</color>d</color> e"), "a BcD e");
    for (const char* broken :
         {"<color=#ff00>x</color>", "<color=#ff0000>x", "x</color>", "<color=#ff0000", "<b>x</b>"})
        EXPECT_EQ(shown(broken), broken);
}

TEST(Text, BestFitTakesTheLargestSizeThatFits) {
    const Rect rect{0, 0, 300, 100};
    const char* longText = "Sammeln und weiterspielen";
    TextStyle style{.size = 60, .wrap = false, .bestFit = true, .minSize = 10};
    EXPECT_EQ(LayOutText("Play", style, rect).size, 60);
    const TextLayout shrunk = LayOutText(longText, style, rect);
    // Fitting alone would also be true of a tiny size. The lower bound of 280 demands that nearly
    // the whole width of 300 is used.
    EXPECT_LE(shrunk.extent.x, 300.1f);
    EXPECT_GT(shrunk.extent.x, 280);
    style.wrap = true;
    // With wrapping the text can use the height for a second line, so its letters may be larger.
    EXPECT_GT(LayOutText(longText, style, rect).size, shrunk.size);
    // Nothing fits into 20 by 20. The size stops at minSize even though the text then sticks out.
    EXPECT_EQ(LayOutText(longText, style, {0, 0, 20, 20}).size, 10);
}

TEST(Text, FitsIntoTheSizeItAskedFor) {
    const TextStyle style{.size = 37};
    for (const char* text : {"Come back tomorrow", "Собери награду", "ok\nthen"}) {
        const Vec2 size = PreferredTextSize(text, style);
        // The comparison is exact: were the width a trace too small, the last word would wrap and
        // change the extent.
        EXPECT_EQ(LayOutText(text, style, {0, 0, size.x, size.y}).extent, size) << text;
    }
}

TEST(Text, CaretStandsBetweenCharacters) {
    const TextStyle style{.horizontal = HorizontalAlign::Left};
    const TextLayout layout = LayOutText("ab\n", style, {5, 0, 300, 200});
    EXPECT_EQ(layout.Caret(0).x, 5);
    EXPECT_FLOAT_EQ(layout.Caret(2).x, 5 + layout.characters[0].width + layout.characters[1].width);
    // Three characters have four caret places. The last stands behind the line break, at the start
    // of the next line.
    EXPECT_EQ(layout.Caret(3).x, 5);
    EXPECT_LT(layout.Caret(3).y, layout.Caret(2).y);
    EXPECT_EQ(LayOutText("", style, {5, 0, 300, 200}).Caret(0).x, 5);
}

TEST(Text, ShowsOnlyWhatHasBeenTyped) {
    const TextStyle style{.outlineWidth = 2};
    const TextLayout layout = LayOutText("abc def", style, {0, 0, 500, 50});
    const auto letters = [&](size_t visible) {
        const TextMeshes meshes = MakeTextMeshes(layout, style, 0.5f, visible);
        // A letter is two triangles, so six vertices. A space has none: of the first 5 characters,
        // "abc d", 4 are drawn, and 100 is simply more than there are.
        return meshes.face.empty() ? 0 : meshes.face[0].vertices.size() / 6;
    };
    EXPECT_EQ(letters(0), 0u);
    EXPECT_EQ(letters(5), 4u);
    EXPECT_EQ(letters(100), 6u);
}

}  // namespace
}  // namespace Engine

/*
 * Keeps a string and its style, measures them for the layout and makes the meshes for shadow,
 * outline and face. The last measurement is kept for one line length and dropped when SetText
 * changes the string.
 */
#include "engine/widgets/text.h"

namespace Engine {

COMPONENT(Text)

void Text::SetText(const std::string& value) {
    if (value == text) return;
    text = value;
    measured.reset();
    MarkChanged();
}

void Text::SetVisibleCharacters(size_t count) {
    if (count == visible) return;
    // The measurement stays valid, as it is always for the whole text.
    visible = count;
    MarkChanged();
}

void Text::BindFields(FieldBinder& binder) {
    Graphic::BindFields(binder);
    binder.All("text, fontSize, bold, align, valign, wrap, lineSpacing, tags, bestFit, minFontSize", text,
               style.size, style.bold, style.horizontal, style.vertical, style.wrap, style.lineSpacing,
               style.tags, style.bestFit, style.minSize);
    binder.All("outline, outlineWidth, shadow, shadowOffset, shadowSoftness", style.outlineColor,
               style.outlineWidth, style.shadowColor, style.shadowOffset, style.shadowSoftness);
}

Vec2 Text::PreferredSize(float width) const {
    // The default width is infinity, which equals itself, so repeated calls without a width are
    // answered from the store.
    if (!measured || measured->first != width) measured = {width, PreferredTextSize(text, Style(), width)};
    return measured->second;
}

// Rounded up: a line that just fits must not wrap.
float Text::ContentSize(Axis axis) const {
    if (axis == Axis::X) return std::ceil(PreferredSize().x);
    // With wrapping, the height depends on the node's present width, so the width has to be
    // settled first.
    return PreferredSize(style.wrap ? GetNode().Size().x : std::numeric_limits<float>::infinity()).y;
}

TextStyle Text::Style() const {
    TextStyle result = style;
    result.color = color;
    return result;
}

void Text::Build(GraphicMeshes& meshes, const Rect& rect) {
    const TextStyle wanted = Style();
    // The whole text is laid out and only the meshes get the count, so words do not jump to
    // another line as they appear.
    TextMeshes made = MakeTextMeshes(LayOutText(text, wanted, rect), wanted, pixelsPerUnit, visible);
    meshes.under = std::move(made.shadow);
    meshes.under.insert(meshes.under.end(), made.outline.begin(), made.outline.end());
    meshes.face = std::move(made.face);
}

}  // namespace Engine

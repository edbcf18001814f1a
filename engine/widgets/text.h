#pragma once

#include <optional>
#include <string>

#include "engine/graphics/text.h"
#include "engine/layout/layout.h"
#include "engine/scene/graphic.h"

namespace Engine {

class Text final : public Graphic, public Measured {
public:
    const std::string& GetText() const { return text; }
    void SetText(const std::string& value);

    // Shows only the first characters, as if the text were being typed.
    void SetVisibleCharacters(size_t count);
    size_t CharacterCount() const { return Layout(GetNode().LocalRect()).characters.size(); }

    // What the text takes at its full size, with lines of at most this length.
    Vec2 PreferredSize(float width = std::numeric_limits<float>::infinity()) const;
    float ContentSize(Axis axis) const override;
    TextLayout Layout(const Rect& rect) const { return LayOutText(text, Style(), rect); }

    void BindFields(FieldBinder& binder) override;

protected:
    void Build(GraphicMeshes& meshes, const Rect& rect) override;

private:
    TextStyle Style() const;

    std::string text;
    TextStyle style;
    mutable std::optional<std::pair<float, Vec2>> measured;  // for lines of this length
    size_t visible = std::numeric_limits<size_t>::max();
    TEMPLATE_NAME(Text)
};

}  // namespace Engine

/*
 * Changes a graphic's meshes: the outline goes under the face as shifted, recoloured copies, and
 * the line through a text is added to the face as one quad.
 */
#include "framework/ui/effects/outline_optm.h"

#include "engine/widgets/text.h"

namespace Pellam {

COMPONENT(OutlineOptm)
COMPONENT(TextLine)

void OutlineOptm::ModifyMeshes(GraphicMeshes& meshes) {
    if (OutlineWidth <= 0) return;
    constexpr int copies = 12;  // round enough
    for (const Mesh& face : meshes.face) {
        Mesh border = face;
        border.vertices.clear();
        for (int i = 0; i < copies; ++i) {
            // The 12 copies stand 30 degrees apart on a circle with the outline's width as radius,
            // so a face of 4 vertices gets a border of 48.
            const Vec2 aside = Ray(360.f / copies * static_cast<float>(i)) * static_cast<float>(OutlineWidth);
            for (Vertex vertex : face.vertices) {
                vertex.position += aside;
                // Multiplies the alphas so that the border fades with its face: 0.8 on a vertex of
                // 0.5 gives 0.4.
                vertex.color = OutlineColor.WithAlpha(OutlineColor.a * vertex.color.a);
                border.vertices.push_back(vertex);
            }
        }
        meshes.under.push_back(std::move(border));
    }
}

void TextLine::ModifyMeshes(GraphicMeshes& meshes) {
    const Text* text = GetNode().Get<Text>();
    // Past this check the code takes the first and last letter, which an empty text does not have.
    if (!text || text->GetText().empty()) return;
    const TextLayout layout = text->Layout(GetNode().LocalRect());
    const auto& letters = layout.characters;
    const float left = letters.front().position.x, right = letters.back().position.x + letters.back().width;
    // With a layout size of 50 the line is centred 15 from the first letter's y and is 4 thick.
    const float middle = letters.front().position.y + layout.size * 0.3f, half = layout.size * 0.04f;
    const auto corner = [&](float x, float y) { return Vertex{{x, y}, text->GetColor(), {}}; };
    Mesh line;
    line.AddQuad(corner(left, middle - half), corner(right, middle - half), corner(right, middle + half),
                 corner(left, middle + half));
    meshes.face.push_back(std::move(line));
}

}  // namespace Pellam

/*
 * Draws a sprite again and again along a hanging curve between two nodes, as a strip of quads in
 * the rope's own coordinates.
 */
#include "engine/widgets/rope.h"

#include "engine/graphics/sprite.h"

namespace Engine {

COMPONENT(Rope)

void Rope::Build(GraphicMeshes& meshes, const Rect&) {
    MarkChanged();  // its ends move without telling
    if (!from || !to || !sprite) return;
    const Vec2 a = GetNode().WorldToLocal(from->WorldPosition().Flat());
    const Vec2 b = GetNode().WorldToLocal(to->WorldPosition().Flat());
    // 4t(1 - t) is 0 at both ends and 1 in the middle, so the middle hangs lower by exactly `sag`.
    const auto point = [&](float t) { return Lerp(a, b, t) - Vec2{0, 4 * sag * t * (1 - t)}; };

    constexpr int pieces = 6;  // of one picture
    const float length = (point(0.5f) - a).Length() + (b - point(0.5f)).Length();
    // A whole number of pictures, slightly stretched or squeezed: a length of 270 with a picture
    // 100 wide gives 3 of about 90.
    const int pictures = std::max(1, static_cast<int>(std::lround(length / sprite->size.x)));
    const auto edge = [&](int piece, int end, float side) {
        const float step = 1.f / static_cast<float>(pictures * pieces);
        const float t = static_cast<float>(piece + end) * step;
        // The direction depends on t alone, so neighbouring quads get the same corners and no
        // crack opens between them.
        const Vec2 along = point(t + step / 2) - point(t - step / 2);
        const Vec2 across = Vec2{-along.y, along.x} * (sprite->size.y / 2 / std::max(0.001f, along.Length()));
        // The remainder is taken before `end` is added: piece 5 ends at 1, and piece 6 begins at 0
        // again.
        const float u = static_cast<float>(piece % pieces + end) / pieces;
        return Vertex{point(t) + across * side,
                      color,
                      {sprite->uv.x + sprite->uv.width * u, side > 0 ? sprite->uv.y : sprite->uv.Top()}};
    };
    Mesh mesh{sprite->texture, false, {}};
    for (int piece = 0; piece < pictures * pieces; ++piece)
        mesh.AddQuad(edge(piece, 0, -1), edge(piece, 0, 1), edge(piece, 1, 1), edge(piece, 1, -1));
    meshes.face.push_back(std::move(mesh));
}

}  // namespace Engine

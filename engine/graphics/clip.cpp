/*
 * Cuts triangle meshes along convex polygons. CutsOf turns the polygon's edges into straight cuts
 * that face inward, and Keep trims a convex piece by one cut at a time; AddFan splits what is left
 * into triangles again. Clip keeps what passes all cuts, while CutOut gathers what each cut takes
 * away. Meshes are read as plain triples of vertices.
 */
#include "engine/graphics/clip.h"

#include <numbers>

namespace Engine {
namespace {

float Cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}

// A straight cut; distances count from it, positive on the side that is kept.
struct Cut {
    Vec2 from, inward;

    float Distance(Vec2 p) const { return (p.x - from.x) * inward.x + (p.y - from.y) * inward.y; }
};

std::vector<Cut> CutsOf(std::span<const Vec2> polygon) {
    float area = 0;
    for (size_t i = 0; i < polygon.size(); ++i) area += Cross(polygon[i], polygon[(i + 1) % polygon.size()]);
    // The sum is twice the signed area, and its sign tells which way round the corners run.
    // Turning an edge by 90 degrees points inward only for a positive area, so the normals are
    // flipped for a negative one.
    const float side = area < 0 ? -1 : 1;
    std::vector<Cut> cuts;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 edge = polygon[(i + 1) % polygon.size()] - polygon[i];
        const float length = edge.Length();
        // An edge with hardly any length has no usable direction and is left out, so there can be
        // fewer cuts than corners.
        if (length > 1e-4f) cuts.push_back({polygon[i], Vec2{-edge.y, edge.x} * (side / length)});
    }
    return cuts;
}

// Neighbouring triangles run through their common side in opposite ways; without one order they would come
// out a hair's breadth apart, with gaps between.
Vertex Crossing(const Vertex& a, const Vertex& b, float da, float db) {
    if (b.position.x < a.position.x || (b.position.x == a.position.x && b.position.y < a.position.y))
        return Crossing(b, a, db, da);
    // Keep calls this only with distances of opposite sign, so the divisor isn't zero and t lies
    // between 0 and 1: 3 and -1 give 3 / 4 = 0.75.
    const float t = da / (da - db);
    return {Lerp(a.position, b.position, t), Lerp(a.color, b.color, t), Lerp(a.uv, b.uv, t)};
}

using Piece = std::vector<Vertex>;

// `result` is emptied first and so must not be the same vector as `piece`.
void Keep(const Cut& cut, const Piece& piece, Piece& result) {
    result.clear();
    for (size_t i = 0; i < piece.size(); ++i) {
        const Vertex &a = piece[i], &b = piece[(i + 1) % piece.size()];
        const float da = cut.Distance(a.position), db = cut.Distance(b.position);
        if (da >= 0) result.push_back(a);
        // A corner exactly on the cut was already kept as a corner; the strict comparisons keep it
        // from being added again as a crossing.
        if ((da > 0 && db < 0) || (da < 0 && db > 0)) result.push_back(Crossing(a, b, da, db));
    }
}

// Works because pieces are convex. Five corners give three triangles, fewer than three give none.
void AddFan(const Piece& piece, std::vector<Vertex>& out) {
    for (size_t i = 2; i < piece.size(); ++i) out.insert(out.end(), {piece[0], piece[i - 1], piece[i]});
}

enum class Side { In, Out, Both };

// Out means that a single cut has all vertices on its far side. A triangle can lie outside and
// still be Both; then the cuts reduce it to nothing. Without vertices the answer is Out as soon as
// there is a cut.
Side SideOf(const std::vector<Cut>& cuts, std::span<const Vertex> vertices) {
    Side side = Side::In;
    for (const Cut& cut : cuts) {
        size_t inside = 0;
        for (const Vertex& v : vertices) inside += cut.Distance(v.position) >= 0;
        if (inside == 0) return Side::Out;
        if (inside < vertices.size()) side = Side::Both;
    }
    return side;
}

}  // namespace

Polygon Corners(const Rect& r) {
    return {{r.x, r.y}, {r.x, r.Top()}, {r.Right(), r.Top()}, {r.Right(), r.y}};
}

Polygon Circle(Vec2 center, float radius) {
    if (radius <= 0) return {};
    constexpr int corners = 64;
    Polygon polygon;
    for (int i = 0; i < corners; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * i / corners;
        polygon.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    return polygon;
}

Polygon Grown(std::span<const Vec2> polygon, float margin) {
    const std::vector<Cut> cuts = CutsOf(polygon);
    Polygon grown;
    for (size_t i = 0; i < cuts.size(); ++i) {
        const Cut &before = cuts[(i + cuts.size() - 1) % cuts.size()], &after = cuts[i];
        const Vec2 out = (before.inward + after.inward) * -1;
        // Moves the corner so that both edges shift by `margin`. At a right angle `out` has the
        // squared length 2, so stretch is 1 and the corner moves by `margin` along both axes. The
        // lower limit of 0.2 keeps very sharp corners from shooting far out.
        const float stretch = 2 / std::max(0.2f, out.x * out.x + out.y * out.y);
        grown.push_back(after.from + out * (margin * stretch));
    }
    return grown;
}

bool Contains(std::span<const Vec2> polygon, Vec2 point) {
    bool left = false, right = false;
    for (size_t i = 0; i < polygon.size(); ++i)
        (Cross(polygon[(i + 1) % polygon.size()] - polygon[i], point - polygon[i]) > 0 ? left : right) = true;
    // Inside, the point is on the same side of all edges, whichever way the corners run. An empty
    // polygon sets neither flag and contains nothing.
    return left != right;
}

void Clip(Mesh& mesh, std::span<const Vec2> polygon) {
    const std::vector<Cut> cuts = CutsOf(polygon);
    // Fewer than three edges enclose no area, so nothing can remain.
    if (cuts.size() < 3) return mesh.vertices.clear();
    const Side whole = SideOf(cuts, mesh.vertices);
    if (whole == Side::In) return;
    if (whole == Side::Out) return mesh.vertices.clear();

    std::vector<Vertex> result;
    Piece piece, rest;
    for (size_t i = 0; i + 2 < mesh.vertices.size(); i += 3) {
        const std::span<const Vertex> triangle(&mesh.vertices[i], 3);
        const Side side = SideOf(cuts, triangle);
        if (side == Side::In) result.insert(result.end(), triangle.begin(), triangle.end());
        if (side != Side::Both) continue;
        piece.assign(triangle.begin(), triangle.end());
        for (const Cut& cut : cuts) {
            Keep(cut, piece, rest);
            std::swap(piece, rest);
        }
        AddFan(piece, result);
    }
    mesh.vertices = std::move(result);
}

void CutOut(Mesh& mesh, std::span<const Vec2> polygon) {
    std::vector<Vertex> result;
    Piece inside, rest;
    for (size_t i = 0; i + 2 < mesh.vertices.size(); i += 3) {
        inside.assign(&mesh.vertices[i], &mesh.vertices[i] + 3);
        for (const Cut& cut : CutsOf(polygon)) {
            // The part beyond this cut is finished and goes to the result; only the part within it
            // meets the next cut. So the pieces never overlap, and what is still in `inside` after
            // the last cut is the hole.
            Keep({cut.from, cut.inward * -1}, inside, rest);
            AddFan(rest, result);
            Keep(cut, inside, rest);
            std::swap(inside, rest);
        }
    }
    mesh.vertices = std::move(result);
}

}  // namespace Engine

/*
 * Flattens the node tree, depth first, into a list of graphics whose place, opacity, switches and
 * clip are already worked out. Draw walks that list forwards and Touched walks it backwards, so
 * both agree on what is in front. Clip shapes are chained through `outer`, from the innermost area
 * to the outermost. The items point at graphics they don't own, so a list must not outlive the
 * nodes it was made from.
 */
#include "engine/scene/draw_list.h"

#include <algorithm>

#include "engine/graphics/clip.h"
#include "engine/scene/canvas_group.h"
#include "engine/scene/scene.h"

namespace Engine {
namespace {

// Round some points.
struct Bounds {
    // Starts inside out, so the first point sets both corners. Without points it meets nothing,
    // and an empty mesh is not drawn.
    Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};

    void Add(Vec2 point) {
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
    }
    bool Meets(Vec2 from, Vec2 to) const {
        return max.x > from.x && min.x < to.x && max.y > from.y && min.y < to.y;
    }
    bool LiesIn(Vec2 from, Vec2 to) const {
        return min.x >= from.x && max.x <= to.x && min.y >= from.y && max.y <= to.y;
    }
};

std::array<Vec2, 4> Project(const Affine& place, const Rect& rect) {
    return {place.Project(rect.Min()), place.Project({rect.Right(), rect.y}), place.Project(rect.Max()),
            place.Project({rect.x, rect.Top()})};
}

// A long list costs only what can be seen of it. Shadows, badges and long words may leave their row.
bool IsFarOutside(const DrawList::ClipShape& clip, const Affine& place, const Rect& row) {
    // Counted in the row's own units, before its place is applied: a row from 0 to 100 is tested
    // as -200 to 300.
    constexpr float reach = 200;
    const Rect around{row.x - reach, row.y - reach, row.width + 2 * reach, row.height + 2 * reach};
    Bounds bounds;
    for (const Vec2 corner : Project(place, around)) bounds.Add(corner);
    return !bounds.Meets(clip.min, clip.max);
}

}  // namespace

bool DrawList::ClipShape::Contains(Vec2 point) const {
    return Engine::Contains(corners, point) && (!outer || outer->Contains(point));
}

DrawList::DrawList(Node& root) {
    items.reserve(512);
    Collect(root, {});
}

const DrawList::ClipShape* DrawList::AddClip(const Rect& rect, const Inherited& state) {
    const auto corners = Project(state.place, rect);
    Bounds bounds;
    for (const Vec2 corner : corners) bounds.Add(corner);
    // With no lean in either axis the bounding box is the shape itself, which lets Draw skip some
    // cutting.
    const bool isUpright = state.place.x.y == 0 && state.place.y.x == 0;
    // Items and inner shapes keep pointers to these. A deque doesn't move its elements when it
    // grows at the end; a vector would.
    return &clips.emplace_back(ClipShape{corners, state.clip, bounds.min, bounds.max, isUpright});
}

// The state comes by value, so what a node changes reaches its descendants but not its siblings.
// Two nested groups of alpha 0.5 give 0.25.
void DrawList::Collect(Node& node, Inherited state) {
    if (!node.Active()) return;
    const size_t first = items.size();
    const int outerOrder = state.order;
    state.place = state.place * node.ToParent();
    if (node.sortOrder) state.order = *node.sortOrder;
    if (const CanvasGroup* group = node.canvasGroup) {
        state.alpha *= group->alpha;
        state.interactable &= group->interactable;
        state.blocksRaycasts &= group->blocksRaycasts;
    }
    if (node.graphic)
        items.push_back({node.graphic, state.place, state.alpha, state.interactable, state.blocksRaycasts,
                         state.clip, state.order});
    // Set only after the node's own graphic was added: that one is clipped by the areas above, not
    // by this one.
    if (node.clipArea) state.clip = AddClip(node.LocalRect(), state);
    for (const auto& child : node.children) {
        const bool isRow = node.hasRows && state.clip;
        // Leaves out the row with everything below it.
        if (isRow && IsFarOutside(*state.clip, state.place * child->ToParent(), child->LocalRect())) continue;
        Collect(*child, state);
    }
    if (!node.sortScope) return;
    const auto begin = items.begin() + static_cast<std::ptrdiff_t>(first);
    // The sort must be stable, since equal orders keep their tree order.
    if (!std::ranges::is_sorted(begin, items.end(), {}, &Item::order))
        std::ranges::stable_sort(begin, items.end(), {}, &Item::order);
    // Once sorted, the items take the order of the scope itself, so an outer scope moves them as
    // one block. Cards of order 1 and 9 in a popup of order 5 both leave as 5.
    for (auto item = begin; item != items.end(); ++item) item->order = node.sortOrder.value_or(outerOrder);
}

const DrawList::Item* DrawList::Touched(Vec2 point, const Node* lookThrough) const {
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        // `interactable` is not asked here: such an item is still returned, with the flag for the
        // caller to see.
        if (!item->graphic->touchable || !item->blocksRaycasts) continue;
        if (item->clip && !item->clip->Contains(point)) continue;
        if (lookThrough && item->graphic->GetNode().IsInside(*lookThrough)) continue;
        if (item->graphic->Meets(item->place.Unproject(point))) return &*item;
    }
    return nullptr;
}

void DrawList::Draw(const std::function<void(const Mesh&)>& draw) const {
    Mesh onScreen;
    const auto show = [&](const Item& item, const std::vector<Mesh>& meshes) {
        for (const Mesh& mesh : meshes) {
            // A copy, because the graphic keeps its meshes for later frames.
            onScreen = mesh;
            Bounds bounds;
            for (Vertex& vertex : onScreen.vertices) {
                vertex.position = item.place.Project(vertex.position);
                vertex.color.a *= item.alpha;
                bounds.Add(vertex.position);
            }
            bool isSeen = bounds.Meets(ScreenSize * -0.5f, ScreenSize * 0.5f);
            for (const ClipShape* clip = item.clip; clip && isSeen; clip = clip->outer) {
                isSeen = bounds.Meets(clip->min, clip->max);
                // A mesh wholly inside an upright shape needs no cutting, but the outer shapes
                // still have their turn. For a leaning shape the box proves nothing, so it always
                // cuts.
                if (!isSeen || (clip->isUpright && bounds.LiesIn(clip->min, clip->max))) continue;
                Clip(onScreen, clip->corners);
                isSeen = !onScreen.vertices.empty();
            }
            if (isSeen) draw(onScreen);
        }
    };
    for (const Item& item : items) {
        // Skipped for drawing only; Touched can still find it.
        if (item.alpha <= 0.002f) continue;
        const GraphicMeshes& meshes = item.graphic->Meshes();
        show(item, meshes.under);
        show(item, meshes.face);
    }
}

}  // namespace Engine

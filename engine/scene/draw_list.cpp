#include "engine/scene/draw_list.h"

#include <algorithm>

#include "engine/graphics/clip.h"
#include "engine/scene/canvas_group.h"
#include "engine/scene/scene.h"

namespace Engine {
namespace {

bool OnScreen(const std::vector<Vertex>& vertices) {
    Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    for (const Vertex& vertex : vertices) {
        min = {std::min(min.x, vertex.position.x), std::min(min.y, vertex.position.y)};
        max = {std::max(max.x, vertex.position.x), std::max(max.y, vertex.position.y)};
    }
    return max.x > -ScreenSize.x / 2 && min.x < ScreenSize.x / 2 && max.y > -ScreenSize.y / 2 &&
           min.y < ScreenSize.y / 2;
}

}  // namespace

bool DrawList::ClipShape::Contains(Vec2 point) const {
    return Engine::Contains(corners, point) && (!outer || outer->Contains(point));
}

DrawList::DrawList(Node& root) {
    Collect(root, {});
}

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
    if (node.clipArea) {
        const Rect rect = node.LocalRect();
        auto shape = std::make_shared<ClipShape>();
        for (Vec2 corner : {rect.Min(), Vec2{rect.Right(), rect.y}, rect.Max(), Vec2{rect.x, rect.Top()}})
            shape->corners.push_back(state.place.Project(corner));
        shape->outer = state.clip;
        state.clip = std::move(shape);
    }
    for (const auto& child : node.children) Collect(*child, state);
    if (!node.sortScope) return;
    const auto begin = items.begin() + static_cast<std::ptrdiff_t>(first);
    std::stable_sort(begin, items.end(), [](const Item& a, const Item& b) { return a.order < b.order; });
    for (auto item = begin; item != items.end(); ++item) item->order = node.sortOrder.value_or(outerOrder);
}

const DrawList::Item* DrawList::Touched(Vec2 point) const {
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        if (!item->graphic->touchable || !item->blocksRaycasts) continue;
        if (item->clip && !item->clip->Contains(point)) continue;
        if (item->graphic->Meets(item->place.Unproject(point))) return &*item;
    }
    return nullptr;
}

void DrawList::Draw(const std::function<void(const Mesh&)>& draw) const {
    Mesh onScreen;
    const auto show = [&](const Item& item, const std::vector<Mesh>& meshes) {
        for (const Mesh& mesh : meshes) {
            onScreen = mesh;
            for (Vertex& vertex : onScreen.vertices) {
                vertex.position = item.place.Project(vertex.position);
                vertex.color.a *= item.alpha;
            }
            for (const ClipShape* clip = item.clip.get(); clip; clip = clip->outer.get())
                Clip(onScreen, clip->corners);
            if (OnScreen(onScreen.vertices)) draw(onScreen);
        }
    };
    for (const Item& item : items) {
        if (item.alpha <= 0.002f) continue;
        const GraphicMeshes& meshes = item.graphic->Meshes();
        show(item, meshes.under);
        show(item, meshes.face);
    }
}

}  // namespace Engine

#pragma once

#include <array>
#include <deque>
#include <functional>
#include <vector>

#include "engine/scene/graphic.h"

namespace Engine {

// All that can be seen, from back to front, with what the groups above it say. Drawing and touch use the same
// list, so what lies on top is also what is touched.
class DrawList {
public:
    struct ClipShape {
        std::array<Vec2, 4> corners;  // on the screen
        const ClipShape* outer;
        Vec2 min, max;   // round the corners
        bool isUpright;  // fills all between those two
        bool Contains(Vec2 point) const;
    };
    struct Item {
        Graphic* graphic;
        Affine place;
        float alpha;
        bool interactable, blocksRaycasts;
        const ClipShape* clip;
        int order;
    };

    explicit DrawList(Node& root);
    DrawList(const DrawList&) = delete;
    DrawList& operator=(const DrawList&) = delete;
    const std::vector<Item>& Items() const { return items; }

    // The nearest thing that takes a touch there; none where nothing does. Looks through one node, if asked to.
    const Item* Touched(Vec2 screenPoint, const Node* lookThrough = nullptr) const;
    void Draw(const std::function<void(const Mesh&)>& draw) const;

private:
    struct Inherited {
        Affine place;
        float alpha = 1;
        bool interactable = true, blocksRaycasts = true;
        const ClipShape* clip = nullptr;
        int order = 0;
    };
    void Collect(Node& node, Inherited above);
    const ClipShape* AddClip(const Rect& rect, const Inherited& state);

    std::deque<ClipShape> clips;
    std::vector<Item> items;
};

}  // namespace Engine

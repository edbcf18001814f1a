#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/graphic.h"

namespace Engine {

// All that can be seen, from back to front, with what the groups above it say. Drawing and touch use the same
// list, so what lies on top is also what is touched.
class DrawList {
public:
    struct ClipShape {
        std::vector<Vec2> corners;  // on the screen
        std::shared_ptr<const ClipShape> outer;
        bool Contains(Vec2 point) const;
    };
    struct Item {
        Graphic* graphic;
        Affine place;
        float alpha;
        bool interactable, blocksRaycasts;
        std::shared_ptr<const ClipShape> clip;
        int order;
    };

    explicit DrawList(Node& root);
    const std::vector<Item>& Items() const { return items; }

    // The nearest thing that takes a touch there; none where nothing does.
    const Item* Touched(Vec2 screenPoint) const;
    void Draw(const std::function<void(const Mesh&)>& draw) const;

private:
    struct Inherited {
        Affine place;
        float alpha = 1;
        bool interactable = true, blocksRaycasts = true;
        std::shared_ptr<const ClipShape> clip;
        int order = 0;
    };
    void Collect(Node& node, Inherited above);

    std::vector<Item> items;
};

}  // namespace Engine

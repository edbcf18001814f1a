#pragma once

#include <string>
#include <vector>

#include "engine/scene/node.h"

namespace Engine {

inline constexpr Vec2 ScreenSize{1080, 1920};

// The one tree of living things, and the order of a frame.
class Scene {
public:
    static Scene& Current();

    Node& Root() { return *root; }
    Node& Create(const std::string& name, Node& parent);
    Node& Create(const std::string& name) { return Create(name, *root); }

    // The first active component of that type, parents before children.
    template <class T>
    T* FindFirst() {
        return root->GetInChildren<T>(false);
    }

    // The frame's game code: first-frame hooks, frame hooks, tweens, routines, layout; then the destroyed go.
    void Step();
    unsigned FrameNumber() const { return frameNumber; }

private:
    friend class Node;
    Scene();
    void Bury(std::unique_ptr<Node> node) { graveyard.push_back(std::move(node)); }
    void Bury(std::unique_ptr<Component> component) { buriedComponents.push_back(std::move(component)); }

    void FindAwake();
    // Whatever joined, left, woke, fell asleep or changed its place: the hooks may be others next time.
    void TreeChanged() { awakeIsCurrent = false; }

    std::unique_ptr<Node> root;
    std::vector<Component*> awake;  // whose frame hooks are called, in that order
    bool awakeIsCurrent = false;
    std::vector<std::unique_ptr<Node>> graveyard;
    std::vector<std::unique_ptr<Component>> buriedComponents;
    unsigned frameNumber = 0;
};

}  // namespace Engine

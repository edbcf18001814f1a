/*
 * Keeps the tree of nodes and runs one frame over it. Step calls the frame hooks from a cached
 * list, which FindAwake rebuilds after the tree has changed, then moves tweens and routines on and
 * settles the layout. What was destroyed on the way is freed last, so pointers in the cached list
 * stay valid through the frame.
 */
#include "engine/scene/scene.h"

#include "engine/layout/layout.h"
#include "engine/motion/routine.h"
#include "engine/motion/tween.h"

namespace Engine {

Scene& Scene::Current() {
    static Scene* scene = new Scene;  // lives as long as the program: nothing may outlive it
    return *scene;
}

Scene::Scene() : root(new Node) {
    root->name = "Screen";
    root->sizeDelta = ScreenSize;
    root->active = true;
}

Node& Scene::Create(const std::string& name, Node& parent) {
    std::unique_ptr<Node> owned(new Node);
    Node& node = *owned;
    node.name = name;
    node.parent = &parent;
    parent.children.push_back(std::move(owned));
    node.RefreshActive();
    return node;
}

void Scene::FindAwake() {
    // Set before the start hooks run: if one of them changes the tree, TreeChanged clears it again
    // and the next Step rebuilds the list.
    awakeIsCurrent = true;
    awake.clear();
    root->Visit(false, [&](Node& node) {
        for (const auto& component : node.components)
            if (component->hasFrameHook) awake.push_back(component.get());
    });
    for (Component* component : awake) {
        if (component->started || !component->IsActive()) continue;
        component->started = true;
        Guard(component->ClassName(), [&] { component->OnStart(); });
    }
}

void Scene::Step() {
    ++frameNumber;
    if (!awakeIsCurrent) FindAwake();
    for (Component* component : awake)
        if (component->started && component->IsActive())
            Guard(component->ClassName(), [&] { component->OnFrame(); });
    Tweens::Step();
    Routines::Step();
    Layout::Settle();
    if (Routines::StepAtFrameEnd()) Layout::Settle();
    // The dead may own the last reference to others: let them go one after the other.
    for (size_t i = 0; i < graveyard.size(); ++i) std::exchange(graveyard[i], nullptr);
    graveyard.clear();
    buriedComponents.clear();
}

}  // namespace Engine

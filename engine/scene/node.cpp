/*
 * Keeps the node tree: ownership, activity, component hooks and placement. A parent owns its
 * children, and what is destroyed is first marked dead, then handed to the scene, so pointers held
 * further up the call stack stay usable for a while. Hooks are game code and may change the tree,
 * which is why the loops around them go by index or over a copy. Activity is stored and pushed
 * down on change, while sizes and places are worked out anew at each call.
 */
#include "engine/scene/node.h"

#include "engine/scene/scene.h"

namespace Engine {

bool Component::IsActive() const {
    return Alive() && node->Active();
}

Node::~Node() {
    MarkDead();
}

// ---- tree

void Node::SetParent(Node& newParent, Keep keep) {
    // IsInside counts the node itself, so this also refuses a node as its own parent.
    if (newParent.IsInside(*this)) throw std::logic_error(name + " cannot be put into itself");
    // Both places are read before the move, since they depend on the old parent's place and size.
    const Affine world = ToWorld();
    const Vec3 local = LocalPosition();
    auto self = TakeFromParent();
    parent = &newParent;
    parent->children.push_back(std::move(self));
    if (keep == Keep::Local) {
        SetLocalPosition(local);
    } else {
        // What the new parent's place must be multiplied by to give the old world place. With
        // plain shifts, world 300 under a parent at 100 becomes 200.
        const Affine place = newParent.ToWorld().Inverse() * world;
        const auto length = [](Vec3 v) { return std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z); };
        scale = {length(place.x), length(place.y), length(place.z)};
        // An axis scaled to zero has lost its direction; a standard one stands in and avoids
        // dividing by zero.
        const Vec3 x = scale.x > 0 ? place.x * (1 / scale.x) : Vec3{1, 0, 0};
        const Vec3 y = scale.y > 0 ? place.y * (1 / scale.y) : Vec3{0, 1, 0};
        const Vec3 z = scale.z > 0 ? place.z * (1 / scale.z) : Vec3{0, 0, 1};
        rotation = Quaternion::FromAxes(x, y, z);
        SetLocalPosition(place.origin);
    }
    RefreshActive();
}

std::unique_ptr<Node> Node::TakeFromParent() {
    auto& siblings = parent->children;
    const auto at = siblings.begin() + SiblingIndex();
    // Ownership moves out before the erase, which would otherwise delete the node. `parent` stays
    // set, and SetSiblingIndex relies on that.
    auto self = std::move(*at);
    siblings.erase(at);
    Scene::Current().TreeChanged();
    return self;
}

int Node::SiblingIndex() const {
    if (!parent) return 0;
    const auto& siblings = parent->children;
    return static_cast<int>(
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& node) { return node.get() == this; }) -
        siblings.begin());
}

void Node::SetSiblingIndex(int index) {
    auto self = TakeFromParent();
    auto& siblings = parent->children;
    // The index counts among the others, as the node is already out. In A, B, C, moving A to 2
    // gives B, C, A; a larger index ends up there too.
    siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())),
                    std::move(self));
}

bool Node::IsInside(const Node& ancestor) const {
    for (const Node* node = this; node; node = node->parent)
        if (node == &ancestor) return true;
    return false;
}

Node* Node::Find(std::string_view path) const {
    const Node* at = this;
    while (!path.empty()) {
        const auto slash = std::min(path.find('/'), path.size());
        const std::string_view part = path.substr(0, slash);
        // Drops the name and its slash. The last name has no slash, so the cut is limited to what
        // is left: "b" has length 1, and 2 would be too many.
        path.remove_prefix(std::min(slash + 1, path.size()));
        if (part == "..") {
            at = at->parent;
        } else {
            const auto found = std::find_if(at->children.begin(), at->children.end(),
                                            [&](const auto& child) { return child->name == part; });
            at = found == at->children.end() ? nullptr : found->get();
        }
        if (!at) return nullptr;
    }
    // An empty path leads to the node itself.
    return const_cast<Node*>(at);
}

Node* Node::FindDeep(std::string_view wanted) const {
    std::vector<const Node*> level{this};
    while (!level.empty()) {
        std::vector<const Node*> next;
        // A whole level is searched before the next one, and the node's own name is not compared.
        for (const Node* node : level)
            for (const auto& child : node->children) {
                if (child->name == wanted) return child.get();
                next.push_back(child.get());
            }
        level = std::move(next);
    }
    return nullptr;
}

void Node::Destroy() {
    if (!Alive() || !parent) return;
    // The hooks run while the node still hangs in the tree, so OnDestroy can still look up its
    // parents.
    MarkDead();
    Scene::Current().Bury(TakeFromParent());
}

void Node::DestroyChildren() {
    while (!children.empty()) children.back()->Destroy();
}

std::vector<Node*> Node::ChildrenNow() const {
    std::vector<Node*> result;
    for (const auto& child : children) result.push_back(child.get());
    return result;
}

void Node::MarkDead() {
    if (!Alive()) return;
    // Switched off first, because RefreshActive passes over dead components: so OnDeactivate comes
    // before OnDestroy, here and in the children.
    if (active) {
        activeSelf = false;
        RefreshActive();
    }
    Die();
    for (size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (!component.Alive()) continue;
        // Only a component whose OnCreate was called gets OnDestroy.
        if (component.created) Guard(component.ClassName(), [&] { component.OnDestroy(); });
        component.Die();
    }
    for (Node* child : ChildrenNow()) child->MarkDead();
}

std::string Node::Path() const {
    // The root's name is left out unless the node is the root: Play in Menu under the root gives
    // "Menu/Play".
    return parent && parent->parent ? parent->Path() + "/" + name : name;
}

void Node::Visit(bool includeInactive, const std::function<void(Node&)>& visitor) {
    if (!includeInactive && !active) return;
    visitor(*this);
    for (size_t i = 0; i < children.size(); ++i) children[i]->Visit(includeInactive, visitor);
}

// ---- activity

void Node::SetActive(bool value) {
    activeSelf = value;
    RefreshActive();
}

void Node::RefreshActive() {
    const bool now = activeSelf && (parent ? parent->active : true);
    // Where nothing changes the walk ends: a child switched off by itself keeps its whole branch
    // quiet when the parent comes on.
    if (now == active || underConstruction) return;
    active = now;
    Scene::Current().TreeChanged();
    if (!active) ++deactivations;
    for (size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (!component.Alive() || !component.created) continue;
        Guard(component.ClassName(), [&] { active ? component.OnActivate() : component.OnDeactivate(); });
    }
    // The children read this node's `active`, so it has to be set by now.
    for (Node* child : ChildrenNow()) child->RefreshActive();
}

// ---- components

void Node::Attach(std::unique_ptr<Component> component) {
    component->node = this;
    components.push_back(std::move(component));
    Scene::Current().TreeChanged();
}

void Node::CreateComponents() {
    for (size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (component.created || !component.Alive()) continue;
        // Set before the hook: if OnCreate adds another component, this method is entered again
        // and must not create this one twice.
        component.created = true;
        Guard(component.ClassName(), [&] { component.OnCreate(); });
        // OnCreate may have removed its own component, hence the second look at Alive.
        if (active && component.Alive()) Guard(component.ClassName(), [&] { component.OnActivate(); });
    }
}

void Node::Remove(Component& component) {
    if (!component.Alive()) return;
    if (active) Guard(component.ClassName(), [&] { component.OnDeactivate(); });
    Guard(component.ClassName(), [&] { component.OnDestroy(); });
    component.Die();
    // Looked up only after the hooks, which may have changed the list.
    const auto at = std::find_if(components.begin(), components.end(),
                                 [&](const auto& owned) { return owned.get() == &component; });
    // The scene takes over the memory, so a component can remove itself from within its own
    // method.
    Scene::Current().Bury(std::move(*at));
    components.erase(at);
    Scene::Current().TreeChanged();
}

// ---- layout rectangle

Vec2 Node::Size() const {
    if (anchorMin == anchorMax || !parent) return sizeDelta;
    // With anchors apart, sizeDelta is what is added to the span between them: anchors 0 and 1 in
    // a parent 400 wide with -20 give 380.
    return (anchorMax - anchorMin) * parent->Size() + sizeDelta;
}

Rect Node::LocalRect() const {
    const Vec2 size = Size();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

void Node::SetOffsets(Vec2 min, Vec2 max) {
    sizeDelta = max - min;
    // The reverse of OffsetMin and OffsetMax. With min 10, max -30 and pivot 0.5, sizeDelta is -40
    // and the position 10 - 20 = -10.
    anchoredPosition = min + sizeDelta * pivot;
}

Vec2 Node::AnchorPoint() const {
    if (!parent) return {};
    const Vec2 at = anchorMin + (anchorMax - anchorMin) * pivot;
    const Vec2 fromPivot = at - parent->pivot;
    // Anchors at 0 in a parent 400 wide with pivot 0.5 give -0.5 * 400 = -200. When the difference
    // is zero, the climb through the parents' sizes is spared.
    return fromPivot == Vec2{} ? Vec2{} : fromPivot * parent->Size();
}

// ---- place in space

Vec3 Node::LocalPosition() const {
    const Vec2 flat = AnchorPoint() + anchoredPosition;
    return {flat.x, flat.y, depth};
}

void Node::SetLocalPosition(Vec3 value) {
    // Stored relative to the anchor point of this moment, so a parent resized later may carry the
    // node along.
    anchoredPosition = value.Flat() - AnchorPoint();
    depth = value.z;
}

void Node::SetWorldPosition(Vec3 value) {
    SetLocalPosition(parent ? parent->ToWorld().Inverse().Apply(value) : value);
}

Affine Node::ToParent() const {
    return Affine::From(LocalPosition(), rotation, scale);
}

Affine Node::ToWorld() const {
    // Climbs to the root at each call, so a loop over many points does better to keep the result.
    return parent ? parent->ToWorld() * ToParent() : ToParent();
}

}  // namespace Engine

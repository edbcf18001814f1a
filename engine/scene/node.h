#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/transform.h"

namespace Engine {

class CanvasGroup;
class ClipArea;
class Graphic;
struct NodeDescription;

// A scene object: a layout rectangle with a place in the tree. Sibling order is drawing order. Positions are
// in UI units, y up; the screen's middle is the world's origin.
class Node final : public Object {
public:
    ~Node() override;

    std::string name;

    // ---- tree
    Node* Parent() const { return parent; }
    const std::vector<std::unique_ptr<Node>>& Children() const { return children; }
    enum class Keep { Local, World };  // what stays the same when the parent changes
    void SetParent(Node& newParent, Keep keep = Keep::Local);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsLastSibling() { SetSiblingIndex(static_cast<int>(parent->children.size())); }
    bool IsInside(const Node& ancestor) const;
    // A child, or a path of names; none when there is nothing of that name.
    Node* Find(std::string_view path) const;
    // The nearest descendant of that name, level by level.
    Node* FindDeep(std::string_view name) const;
    void Destroy();
    void DestroyChildren();
    std::string Path() const;

    // ---- activity
    bool ActiveSelf() const { return activeSelf; }
    bool Active() const { return active; }  // itself and all parents
    void SetActive(bool value);
    // Counts how often this node stopped being active: what ran on it before is over.
    unsigned Deactivations() const { return deactivations; }

    // ---- components
    template <class T>
    T& Add() {
        auto owned = std::make_unique<T>();
        T& component = *owned;
        Attach(std::move(owned));
        if (!underConstruction) CreateComponents();
        return component;
    }
    template <class T>
    T* Get() const {
        for (const auto& component : components)
            if (auto* found = component->Alive() ? dynamic_cast<T*>(component.get()) : nullptr) return found;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        if (T* found = Get<T>()) return *found;
        return Add<T>();
    }
    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> result;
        for (const auto& component : components)
            if (auto* found = component->Alive() ? dynamic_cast<T*>(component.get()) : nullptr)
                result.push_back(found);
        return result;
    }
    // Itself first, then the children in order.
    template <class T>
    std::vector<T*> GetAllInChildren(bool includeInactive = true) {
        std::vector<T*> result;
        Visit(includeInactive, [&](Node& node) {
            for (T* found : node.GetAll<T>()) result.push_back(found);
        });
        return result;
    }
    template <class T>
    T* GetInChildren(bool includeInactive = true) {
        if (!includeInactive && !active) return nullptr;
        if (T* found = Get<T>()) return found;
        for (const auto& child : children)
            if (T* found = child->GetInChildren<T>(includeInactive)) return found;
        return nullptr;
    }
    template <class T>
    T* GetInParents() const {
        for (const Node* node = this; node; node = node->parent)
            if (T* found = node->Get<T>()) return found;
        return nullptr;
    }
    void Remove(Component& component);
    void Visit(bool includeInactive, const std::function<void(Node&)>& visitor);

    // ---- layout rectangle
    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    Vec2 Pivot() const { return pivot; }
    Vec2 AnchoredPosition() const { return anchoredPosition; }
    Vec2 SizeDelta() const { return sizeDelta; }
    void SetAnchors(Vec2 min, Vec2 max) { anchorMin = min, anchorMax = max; }
    void SetPivot(Vec2 value) { pivot = value; }
    void SetAnchoredPosition(Vec2 value) { anchoredPosition = value; }
    void SetSizeDelta(Vec2 value) { sizeDelta = value; }
    // Distance of the lower left and upper right corners from their anchors.
    Vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
    Vec2 OffsetMax() const { return anchoredPosition + sizeDelta * (Vec2{1, 1} - pivot); }
    void SetOffsets(Vec2 min, Vec2 max);
    void Stretch() { SetAnchors({0, 0}, {1, 1}), SetOffsets({}, {}); }
    Vec2 Size() const;
    void SetSize(Vec2 size) { sizeDelta = sizeDelta + size - Size(); }
    Rect LocalRect() const;  // the pivot is its origin

    // ---- place in space
    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 value);
    Vec3 WorldPosition() const { return ToWorld().origin; }
    void SetWorldPosition(Vec3 value);
    Vec3 LocalScale() const { return scale; }
    void SetLocalScale(Vec3 value) { scale = value; }
    void SetLocalScale(float value) { scale = {value, value, value}; }
    const Quaternion& LocalRotation() const { return rotation; }
    void SetLocalRotation(const Quaternion& value) { rotation = value; }
    Vec3 LocalEuler() const { return rotation.ToEuler(); }
    void SetLocalEuler(Vec3 degrees) { rotation = Quaternion::FromEuler(degrees); }
    Affine ToParent() const;
    Affine ToWorld() const;
    Vec2 WorldToLocal(Vec2 point) const { return ToWorld().Unproject(point); }
    Vec2 LocalToWorld(Vec2 point) const { return ToWorld().Project(point); }

    // ---- drawing
    // Lifts the node with its children out of the sibling order, for drawing and for touch; higher is nearer.
    std::optional<int> sortOrder;
    // Orders below this node are compared only with each other: a popup's cards stay in their popup.
    bool sortScope = false;

    // The template part this node was made from; none for nodes made by code.
    const std::shared_ptr<const NodeDescription>& Description() const { return description; }

private:
    friend class Scene;
    friend class Component;
    friend class CanvasGroup;
    friend class ClipArea;
    friend class Graphic;
    friend class DrawList;
    friend class LayoutGroup;
    friend class TemplateBuilder;

    Node() = default;
    void Attach(std::unique_ptr<Component> component);
    void CreateComponents();
    // For loops that call game code, which may take children away. Their memory stays for the frame.
    std::vector<Node*> ChildrenNow() const;
    void MarkDead();
    void RefreshActive();
    Vec2 AnchorPoint() const;  // where anchoredPosition counts from, in the parent's coordinates
    std::unique_ptr<Node> TakeFromParent();

    Node* parent = nullptr;
    std::vector<std::unique_ptr<Node>> children;
    std::vector<std::unique_ptr<Component>> components;
    std::shared_ptr<const NodeDescription> description;
    bool activeSelf = true, active = false, underConstruction = false;
    unsigned deactivations = 0;

    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vec2 anchoredPosition, sizeDelta{100, 100};
    float depth = 0;  // z of the local position
    Vec3 scale{1, 1, 1};
    Quaternion rotation;

    // What the drawing pass asks for at every node, every frame.
    Graphic* graphic = nullptr;
    CanvasGroup* canvasGroup = nullptr;
    ClipArea* clipArea = nullptr;
    bool hasRows = false;  // a layout group's children draw about where their rectangles are
};

template <class T>
Handle<T> FieldBinder::Refer(const std::string& field, Node* node) {
    if constexpr (std::is_same_v<T, Node>) {
        return node;
    } else {
        if (!node) return {};
        T* component = node->Get<T>();
        if (!component) Fail(field, "the node \"" + node->name + "\" has no component of that kind");
        return component;
    }
}

}  // namespace Engine

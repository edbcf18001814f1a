#pragma once

#include "engine/scene/templates.h"
#include "framework/core/common.h"

namespace Pellam {

class ObjPool;

// Marks every copy of a pool.
class PoolObject final : public Component {
private:
    friend class ObjPool;
    bool isInPool = false;
    ObjPool* pool = nullptr;
    TEMPLATE_FIELDS(PoolObject, Component)
};

// Hands out copies of one template (cards, rows, flying coins) and takes them back, instead of making and
// destroying them. A copy that was destroyed with a parent is forgotten.
class ObjPool {
public:
    enum class PoolBehaviour {
        Deactivate,
        Fade,  // idle copies stay active, but cannot be seen or touched
    };

    // Idle copies wait under `parent`, or at the top of the scene.
    explicit ObjPool(Prefab objectPrefab, int initialSize = 0, Node* parent = nullptr,
                     PoolBehaviour poolBehaviour = PoolBehaviour::Deactivate);
    ~ObjPool();
    ObjPool(const ObjPool&) = delete;

    // The copy that has been idle since it was first made; `instantiated` tells when there was none.
    Node& GetObject(bool* instantiated = nullptr);
    // Under another parent, over what is already there.
    Node& GetObject(Node& newParent, bool* instantiated = nullptr);
    template <class T, class... Where>
    T& GetObject(Where&&... where) {
        if (T* component = GetObject(std::forward<Where>(where)...).template Get<T>()) return *component;
        throw TemplateError("the pooled template has no such component at its root");
    }

    void BackToPool();  // all of them
    static void BackToPool(Node& object);
    void DestroyAllObjects();
    std::vector<Node*> GetUsingObjects();

    // A holder for idle copies; an active one is there, but cannot be seen.
    static Node& CreatePoolContainer(Node& containerParent, const std::string& name = "pool_container",
                                     bool isActive = false);

private:
    PoolObject& Make();
    void Show(PoolObject& object, bool show);
    void TakeBack(PoolObject& object);
    void ForgetDestroyed();

    const Prefab objectPrefab;
    const Handle<Node> parent;
    const PoolBehaviour poolBehaviour;
    std::vector<Handle<PoolObject>> poolObjects;
};

}  // namespace Pellam

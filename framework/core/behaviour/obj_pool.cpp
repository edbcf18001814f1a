/*
 * Lends out copies of one prefab and keeps a handle to each copy it made, lent or idle; the marker
 * component on a copy tells which of the two it is. GetObject shows an idle copy or one just made,
 * and TakeBack, which each return goes through, puts a copy back under the parent and hides it.
 * Methods that walk the list first drop the handles of destroyed copies.
 */
#include "framework/core/behaviour/obj_pool.h"

#include "engine/basics/console.h"
#include "engine/scene/canvas_group.h"
#include "engine/scene/scene.h"

namespace Pellam {

COMPONENT(PoolObject)

ObjPool::ObjPool(Prefab objectPrefab, int initialSize, Node* parent, PoolBehaviour poolBehaviour)
    : objectPrefab(std::move(objectPrefab)),
      parent(parent ? parent : &Scene::Current().Root()),
      poolBehaviour(poolBehaviour) {
    for (int i = 0; i < initialSize; ++i) Make();
}

// The copies live on after their pool. Without its pool pointer, one that is returned later ends
// in the warning of BackToPool instead of a call into a dead pool.
ObjPool::~ObjPool() {
    ForgetDestroyed();
    for (const auto& object : poolObjects) object->pool = nullptr;
}

PoolObject& ObjPool::Make() {
    PoolObject& object = Templates::Create(objectPrefab, *parent).Add<PoolObject>();
    object.pool = this;
    poolObjects.push_back(object);
    // A new copy starts idle like a returned one, so GetObject has to show it.
    TakeBack(object);
    return object;
}

void ObjPool::Show(PoolObject& object, bool show) {
    object.isInPool = !show;
    if (poolBehaviour == PoolBehaviour::Deactivate) return object.GetNode().SetActive(show);
    CanvasGroup& group = object.GetNode().GetOrAdd<CanvasGroup>();
    group.alpha = show ? 1 : 0;
    group.interactable = group.blocksRaycasts = show;
}

Node& ObjPool::GetObject(bool* instantiated) {
    ForgetDestroyed();
    const auto idle = std::find_if(poolObjects.begin(), poolObjects.end(),
                                   [](const auto& object) { return object->isInPool; });
    const bool isNew = idle == poolObjects.end();
    if (instantiated) *instantiated = isNew;
    // Make appends to the list and may invalidate `idle`, so it is only dereferenced when nothing
    // was made.
    PoolObject& object = isNew ? Make() : **idle;
    Show(object, true);
    return object.GetNode();
}

Node& ObjPool::GetObject(Node& newParent, bool* instantiated) {
    Node& object = GetObject(instantiated);
    object.SetParent(newParent);
    return object;
}

void ObjPool::TakeBack(PoolObject& object) {
    // Once the parent is destroyed, a copy stays where it is and is only hidden.
    if (parent) object.GetNode().SetParent(*parent);
    Show(object, false);
}

void ObjPool::BackToPool() {
    ForgetDestroyed();
    for (const auto& object : poolObjects) TakeBack(*object);
}

void ObjPool::BackToPool(Node& object) {
    PoolObject* marker = object.Get<PoolObject>();
    if (marker && marker->pool) return marker->pool->TakeBack(*marker);
    Console::Warning(
        Fmt("[ObjectPool]BackToPool: The gameObject {0} does not belong to any pool.", object.name));
}

void ObjPool::DestroyAllObjects() {
    ForgetDestroyed();
    for (const auto& object : std::exchange(poolObjects, {})) object->GetNode().Destroy();
}

std::vector<Node*> ObjPool::GetUsingObjects() {
    ForgetDestroyed();
    std::vector<Node*> used;
    for (const auto& object : poolObjects)
        if (!object->isInPool) used.push_back(&object->GetNode());
    return used;
}

void ObjPool::ForgetDestroyed() {
    std::erase_if(poolObjects, [](const auto& object) { return !object; });
}

Node& ObjPool::CreatePoolContainer(Node& containerParent, const std::string& name, bool isActive) {
    Node& container = Scene::Current().Create(name, containerParent);
    container.SetActive(isActive);
    if (isActive) container.Add<CanvasGroup>().alpha = 0;
    return container;
}

}  // namespace Pellam

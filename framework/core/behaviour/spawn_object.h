#pragma once

#include <optional>

#include "framework/core/behaviour/obj_pool.h"
#include "framework/core/behaviour/ui_base_behaviour.h"

namespace Pellam {

// A pooled decoration, such as a drop of rain, that gives itself back after a while.
class SpawnObject : public UIBaseBehaviour {
public:
    // A subclass starts its movement here.
    virtual void Spawned();
    void Die() { ObjPool::BackToPool(GetNode()); }
    Node& ParentRectT() const { return *GetNode().Parent(); }

protected:
    void OnFrame() override;

private:
    int destroyThreshold = 20;  // seconds of real time
    double beginTime = 0;
    TEMPLATE_FIELDS(SpawnObject, UIBaseBehaviour, destroyThreshold)
};

// Lets some of them appear again and again.
class ObjectSpawner : public UIBaseBehaviour {
protected:
    void OnStart() override;
    void OnFrame() override;
    virtual void SpawnObjects();

private:
    Prefab spawnObjectPrefab;
    float spawnRate = 0;  // seconds between two waves
    int minCount = 1, maxCount = 20;
    float timer = 0;
    std::optional<ObjPool> spawnObjectPool;
    TEMPLATE_FIELDS(ObjectSpawner, UIBaseBehaviour, spawnObjectPrefab, spawnRate, minCount, maxCount)
};

}  // namespace Pellam

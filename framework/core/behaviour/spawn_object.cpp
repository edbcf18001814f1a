/*
 * A spawner takes a random number of copies from its pool every `spawnRate` seconds of game time,
 * while each copy measures its own life in real time and then returns itself.
 */
#include "framework/core/behaviour/spawn_object.h"

#include "engine/basics/clock.h"
#include "engine/basics/random.h"
#include "engine/scene/game_time.h"

namespace Pellam {

COMPONENT(SpawnObject)
COMPONENT(ObjectSpawner)

void SpawnObject::Spawned() {
    beginTime = Clock::Current().RealSeconds();
}

void SpawnObject::OnFrame() {
    if (Clock::Current().RealSeconds() - beginTime < destroyThreshold) return;
    // Idle copies of a fading pool stay active; the restart avoids another return on the next
    // frame.
    beginTime = Clock::Current().RealSeconds();
    Die();
}

void ObjectSpawner::OnStart() {
    spawnObjectPool.emplace(spawnObjectPrefab, 0, &GetNode(), ObjPool::PoolBehaviour::Fade);
}

void ObjectSpawner::OnFrame() {
    timer -= GameTime::Frame();
    if (timer > 0) return;
    timer = spawnRate;
    SpawnObjects();
}

void ObjectSpawner::SpawnObjects() {
    for (int left = Dice().Between(minCount, maxCount); left > 0; --left)
        spawnObjectPool->GetObject<SpawnObject>().Spawned();
}

}  // namespace Pellam

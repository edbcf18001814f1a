#include "app/start.h"

#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "framework/core/thread_manager.h"

void StartGame() {
    Pellam::ThreadManager::Instance();  // before any worker thread wants it
    Engine::Templates::Create("Start", Engine::Scene::Current().Root());
}

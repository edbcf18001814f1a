#include "app/start.h"

#include "engine/scene/scene.h"
#include "engine/scene/templates.h"

void StartGame() {
    Engine::Templates::Create("Start", Engine::Scene::Current().Root());
}

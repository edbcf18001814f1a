#include "app/start.h"

#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "framework/core/thread_manager.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/theme_manager.h"

void StartGame() {
    Pellam::ThreadManager::Instance();  // before any worker thread wants it
    Engine::Templates::Create("Managers/Themes", Engine::Scene::Current().Root());
    Pellam::ThemeManager::Instance()->Initial();
    Pellam::LocalizationManager::Instance().Initial("Localization");
    Engine::Templates::Create("Start", Engine::Scene::Current().Root());
}

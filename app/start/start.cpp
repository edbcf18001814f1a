/*
 * Readies the services, the thread manager, the ads helper and the rating action, and only then
 * creates the template "Start" under the root of the current scene, so all of them are in place
 * when it comes up.
 */
#include "app/start/start.h"

#include "app/start/services.h"
#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/platform/platform_tool.h"
#include "shop/ads_purchases/ads/mobile_ads_helper.h"
#include "shop/ads_purchases/prompts/rate.h"

void StartGame() {
    StartServices();
    Pellam::ThreadManager::Instance();  // before any worker thread wants it
    Game::IMobileAdsHelper::Use(Pellam::Ads::MobileAdsHelper::Instance());
    Pellam::PlatformTool::DoRate = Pellam::Android::Rate::Do;
    Engine::Templates::Create("Start", Engine::Scene::Current().Root());
}

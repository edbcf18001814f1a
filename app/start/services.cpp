/*
 * Decides which services the game talks to. With "hosted" the shipped settings stay; with "off",
 * or when the local service does not start, the addresses are emptied and the game is marked
 * offline. Any other value, or none, starts a local service whose settings are added.
 */
#include "app/start/services.h"

#include <memory>

#include "engine/basics/guard.h"
#include "engine/platform/paths.h"
#include "engine/platform/shipped_settings.h"
#include "online/service/local_service.h"

namespace {

std::unique_ptr<Cloud::LocalService>& Own() {
    static auto* service = new std::unique_ptr<Cloud::LocalService>;  // a killed program stops nothing
    return *service;
}

void StartOwn() {
    auto service = std::make_unique<Cloud::LocalService>(Engine::Paths::Device() / "service");
    service->Start();
    Engine::AddShippedSettings(service->GameSettings());
    // Kept only after Start and the settings have succeeded; an exception before this destroys the
    // service and leaves Own empty.
    Own() = std::move(service);
}

}  // namespace

void StartServices() {
    const std::string services = Engine::ShippedSetting("services");
    if (services == "hosted") return;
    if (services != "off" && Engine::Guard("The local service", StartOwn)) return;
    Engine::AddShippedSettings({{"offline", "yes"},
                                {"net_time_url", ""},
                                {"geo_ip_url", ""},
                                {"token_url", ""},
                                {"firebase_url", ""},
                                {"firebase_sdk_url", ""},
                                {"firebase_store_bucket", ""},
                                {"google_cloud_api_url", ""},
                                {"sandbox_graph_url", ""}});
}

void StopServices() {
    // Does nothing when no local service was started.
    Own().reset();
}

Cloud::LocalService* OwnService() {
    // Null when no local service is running.
    return Own().get();
}

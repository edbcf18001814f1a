/*
 * Reports the start of usage, attribution and tuning services to the Recorder, and later each
 * successful purchase. Initial starts them in turn; the attribution step also adds ForwardPurchase
 * to the event log's listeners, and from then on it picks the purchases out of the events.
 */
#include "online/cloud/telemetry/exter_sdk_helper.h"

#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "game/data/tables/config_helper.h"
#include "online/cloud/sdk/recorder.h"

namespace Game::ExterSDKHelper {

namespace {

constexpr auto LogTag = "ExterSDKHelper";

}  // namespace

void Initial() {
    // An exception skips the starts that are left, but it is reported and doesn't reach the
    // caller.
    try {
        InitialFlurry(ConfigHelper::Instance().FlurryApiKey);
        InitialAppsFlyer(ConfigHelper::Instance().AppsFlyerKey);
        AndroidPerformanceTuner();
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "初始化第三方SDK", error);
    }
}

void InitialFlurry(const std::string& key) {
    // Records only whether there is a key, not the key itself.
    Recorder::Record("usage", "Start", {{"Version", GameContext::AppVersion}, {"HasKey", !key.empty()}});
}

void InitialAppsFlyer(const std::string& key) {
    Recorder::Record("attribution", "Start", {{"App", ConfigHelper::AppId}, {"HasKey", !key.empty()}});
    // Each call adds one more listener, so a second call would have every purchase recorded twice.
    EventLog::Instance().OnEvent.push_back(ForwardPurchase);
}

void AndroidPerformanceTuner() {
    Recorder::Record("tuning", "Start", {{"Version", GameContext::AppVersion}});
    Log::Info(LogTag, "Performance tuner started: Ok");
}

void ForwardPurchase(const EventEntity& entity) {
    if (entity.EventCategory != EventCategory::PurchaseSuccess) return;
    // Errors are caught here, so they don't reach the code that raised the event.
    try {
        const Decimal revenue = ExtensionHelper::Parse(entity.Parameters(), "Money", Decimal());
        Recorder::Record("attribution", "af_purchase",
                         {{"af_content_id", entity.ThirdCategory},
                          {"af_content_type", entity.SubCategory},
                          {"af_revenue", revenue.ToString()},
                          {"af_currency", "USD"}});
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException("AppsFlyer", "上传AppsFlyer事件", error);
    }
}

}  // namespace Game::ExterSDKHelper

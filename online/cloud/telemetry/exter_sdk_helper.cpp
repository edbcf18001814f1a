#include "online/cloud/telemetry/exter_sdk_helper.h"

#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "game/common.h"
#include "online/cloud/sdk/recorder.h"

namespace Game::ExterSDKHelper {

namespace {

constexpr auto LogTag = "ExterSDKHelper";

}  // namespace

void Initial() {
    try {
        for (const char* kit : {"usage", "attribution", "tuning"})
            Recorder::Record(kit, "Start", {{"Version", GameContext::AppVersion}});
        EventLog::Instance().OnEvent.push_back(ForwardPurchase);
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "初始化第三方SDK", error);
    }
}

void ForwardPurchase(const EventEntity& entity) {
    if (entity.EventCategory != EventCategory::PurchaseSuccess) return;
    const auto money = entity.Parameters().find("Money");
    const auto revenue =
        money == entity.Parameters().end() ? std::nullopt : Decimal::Parse(money->second.ToString());
    Recorder::Record("attribution", "af_purchase",
                     {{"af_content_id", entity.ThirdCategory},
                      {"af_content_type", entity.SubCategory},
                      {"af_revenue", revenue.value_or(Decimal()).ToString()},
                      {"af_currency", "USD"}});
}

}  // namespace Game::ExterSDKHelper

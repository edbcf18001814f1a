/*
 * Fills the fields of ConfigHelper, first from the file of the last accepted answer, then from the
 * cloud. A fresh answer passes the platform and version checks, is written to that file and then
 * applied. Both ways end in ParseAppConfig, so the next start reads back what was applied here.
 * Standard exceptions are reported on either way and do not reach the caller.
 */
#include "app/start/app_config.h"

#include <algorithm>

#include "engine/basics/numbers.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "game/data/comm_events.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "online/cloud/sdk/firebase_helper.h"
#include "online/mailbox/system_message_manager.h"
#include "shop/offers/packages/gift_package_manager.h"

namespace Game::AppConfig {

namespace {

constexpr auto LogTag = "ServiceLoader";
constexpr std::string_view ThisPlatform = "_Android", OtherPlatform = "_IOS";

void ChoosePlatform(TextMap& dic) {
    // The loop walks a copy, because erasing and adding keys would disturb a walk over dic itself.
    // From X=1, X_Android=2 and X_IOS=3 only X=2 remains.
    const TextMap all = dic;
    for (const auto& [key, value] : all) {
        const bool own = key.ends_with(ThisPlatform);
        if (!own && !key.ends_with(OtherPlatform)) continue;
        dic.erase(key);
        if (own) dic[key.substr(0, key.size() - ThisPlatform.size())] = value;
    }
}

bool IsForThisVersion(const TextMap& dic) {
    const std::string versions = ExtensionHelper::Parse(dic, "VersionList", "");
    // No list means the answer is for all versions. Otherwise one entry must equal the version in
    // full: "1.2;1.3" fits 1.3 but not 1.3.1.
    if (versions.empty()) return true;
    Log::Info(LogTag, "VersionList:" + versions);
    if (std::ranges::count(ExtensionHelper::Split(versions, ';'), GameContext::AppVersion)) return true;
    Log::Info(LogTag, "当前配置不包含当前版本[" + GameContext::AppVersion + "],忽略配置内容");
    return false;
}

void ReportPrediction(const TextMap& dic, const char* key, const char* name, const char* remark) {
    if (!dic.contains(key)) return;
    // A value that cannot be read counts as no.
    const bool expected = ParseBool(dic.at(key)).value_or(false);
    Log::Info(LogTag, "预测{0}结果:{1}", name, expected);
    if (expected)
        EventLog::Instance().Info(
            CommHelper::CreateEventEntity(LogTag, EventCategory::Feedback, "Predictions", name, remark));
}

void DealAfterGetRemoteConfig(const TextMap& dic) {
    // An empty answer leaves the saved file and the fields alone.
    if (dic.empty()) return Log::Info(LogTag, "暂无远程配置项");
    const std::string file = ResPath::AppConfigFileFullName();
    // Saved after ChoosePlatform has run, so ReadAppConfig need not sort out platforms.
    FileHelper::SaveBinary(file, JSon::Serialize(dic), true);
    Log::Info(LogTag, "远程配置保存到文件[" + file + "]成功");
    ParseAppConfig(dic);
    Log::Info(LogTag, "应用远程配置成功");
    // The loader's later stage calls this too; it is asked again here because the fields have just
    // been set anew.
    SystemMessageManager::Instance().StartIfEnabled();
    const std::string packages = ExtensionHelper::Parse(dic, "GiftPackageProduct", "");
    if (!packages.empty()) GiftPackageManager::Instance().ParseGiftPackage(packages);
    ReportPrediction(dic, "ChurnPredictions", "Churn", "预测会流失");
    ReportPrediction(dic, "PurchasePredictions", "Iap", "预测会购买");
}

}  // namespace

void ReadAppConfig() {
    const std::string file = ResPath::AppConfigFileFullName();
    try {
        const auto content = FileHelper::ReadBinary(file, true);
        // A missing file and an empty one are treated alike: the fields keep their defaults.
        if (!content || content->empty()) return Log::Info(LogTag, "配置文件内容为空,使用缺省配置");
        const auto dic = JSon::Deserialize<TextMap>(*content);
        if (dic.empty()) return Log::Warn(LogTag, "解析配置文件内容失败");
        Log::Info(LogTag, "从文件[" + file + "]读取配置成功,");
        ParseAppConfig(dic);
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "解析配置文件", error);
        Log::Info(LogTag, "解析配置文件失败,使用缺省配置");
    }
}

void ParseAppConfig(const TextMap& dic) {
    ConfigHelper& config = ConfigHelper::Instance();
    // Remembered before the fields are overwritten, so that the message goes out only on a real
    // change.
    const bool hadBanner = config.EnableBannerAd;
    // Each field's name is its key in dic and its present value the fallback, so a new tunable
    // needs no line here.
    VisitFields(config, [&dic](const std::string& name, auto& field) {
        field = ExtensionHelper::Parse(dic, name, field);
    });
    Log::Info(LogTag, "IsReview:{0}", config.IsReview);
    if (!config.IsEnableBigQuery) Log::Info(LogTag, "不启用BigQuery");
    if (config.EnableBannerAd == hadBanner) return;
    Log::Info(LogTag, "EnableBannerAd value changed");
    MessageHub::Instance().Broadcast(MessageId::AdjustForAd);
}

void GetRemoteAppConfig() {
    try {
        // The answer arrives through the callback, which has its own handler; this one covers the
        // asking.
        FirebaseHelper::Instance().FetchRemoteConfigAsync(AcceptRemoteConfig);
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "获取远程配置", error);
    }
}

void AcceptRemoteConfig(TextMap dic) {
    try {
        // Comes before the version check, so that a VersionList_Android takes effect as
        // VersionList.
        ChoosePlatform(dic);
        if (IsForThisVersion(dic)) DealAfterGetRemoteConfig(dic);
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "解析远程配置", error);
    }
}

}  // namespace Game::AppConfig

/*
 * Settles which id the player goes by, starts the cloud services with it and reports that the game
 * was opened. The steps share the UserInfo singleton: CheckUserId writes UserId there and
 * InitialGoogleAPI hands it to Firebase, so the id has to be settled first. CheckUserId is a
 * routine that waits between its tries, while the other two run through in one go. A certificate
 * that can't be read or a settings file that can't be deleted is reported and doesn't stop the
 * start.
 */
#include "app/start/start_steps.h"

#include <algorithm>
#include <filesystem>

#include "app/start/app_config.h"
#include "engine/basics/random.h"
#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/platform/platform_tool.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "game/data/comm_events.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "online/cloud/record/cloud_copy.h"
#include "online/cloud/record/fire_base_manager.h"
#include "online/cloud/telemetry/google_cloud_api.h"

namespace Game::StartSteps {

using namespace ExtensionHelper;

namespace {

constexpr auto LogTag = "ServiceLoader";
constexpr int MostTries = 30;

// Lower case makes one id of two spellings, and IsBlocked relies on it, as it looks for a small f
// only.
std::string AdvertisingId() {
    std::string id(Trim(PlatformTool::GetAdvertisingID()));
    std::ranges::transform(id, id.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return id;
}

// Who forbids ads to follow him has an id of zeros only.
bool IsBlocked(std::string id) {
    // Without the dashes 00000000-0000-0000-0000-000000000000 is zeros only. An id of nothing but
    // f counts as blocked too, and so would an empty one, which is why ChooseUserId asks for that
    // first.
    std::erase(id, '-');
    return id.find_first_not_of('0') == id.npos || id.find_first_not_of('f') == id.npos;
}

std::string RandomId() {
    std::string id;
    for (int digit = 0; digit < 32; ++digit) id += "0123456789abcdef"[Dice().Between(0, 15)];
    return id;
}

// Takes the first that is there: the advertising id unless it is blocked, then the device's id,
// then 32 random hex digits. The last is new at each call, so the caller has to keep the result.
std::string ChooseUserId() {
    const std::string id = AdvertisingId();
    Log::Info(LogTag, "获取的广告ID:" + id);
    if (!id.empty() && !IsBlocked(id)) return id;
    if (!id.empty()) Log::Info(LogTag, "获取广告ID失败");
    Log::Info(LogTag, "正在尝试使用设备标识符作为用户ID...");
    if (!GameContext::EnvironmentInfo.DeviceId.empty()) return GameContext::EnvironmentInfo.DeviceId;
    Log::Info(LogTag, "设备标识符获取为空,生成GUID作为用户ID");
    return RandomId();
}

std::string ReadCertificate(const char* name) {
    const std::string file = ResPath::StreamingAssetsPath() + "/" + name;
    std::string bytes;
    // A file that can't be read ends as empty bytes, the same as an empty file, so callers need to
    // test for emptiness only.
    try {
        bytes = FileHelper::ReadBytes(file, true).value_or("");
    } catch (const std::exception& error) {
        Log::Warn(LogTag, error.what());
    }
    Log::Info(LogTag, "Read {0} bytes:{1}", name, bytes.size());
    return bytes;
}

// Reported when it isn't there: whoever needs it stays off.
std::string Certificate(const char* name, const char* api) {
    std::string bytes = ReadCertificate(name);
    if (bytes.empty())
        EventLog::Instance().Info(
            CommHelper::CreateEventEntity(LogTag, EventCategory::Exception, "读取证书", api,
                                          "读取证书" + std::filesystem::path(name).stem().string() + "失败"));
    return bytes;
}

EventEntity OpenEvent(const UserInfo& user) {
    const std::string day = ToDateStr(user.OpenTime);
    if (user.IsFirstTimeOpen())
        return CommHelper::CreateEventEntity(LogTag, EventCategory::FirstOpen, day, "", "首次打开APP");
    return CommHelper::CreateEventEntity(LogTag, EventCategory::OpenApp, day, TextOf(user.OpenGameTimes),
                                         Fmt("第{0}次打开APP", user.OpenGameTimes));
}

void DeleteAppConfig() {
    const std::string file = ResPath::AppConfigFileFullName();
    try {
        // When there is no such file, remove returns false without throwing, and nothing is
        // logged.
        if (std::filesystem::remove(file)) Log::Info(LogTag, "删除配置文件[" + file + "]成功");
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "版本升级删除配置文件", error);
    }
}

}  // namespace

// Replaces UserId whatever it holds, so it is for a player whose id is still empty.
Routine CheckUserId() {
    Log::Info(LogTag, "用户ID为空,正在生成ID...");
    // The advertising id may come late. At most 30 waits of 0.1 seconds hold the start up for
    // about three seconds; after that ChooseUserId makes do with what there is.
    for (int tries = 1; AdvertisingId().empty() && tries <= MostTries; ++tries) {
        Log::Info(LogTag, "获取广告ID失败,正在进行第{0}次尝试...", tries);
        co_await Seconds(0.1f);
    }
    co_await NextFrame();
    UserInfo::Instance().UserId = ChooseUserId();
    Log::Info(LogTag, "当前用户ID为:" + UserInfo::Instance().UserId);
}

void InitialGoogleAPI() {
    CloudCopy::Instance().Start();
    FireBaseManager& cloud = FireBaseManager::Instance();
    IFireBaseManager::Use(cloud);
    // Added before Initial is called, so that the completion can't be missed however soon it
    // comes. The reference to the singleton stays good after this function has returned, which one
    // to a local object would not.
    cloud.InitialCompletedAcion += [&cloud] {
        cloud.CheckMyInfo();
        AppConfig::GetRemoteAppConfig();
    };

    const ConfigHelper& config = ConfigHelper::Instance();
    cloud.Initial({.Url = config.FirebaseUrl,
                   .StoreBucket = config.FirebaseStoreBucket,
                   .ServiceAccountEmail = config.FireBaseServiceAccount,
                   .ApiKey = config.GoogleApiKey,
                   .CerFileBytes = Certificate("fbi.p12", "Firebase API"),
                   .Scope = config.FireBaseScope,
                   .MinRenewIntervalInRemoteConfig = ConfigHelper::MinRenewIntervalInRemoteConfig,
                   .UserId = UserInfo::Instance().UserId});
    // Firebase is started even with empty certificate bytes; this one is left out altogether.
    if (const std::string certificate = Certificate("gci.p12", "Goolge Cloud API"); !certificate.empty())
        GoogleCloudApi::Instance().Initial({.ServiceAccount = config.GoogleServiceAccount,
                                            .CerFileBytes = certificate,
                                            .Scope = config.GoogleBigQueryUrl,
                                            .ApiKey = config.GoogleApiKey});
}

void UploadStartEvents() {
    const UserInfo& user = UserInfo::Instance();
    const auto& device = GameContext::EnvironmentInfo;
    EventEntity open = OpenEvent(user);
    open.AddParameter("OpenTime", ToDatetimeStr(user.OpenTime.ToUniversal()));
    open.AddParameter("OpenGameTimes", user.OpenGameTimes);
    open.AddParameter("DeviceId", device.DeviceId);
    open.AddParameter("DeviceName", device.DeviceName);
    open.AddParameter("OS", device.OS);
    open.AddParameter("LocalTime", ToDatetimeStr(user.OpenTime));
    open.AddParameter("Tool", ToStr(user.FreeToolTimes()));
    EventLog::Instance().Info(open);

    const std::string& before = user.LastAppVersion;
    const std::string& now = GameContext::AppVersion;
    // An empty LastAppVersion means there is no earlier version to compare with. Only a real
    // change, say from 1.0 to 1.1, is reported and costs the stored settings file.
    if (before.empty() || before == now) return;
    EventLog::Instance().Info(CommHelper::CreateEventEntity(LogTag, EventCategory::Feedback, "AppUpgrade",
                                                            now, "从" + before + "升级到" + now));
    DeleteAppConfig();
}

}  // namespace Game::StartSteps

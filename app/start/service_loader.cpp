/*
 * Brings the game up in stages behind the loading page. Init switches saving off and listens for
 * uncaught errors; Initial then runs the stages, giving a frame away at each progress mark.
 * Configuration and the player's record come first, because sounds, user checks and the choice of
 * path read them. A first launch opens the home screen before the later features start, any other
 * launch after them. Work wrapped in Step may fail without stopping the rest; work outside it may
 * not.
 */
#include "app/start/service_loader.h"

#include "app/start/app_config.h"
#include "app/start/game_controller.h"
#include "app/start/start_steps.h"
#include "app/start/test_data.h"
#include "engine/basics/console.h"
#include "engine/host/application.h"
#include "engine/platform/settings.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/platform/platform_tool.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/message_popups.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "framework/ui/sound_manager.h"
#include "framework/ui/widgets/loader_helper.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/ads.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "game/events/activities/game_activities.h"
#include "game/events/quests/quests_manager.h"
#include "game/rewards/owed_rewards.h"
#include "game/shell/boot/ui_controller.h"
#include "game/story/progress/asset_manager.h"
#include "game/story/progress/story_manager.h"
#include "online/cloud/social/cache_helper.h"
#include "online/cloud/social/social_profile.h"
#include "online/cloud/telemetry/exter_sdk_helper.h"
#include "online/cloud/telemetry/telemetry.h"
#include "online/leaderboards/group_leaderboard_manager.h"
#include "online/mailbox/system_message_manager.h"
#include "shop/ads_purchases/billing/purchase_start.h"
#include "shop/offers/offers_start.h"

namespace Game {

COMPONENT(ServiceLoader)

namespace {

constexpr auto LogTag = "ServiceLoader";
constexpr auto LogTypeSetting = "LogType";
constexpr float SecondsToReadFailure = 10;

// A step that fails is reported, and the game starts without what it would have brought.
void Step(const std::string& title, const std::function<void()>& step) {
    try {
        step();
    } catch (const std::exception& error) {
        Console::Error(title + ": " + error.what());
        EventLog::Instance().ReportException(LogTag, title, error);
    }
}

// What no feature has caught itself. It may come from any thread.
void ReportUncaught(const ConsoleEntry& entry) {
    // Other console entries, such as plain errors, are not reported from here.
    if (entry.severity != Severity::Exception) return;
    // The text is copied, since the entry is only borrowed and the action runs later.
    ThreadManager::Action([text = entry.text] {
        EventLog::Instance().ReportException(LogTag, "未知错误", std::runtime_error(text));
    });
}

void KeepLogLevel() {
    // Runs after a save; Init reads the value back at the next start.
    Settings::Instance().SetInt(LogTypeSetting, Log::LogLevel.load().Level);
}

void TellWhetherSavingWorks(bool works) {
    // Good news passes as a toast, while a failure is queued as a popup that the player meets in
    // its turn.
    if (works) return MsgBox::LocalizationToast("txtSaveWorksAgain");
    PopupManager::Instance().Enqueue("MessagePopup", MessageData{LocalizedText("txtSaveFailed")});
}

// Nothing is saved before the player's record has been read: a failure must not overwrite it.
void LoadPlayer() {
    UserInfo& user = UserInfo::Instance();
    user.Initial();
    // Reached only if Initial has not thrown. Otherwise Step catches the error and saving stays
    // off, so the old record on disk is left as it is.
    SaveManager::Instance().EnableSave = true;
    UserInfoEx::SetUserDefaultInfo(user);
}

void StartSounds() {
    // The switches are handed over as functions, not values, so that asking them gives the
    // player's present setting.
    SoundManager::Instance()->Initial(
        ConfigHelper::Instance().SoundList, AudioClip::Load, [] { return UserInfo::Instance().IsMusicOn; },
        [] { return UserInfo::Instance().IsSoundOn; });
}

// ---- the stages, in their order

void StartPlayer() {
    ExterSDKHelper::Initial();
    // Needs no Step, as it catches its own exceptions. It comes before ConfigHelper's Initial, so
    // that the saved tunables are already in place there.
    AppConfig::ReadAppConfig();
    Step("初始化配置", [] { ConfigHelper::Instance().Initial(); });
    Step("初始化用户数据", LoadPlayer);
    Step("初始化声音", StartSounds);
    Step("初始化语言", [] { LocalizationManager::Instance().Initial("Localization"); });
    // Needs both the player's settings and the sound manager, hence last in this stage.
    Step("播放背景音乐", CommHelper::ChangeBackgroundMusic);
}

void StartData() {
    Step("初始化静态数据", [] { GameData::Instance().Initial(); });
    // Offers and the leaderboard come up in two halves: made known here, started in
    // StartLaterFeatures once the story, the user id and the home data are in place.
    Step("初始化优惠", InitialOffers);
    Step("初始化排行榜", [] { GroupLeaderboardManager::Instance().Register(); });
    Step("初始化头像缓存", [] { ICacheHelper::Use(CacheHelper::Instance()); });
    Step("初始化游戏活动", [] { GameActivities::Instance().Initial(); });
    Step("初始化广告", [] { IMobileAdsHelper::Current().InitialAds(); });
}

// What the home screen shows when it comes up.
void StartForHome() {
    Step("初始化未领取的奖励", [] { OwedRewards::Instance().Initial(); });
    Step("初始化任务", [] { QuestsManager::Instance().Start(); });
    // Outside Step: an exception here is not swallowed but leaves Initial, and the home screen
    // does not open.
    AssetManager::Instance().Initial();
}

// What may join it later.
void StartLaterFeatures() {
    Step("启动优惠", StartOffers);
    Step("启动排行榜", [] { GroupLeaderboardManager::Instance().Start(); });
    Step("启动系统消息", [] { SystemMessageManager::Instance().StartIfEnabled(); });
}

}  // namespace

void ServiceLoader::Init() {
    SingletonComponent::Init();
    Console::Listen(ReportUncaught);
    // Without a stored level the logger keeps its own default.
    if (Settings::Instance().Has(LogTypeSetting))
        Log::LogLevel = LogType(Settings::Instance().GetInt(LogTypeSetting));
    // Stays off until LoadPlayer has read the record.
    SaveManager::Instance().EnableSave = false;
}

Routine ServiceLoader::AddProgress(float destionValue) {
    LoaderHelper::RenewProgress(destionValue);
    // The stages block the thread, so without this frame the page could not draw the new value
    // before the next one begins.
    co_await NextFrame();
}

Routine ServiceLoader::Initial() {
    // Carries the error out of the handler, because co_await is not allowed inside a catch block.
    std::string missing;
    try {
        co_await UIController::Instance()->BeforeStart();
    } catch (const std::exception& error) {
        missing = error.what();
    }
    if (!missing.empty()) {
        co_await GiveUp(missing);
        co_return;
    }
    Telemetry::Instance().Start();
    SaveManager::Instance().AfterSave.push_back(KeepLogLevel);
    SaveManager::Instance().SavingChanged += TellWhetherSavingWorks;
    co_await AddProgress(0.1f);

    StartPlayer();
    co_await AddProgress(0.3f);
    StartData();
    co_await AddProgress(0.4f);
    StoryManager::Instance().Initial(UIController::Instance()->BkgContainer());
    // Only a player without an id waits here; the cloud and the start events follow, when the id
    // has been seen to.
    if (UserInfo::Instance().UserId.empty()) co_await StartSteps::CheckUserId();
    Step("初始化云端", StartSteps::InitialGoogleAPI);
    Step("上传启动事件", StartSteps::UploadStartEvents);
    co_await AddProgress(0.5f);
    ScreenManager::Instance().LoadData();
    co_await AddProgress(0.6f);
    PopupManager::Instance().LoadData();
    StartForHome();

    // Asked once and kept: the branches below must agree even if a step in between changes the
    // record. If they did not, the home screen could open twice or not at all.
    const bool firstLaunch = UserInfo::Instance().IsFirstTimeOpen();
    if (firstLaunch) co_await GameController::Instance()->Run();
    co_await AddProgress(0.7f);
    StartLaterFeatures();
    co_await AddProgress(0.9f);
    Step("初始化社交账号", CommHelper::StartSocialAccount);
    if (!firstLaunch) {
        co_await GameController::Instance()->Run();
        // Follows Run, so the home screen is already up when the login is restored.
        Step("恢复社交登录", CommHelper::RestoreLogin);
    }
    Step("初始化内购", InitialIAP);
    // Awaited, so on a first launch everything below may be held back for some 50 seconds.
    if (firstLaunch) co_await ReportReferrer();

    CacheHelper::Instance().Run();
    Step("初始化测试设备", [] { TestData::Instance()->AfterInitalCompleted(); });
    // Loading all the sounds is put off, so that it does not compete with the first moments of
    // play.
    co_await Seconds(5);
    StartCoroutine(SoundManager::Instance()->LoadAll());
}

Routine ServiceLoader::ReportReferrer() {
    std::string referrer;
    // Asks every half second and stops at the first text that is not empty, or after 100 tries.
    for (int tries = 0; tries < 100 && referrer.empty(); ++tries) {
        co_await Seconds(0.5f);
        referrer = PlatformTool::GetInstallReferrer();
    }
    if (referrer.empty()) {
        Log::Info(LogTag, "获取安装引荐来源失败");
        co_return;
    }
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity(LogTag, EventCategory::Install, "Referrer", referrer, "安装归因"));
}

// Without its pages the game is nothing: the player reads why before it ends.
Routine ServiceLoader::GiveUp(std::string reason) {
    Console::Error("The game cannot start: " + reason);
    Application::Fail();
    failureText->SetText("The game cannot start.\n" + reason);
    failure->SetActive(true);
    // Gives the player 10 seconds with the message before the program quits.
    co_await RealSeconds(SecondsToReadFailure);
    Application::Quit();
}

}  // namespace Game

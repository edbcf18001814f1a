/*
 * Connects the program to pause and quit, and finds the time on the network. Run sends the request
 * for the time without waiting for it and hands back the routine that opens the home screen. The
 * request tries the configured addresses in turn until one answers with a readable date header,
 * which then sets the clock in GameContext.
 */
#include "app/start/game_controller.h"

#include "engine/host/application.h"
#include "engine/motion/http_answer.h"
#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_outside.h"
#include "game/data/services/ads.h"
#include "game/data/tables/config_helper.h"
#include "game/shell/boot/ui_controller.h"

namespace Game {

COMPONENT(GameController)

namespace {

constexpr auto LogTag = "GameController";

void AfterPause(bool paused) {
    MessageHub::Instance().Broadcast(MessageId::AppPauseContinue, {paused});
    IMobileAdsHelper::Current().Pasuse(paused);
    if (paused) SaveManager::Instance().Save();
}

void SetClock(DateTime time) {
    // The exchange returns the old value, so the message is sent only when the time was not known
    // before.
    if (!GameContext::KnowInternetTime.exchange(true))
        MessageHub::Instance().Broadcast(MessageId::GetInternetTimeScucess);
    GameContext::SetLocalAccurateTime(time);
}

// Both parameters are taken by value: the routine goes on after GetInternetTime has returned and
// its list is gone.
Routine AskForTime(std::vector<std::string> urls, GameController::TimeAnswer answer) {
    for (const std::string& url : urls) {
        Log::Info(LogTag, "正在请求" + url + "...");
        // Only the headers matter. An address may cost up to 3 seconds before the next has its
        // turn.
        const auto call = SendHttp({.url = url, .timeout = std::chrono::seconds(3)});
        const auto& headers = (co_await call).headers;
        const auto date = headers.find("date");
        const std::string text = date == headers.end() ? "" : date->second;
        if (const auto time = DateTime::Parse(text)) {
            const DateTime local = time->ToLocal();
            Log::Info(LogTag, "网络时间:{0},解析后:{1}", text, ExtensionHelper::ToDatetimeStr(local));
            SetClock(local);
            if (answer) answer(local);
            co_return;
        }
        Log::Info(LogTag, "[{0}]解析网络时间[{1}]失败", url, text);
    }
    // No address helped, or there was none: the caller still gets an answer, an empty one, and the
    // clock stays as it was.
    if (answer) answer({});
}

}  // namespace

void GameController::Init() {
    SingletonComponent::Init();
    INetworkTime::Use(*this);
    Application::OnPause(AfterPause);
    Application::OnQuit(CommHelper::QuitApp);
}

Routine GameController::Run() {
    GetInternetTime();
    return UIController::Instance()->Initial();
}

void GameController::GetInternetTime(TimeAnswer completedAction) {
    StartCoroutine(AskForTime(ExtensionHelper::Split(ConfigHelper::Instance().NetTimeUrl, ','),
                              std::move(completedAction)));
}

}  // namespace Game

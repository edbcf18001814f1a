/*
 * Sends leaderboard calls through the bridge by name and keeps whatever they throw from the
 * caller, writing it to the log instead. Both methods pass the current activity first and the user
 * second. The log level decides whether any of these lines appear.
 */
#include "framework/core/platform/game_play.h"

#include "engine/basics/guard.h"
#include "framework/core/platform/android_tool.h"
#include "framework/core/reports/log.h"

namespace Pellam::Android {
namespace {

constexpr const char* LogTag = "GamePlay";
constexpr const char* ClassName = "ziv.ev.izavorezorarer.GamePlay";

}  // namespace

bool GamePlay::RenewLeaderboard(const std::string& userId, int score, bool autoLogin) {
    try {
        Log::Info(LogTag, "更新排行榜,用户:{0},分数:{1}", userId, score);
        return ExternalBridge::Instance().CallStatic<bool>(
            ClassName, "renewLeaderboard", AndroidTool::GetCurrentActivity(), userId, score, autoLogin);
    } catch (...) {
        Log::Error(LogTag, "更新排行榜失败,{0}", CurrentExceptionText());
        // The caller can't tell this from a false that the library answered itself.
        return false;
    }
}

void GamePlay::ShowLeaderboard(const std::string& userId) {
    try {
        Log::Info(LogTag, "展示排行榜,用户:" + userId);
        const auto message = ExternalBridge::Instance().CallStatic<std::string>(
            ClassName, "showLeaderboard", AndroidTool::GetCurrentActivity(), userId);
        // With no values after it, the library's text is logged unformatted, braces included.
        if (!message.empty()) Log::Info(LogTag, message);
    } catch (...) {
        Log::Error(LogTag, "展示排行榜失败,{0}", CurrentExceptionText());
    }
}

}  // namespace Pellam::Android

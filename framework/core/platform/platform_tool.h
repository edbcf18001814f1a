/*
 * Gives the game one static front for platform services and passes each call straight on. Device,
 * sharing and network calls go to AndroidTool, which lets errors through; leaderboard calls go to
 * the GamePlay instance, which logs them and returns. Quitting goes to the application, mail to a
 * mailto link and rating to the function held in DoRate.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/host/application.h"
#include "engine/platform/open_url.h"
#include "framework/core/platform/android_tool.h"
#include "framework/core/platform/game_play.h"

namespace Pellam {

// What the game asks of the platform, whichever it runs on.
class PlatformTool {
public:
    static std::string GetAdvertisingID() { return Android::AndroidTool::GetAdvertisingID(); }
    static std::string GetAppChannel() { return Android::AndroidTool::GetAppChannel(); }
    static bool HasInstall(const std::string& packageName) {
        return Android::AndroidTool::HasInstall(packageName);
    }
    static std::string GetInstallReferrer() { return Android::AndroidTool::GetInstallReferrer(); }
    static void Share(const std::string& title, const std::string& msg) {
        Android::AndroidTool::Share(title, msg);
    }
    static bool CheckNetworkAvailable() { return Android::AndroidTool::CheckNetworkAvailable(); }
    static void ShowLeaderboard(const std::string& userId) {
        Android::GamePlay::Instance().ShowLeaderboard(userId);
    }
    static bool RenewLeaderboard(const std::string& userId, int score, bool autoLogin) {
        return Android::GamePlay::Instance().RenewLeaderboard(userId, score, autoLogin);
    }

    static void Quit() { Engine::Application::Quit(); }

    static void SendEmail(const std::string& email, const std::string& title, const std::string& content) {
        // Title and content are encoded so that an & in them can't end their field early; the
        // address goes in as it stands.
        OpenUrl("mailto:" + email + "?subject=" + PercentEncode(title) + "&body=" + PercentEncode(content));
    }

    using Rating = std::function<void(bool inApp, std::function<void()> afterAction)>;
    // The rating flow lives above this floor and puts itself here; without it, rating throws.
    inline static Rating DoRate;
    // The id is ignored, and afterAction is handed over uncalled: running it is up to DoRate.
    static void Rate(const std::string& /*appId*/, bool inApp, std::function<void()> afterAction) {
        DoRate(inApp, std::move(afterAction));
    }
};

}  // namespace Pellam

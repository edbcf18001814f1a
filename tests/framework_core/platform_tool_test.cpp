/*
 * Checks mail links, the install referrer and failing platform calls without a real device, by
 * putting handlers of its own behind the URL opener and the external bridge.
 */
#include "framework/core/platform/platform_tool.h"

#include <gtest/gtest.h>

#include "framework/core/reports/log.h"
#include "tests/framework_core/heard_console.h"

using namespace Pellam;

TEST(PlatformTool, MailKeepsItsTextWhole) {
    std::string opened;
    UseUrlOpener([&opened](const std::string& url) {
        opened = url;
        return true;
    });
    PlatformTool::SendEmail("A", "S", "B");
    EXPECT_EQ(opened, "mailto:A?subject=S&body=B");
    PlatformTool::SendEmail("a@b.c", "Game (1.0) PC", "one\n&two=2");
    // Subject and body are percent-encoded, the address is not. Left bare, the "&two=2" in the
    // body would start a new field of the link and cut the text short.
    EXPECT_EQ(opened, "mailto:a@b.c?subject=Game%20%281.0%29%20PC&body=one%0A%26two%3D2");
}

TEST(PlatformTool, PreparesTheReferrerAtEveryCall) {
    int prepared = 0;
    ExternalBridge::Instance().Provide("ziv.ev.izavorezorarer.InstallUtil", "initial",
                                       [&prepared](const Args&) {
                                           ++prepared;
                                           // The empty result shows that the referrer doesn't come
                                           // from this call, which only prepares it.
                                           return std::any();
                                       });
    for (int i = 0; i < 3; ++i) EXPECT_NE(PlatformTool::GetInstallReferrer(), "");
    EXPECT_EQ(prepared, 3);
}

TEST(PlatformTool, OnlyTheLeaderboardSwallowsErrors) {
    Log::LogLevel = LogType::Error;
    const auto fail = [](const Args&) -> std::any { throw std::runtime_error("no service"); };
    ExternalBridge& bridge = ExternalBridge::Instance();
    bridge.Provide("ziv.ev.izavorezorarer.GamePlay", "renewLeaderboard", fail);
    bridge.Provide("ziv.ev.izavorezorarer.CommonUtil", "getAppChannel", fail);

    const HeardConsole console;
    // A leaderboard failure becomes false and a log line. The channel query passes the error on,
    // and so does a call that nobody provided.
    EXPECT_FALSE(PlatformTool::RenewLeaderboard("me", 5, true));
    EXPECT_TRUE(console.Holds("更新排行榜失败,"));
    EXPECT_THROW(PlatformTool::GetAppChannel(), std::runtime_error);
    EXPECT_THROW(Android::AndroidTool::CallExternalAndroid("missing"), std::runtime_error);
}

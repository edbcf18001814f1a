/*
 * Covers the log, the message hub, event reports, the game's own clock, device details and the
 * text form of results. The log level, the clock in use, the event log and the game context are
 * shared by the whole process, so each test sets what it depends on. Log output is caught with a
 * listening console, and time moves only when a test advances its stepped clock.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/basics/clock.h"
#include "engine/basics/guard.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/result_entity.h"
#include "tests/framework_core/heard_console.h"

using namespace Pellam;

TEST(Log, LevelDecidesWhatIsWritten) {
    // Writes one line of each kind at the given level and returns what reached the console, joined
    // without separators.
    const auto written = [](int level) {
        Log::LogLevel = LogType(level);
        HeardConsole console;
        Log::Error("T", "e");
        Log::Warn("T", "w");
        Log::Info("T", "{0}", 1);
        // Without arguments the text is not treated as a pattern, so the braces come out as they
        // are.
        Log::Debug("T", "{0}");
        std::string lines;
        for (const auto& entry : console.entries) lines += entry.text;
        return lines;
    };
    EXPECT_EQ(written(0), "");
    EXPECT_EQ(written(4), "[ERROR][T] e[WARN][T] w");
    EXPECT_EQ(written(32), "[ERROR][T] e[WARN][T] w[INFO][T] 1[DEBUG][T] {0}");
    // A number between two levels takes the name of the one below it.
    EXPECT_EQ(LogType(3).ToString(), "Error");
    EXPECT_EQ(LogType(1).ToString(), "None");
}

TEST(MessageHub, CallsInOrderAndToleratesChangesMeanwhile) {
    MessageHub hub;
    std::string called;
    // This listener removes itself while the hub is calling it, which must not disturb the
    // listeners after it. It captures itself by reference because it needs to name itself for the
    // removal.
    MessageHub::Callback once = [&](const Args& data) {
        called += Arg<std::string>(data, 0);
        hub.RemoveListener(MessageId::EditProfile, once);
    };
    // An ObjectDestroyed from a listener is swallowed, so the next ones are still called. Any
    // other error, like the one from "fails" below, ends the round and reaches the sender.
    hub.AddListener("ChangeHeadImage", [](const Args&) { throw ObjectDestroyed(); });
    hub.AddListener("ChangeHeadImage", once);
    hub.AddListener("ChangeHeadImage", [&](const Args&) { called += "b"; });
    hub.Broadcast(MessageId::EditProfile, {"a"});
    hub.Broadcast(MessageId::EditProfile, {"a"});
    // The first round adds "a" and "b", the second only "b". The id used to send and the name used
    // to listen mean the same message.
    EXPECT_EQ(called, "abb");

    hub.AddListener("fails", [](const Args&) { throw std::runtime_error("x"); });
    hub.AddListener("fails", [&](const Args&) { called += "never"; });
    EXPECT_THROW(hub.Broadcast("fails"), std::runtime_error);
    EXPECT_EQ(called, "abb");
}

TEST(EventLog, FailingSubscriberBecomesAReport) {
    EventLog& log = EventLog::Instance();
    ValueMap reported;
    bool second = false;
    // The first subscriber throws, so the second isn't called, and the error goes to
    // OnExceptionOccurred instead of the caller of Info.
    log.OnEvent = {[](const EventEntity&) { throw std::runtime_error("offline"); },
                   [&](const EventEntity&) { second = true; }};
    log.OnExceptionOccurred = {
        [&](const std::string&, const std::string& exception, const ValueMap& parameters) {
            EXPECT_EQ(exception, "offline");
            reported = parameters;
        }};
    EventEntity entity;
    entity.EventCategory = EventCategory::PurchaseSuccess;
    entity.AddParameter("Price", Decimal::Parse("4.90").value());
    log.Info(entity);
    EXPECT_FALSE(second);
    // The price keeps its trailing zero because it travels as a Decimal.
    EXPECT_EQ(reported["Content"], Value("EventType:PurchaseSuccess,Parameters:Price:4.90"));
    EXPECT_EQ(reported["Module"], Value("EventLog"));

    reported.clear();
    // "Module" is a key the report fills in itself. With a parameter of that name no report
    // reaches the subscriber, yet the call returns normally.
    log.ReportException("m", "t", std::runtime_error("offline"), {{"Module", "taken"}});
    EXPECT_TRUE(reported.empty());
}

TEST(EventEntity, OwnFieldsWinOverParameters) {
    SteppedClock clock;
    Clock::Use(&clock);
    GameContext::SetLocalAccurateTime(DateTime::FromUnixSeconds(1.5).ToLocal());
    EventEntity entity;
    entity.Remark = "own";
    entity.AddParameter("Remark", "parameter");
    const ValueMap all = entity.GetAllParameters();
    EXPECT_EQ(all.at("Remark"), Value("own"));
    // The timestamp counts milliseconds, so 1.5 s after the epoch is 1500.
    EXPECT_EQ(all.at("EventTimeStamp"), Value(1500));
}

TEST(GameContext, ClockIgnoresTheDeviceClock) {
    SteppedClock clock(DateTime(2026, 1, 5, 10));
    Clock::Use(&clock);
    EXPECT_EQ(GameContext::Now(), DateTime(2026, 1, 5, 10));
    // The jump of the device clock to 2030 changes nothing. The hour advanced below moves the time
    // from 10 to 11 o'clock.
    clock.SetDeviceTime(DateTime(2030, 1, 1));
    clock.Advance(3600);
    EXPECT_EQ(GameContext::Now(), DateTime(2026, 1, 5, 11));
    // A corrected time becomes the new starting point, and the half second that follows is counted
    // from there.
    GameContext::SetLocalAccurateTime(DateTime(2026, 2, 1));
    clock.Advance(0.5);
    EXPECT_EQ(GameContext::Now(), DateTime(2026, 2, 1).AddSeconds(0.5));
    EXPECT_EQ(GameContext::Today(), DateTime(2026, 2, 1));
}

TEST(GameContext, DeviceAndMetrics) {
    // The version is the number after the system's name and before the slash. Without such a
    // number the result is empty.
    const std::pair<const char*, const char*> cases[] = {
        {"Android OS 13 / API-33", "13"}, {"Linux 6.1 / x86_64", "6.1"}, {"none", ""}, {"X/Y", ""}, {"", ""}};
    EnvironmentEntity device;
    for (const auto& [os, version] : cases) {
        device.OS = os;
        EXPECT_EQ(device.OSVersion(), version);
    }
    EXPECT_FALSE(GameContext::IsHigherScreen());
    EXPECT_NE(GameContext::ToStr().find("Notch Sceen:False,Scale:(1,1)"), std::string::npos);
    GameContext::DPI = 480;
    EXPECT_NEAR(GameContext::ScreentHeightByDP(), 639.8333, 0.001);
}

TEST(ResultEntity, TextForm) {
    ResultEntity result;
    EXPECT_EQ(result.ToString(), "Success:True,ErrorMsg:,ErrorCode:,Remark:,Data:");
    EXPECT_EQ(result.SetValue(false, "cancelled", ErrorCode::Cancel).ToString(),
              "Success:False,ErrorMsg:cancelled,ErrorCode:-1005,Remark:,Data:");
}

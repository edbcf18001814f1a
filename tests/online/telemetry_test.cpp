/*
 * Runs the whole path of a logged event: EventLog takes it, Telemetry sends it as a row, and a
 * LocalService or a hand-written LocalServer answers. Time is simulated, so hours of retries pass
 * in Wait, and Arrived reads back what the service stored. The later tests check the pieces by
 * themselves: the columns of a row, the forwarding of purchases, the text of a push message and
 * the wrap of the serial number.
 */
#include "online/cloud/telemetry/telemetry.h"

#include <sstream>

#include "engine/basics/json.h"
#include "engine/platform/paths.h"
#include "engine/platform/shipped_settings.h"
#include "engine/platform/thread_pool.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/storage/file_helper.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "online/cloud/sdk/fc_msg.h"
#include "online/cloud/telemetry/analytics_rows.h"
#include "online/cloud/telemetry/exter_sdk_helper.h"
#include "online/cloud/telemetry/google_cloud_api.h"
#include "online/service/local_service.h"
#include "tests/game_data/game_test.h"
#include "tests/platform/local_server.h"

namespace Game {

class TelemetryTest : public GameTest {
protected:
    TelemetryTest() {
        Travel(clock.DeviceTime());  // the service's
        service.Start();
        // The service's settings must be added before the ShippedSetting calls below look them up.
        AddShippedSettings(service.GameSettings());
        ConfigHelper& config = ConfigHelper::Instance();
        config.GoogleCloudApiUrl = ShippedSetting("google_cloud_api_url");
        const auto certificate =
            FileHelper::ReadBytes(ShippedSetting("certificate_folder") + "/gci.p12", true);
        // value() throws if the certificate could not be read, which ends the test here instead of
        // at a later request.
        GoogleCloudApi::Instance().Initial({.ServiceAccount = ShippedSetting("google_service_account"),
                                            .CerFileBytes = certificate.value(),
                                            .Scope = "rows",
                                            .ApiKey = ShippedSetting("google_api_key")});
        ThreadManager::Instance();
        UserInfo::Instance().UserId = "ann";
        Telemetry::Instance().Start();
    }

    void Wait(double seconds) {
        // A quarter second is exact in binary, so the sum does not drift: Wait(15) is exactly 60
        // steps. Both clocks move before the scene steps, and the web pool is emptied after each
        // step, so a request has finished before time goes on.
        for (double passed = 0; passed < seconds; passed += 0.25) {
            clock.Advance(0.25);
            GameTime::Advance(0.25);
            Scene::Current().Step();
            ThreadPool::Web().WaitIdle();
        }
    }
    static void Log(const std::string& what, EventCategory category = EventCategory::Feedback) {
        EventEntity event;
        event.EventCategory = category;
        // The sub-category serves as the row's name; Arrived looks for it in the same column.
        event.SubCategory = what;
        EventLog::Instance().Info(event);
    }
    std::vector<std::string> Arrived() {
        std::vector<std::string> names;
        for (const Value& row : service.ReadLog(1000)) names.push_back(row["SubCategory"].ToString());
        return names;
    }

    Cloud::LocalService service{folder / "service"};
};

TEST_F(TelemetryTest, SurvivesAnHourWithoutTheService) {
    std::vector<std::string> logged;
    const auto log = [&](int count) {
        // The size is read before the new name is added, so the names count up from "0". Being
        // unique and in order, they reveal a lost, doubled or misplaced row.
        for (int i = 0; i < count; ++i) Log(logged.emplace_back(std::to_string(logged.size())));
    };
    log(3);
    Wait(15);
    EXPECT_EQ(Arrived(), logged);

    service.Stop();
    // 61 minutes with two events each add 122 names to the first three, so 125 rows are due once
    // the service is back.
    for (int minute = 0; minute < 61; ++minute) {
        log(2);
        Wait(60);
    }
    // This name is not added to logged, so the comparison below fails if a marketing event becomes
    // a row.
    Log("no row", EventCategory::Marketing);
    service.Start();
    Wait(150);
    EXPECT_EQ(Arrived(), logged);
    // An outage of about an hour must not switch the upload off; a longer one does, as
    // GivesUpOnATableThatNeverLetsItIn shows.
    EXPECT_TRUE(ConfigHelper::Instance().IsEnableBigQuery);

    // An unreadable answer changes nothing.
    service.SetFault(Cloud::ServiceFault::Rubbish);
    log(1);
    EventLog::Instance().ReportException("Test", "odd", std::runtime_error("x"));
    Wait(10);
    service.SetFault(Cloud::ServiceFault::None);
    log(1);
    Wait(10);
    // The report was logged between the last two names, so its blank goes just before the final
    // one.
    logged.insert(logged.end() - 1, "");  // reports have no such column
    EXPECT_EQ(Arrived(), logged);
}

TEST_F(TelemetryTest, ARefusedRowKeepsNoOthers) {
    std::vector<std::string> requests;
    LocalServer table([&requests](const std::string& request) {
        requests.push_back(request);
        // Logged while the first request is still being answered, so this event cannot be part of
        // that request.
        if (requests.size() == 1) ThreadManager::Action([] { Log("newer"); });
        // The first answer refuses row 0 as invalid and row 1 only because the batch was stopped.
        // Thus "odd" has to be dropped and "good" sent again; every later request succeeds.
        const std::string answer = requests.size() > 1
                                       ? "{}"
                                       : R"({"insertErrors":[{"index":0,"errors":[{"reason":"invalid"}]},)"
                                         R"({"index":1,"errors":[{"reason":"stopped"}]}]})";
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(answer.size()) + "\r\n\r\n" + answer;
    });
    ConfigHelper::Instance().GoogleCloudApiUrl = table.url;
    Log("odd");
    Log("good");
    Wait(30);
    // The checks below index requests[1], so the test must end here if there was no second
    // request.
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_EQ(requests[1].find("\"odd\""), std::string::npos);
    EXPECT_LT(requests[1].find("\"newer\""), requests[1].find("\"good\"")) << "what failed waits behind";
    // Needed beside the check above: if "good" were absent, find would give npos, which is larger
    // than any position, and the order would still seem right.
    EXPECT_NE(requests[1].find("\"good\""), std::string::npos);
}

TEST_F(TelemetryTest, GivesUpOnATableThatNeverLetsItIn) {
    service.Stop();
    int reports = 0;
    EventLog::Instance().OnEvent.push_back(
        [&reports](const EventEntity& event) { reports += event.EventCategory == EventCategory::Exception; });
    Log("lost");
    // After one hour the upload must still be on, and after three it must be off, with a single
    // exception report for the whole outage.
    Wait(3600);
    EXPECT_TRUE(ConfigHelper::Instance().IsEnableBigQuery);
    Wait(2 * 3600);
    EXPECT_FALSE(ConfigHelper::Instance().IsEnableBigQuery);
    EXPECT_EQ(reports, 1);
    // The listener refers to the local count, so it must go before the test ends. pop_back removes
    // the right one only while it is the last in the list.
    EventLog::Instance().OnEvent.pop_back();
}

TEST_F(TelemetryTest, RowsHaveTheColumnsOfTheTable) {
    EventEntity event;
    event.UserId = "ann";
    EXPECT_EQ(AnalyticsRows::OfEvent(event, 7).size(), 25u);
    event.AddParameter("FPS", 60);
    event.AddParameter("Level", 99);
    // FPS and Level do not spill into Extension, which takes the parameters without a column of
    // their own.
    EXPECT_EQ(AnalyticsRows::OfEvent(event, 7)["Extension"], Value(""));
    event.AddParameter("Money", *Decimal::Parse("4.90"));
    event.AddParameter("Shop", Value());
    const ValueMap row = AnalyticsRows::OfEvent(event, 7);
    // The decimal keeps its final zero, and a null value leaves only its name and the colon.
    EXPECT_EQ(row.at("Extension"), Value("Money:4.90,Shop:"));
    // The player's own level wins over the 99 given as a parameter.
    EXPECT_EQ(row.at("Level"), Value(UserInfo::Instance().Level()));
    EXPECT_EQ(std::prev(row.end(), 2)->first, "SerialNo");

    const ValueMap report =
        AnalyticsRows::OfException("title", std::string(1023, 'x') + "é", {{"UserId", "ann"}}, 8);
    EXPECT_EQ(report.size(), 23u);
    EXPECT_EQ(report.at("Remark"), Value("title," + std::string(1023, 'x')));
    EXPECT_EQ(report.at("Extension"), Value(""));
}

TEST_F(TelemetryTest, PurchasesAreAttributed) {
    EventEntity event;
    event.EventCategory = EventCategory::PurchaseSuccess;
    event.SubCategory = "Coins";
    event.ThirdCategory = "coins_1";
    // Without a Money parameter the purchase is still forwarded, with a revenue of 0.
    ExterSDKHelper::ForwardPurchase(event);
    event.AddParameter("Money", *Decimal::Parse("4.99"));
    ExterSDKHelper::ForwardPurchase(event);
    event.EventCategory = EventCategory::Purchase;
    // Only a successful purchase counts, so this third call must add no line.
    ExterSDKHelper::ForwardPurchase(event);
    // The lines are written by the thread pool, so the file is complete only after this wait.
    ThreadPool::Instance().WaitIdle();
    std::istringstream told(
        FileHelper::ReadBytes(Paths::Persistent() / "sdk/attribution.jsonl").value_or(""));
    std::vector<std::string> revenues;
    for (std::string line; std::getline(told, line);)
        revenues.push_back(ParseJson(line)["af_revenue"].ToString());
    EXPECT_EQ(revenues, (std::vector<std::string>{"0", "4.99"}));
}

TEST(PushMessage, SaysWhatItHolds) {
    FCMsg message{.MessageType = "data", .Id = "7", .From = "cloud", .Title = "Hi", .Content = ""};
    EXPECT_EQ(message.ToString(), "MessageType:data,Id:7,Title:Hi,Content:,From:cloud");
    message.Data = {{"a", "1"}, {"b", "2"}};
    // The Data part appears only when there is data, whereas an empty Content still shows its
    // label.
    EXPECT_TRUE(message.ToString().ends_with(",From:cloud,Data:a:1,b:2"));
}

TEST_F(TelemetryTest, NumbersBeginAnewAfterTheLargest) {
    UserInfo::Instance().SerialNo = std::numeric_limits<int>::max();
    Log("last");
    // Adding one to the largest int would overflow, which is undefined in C++, so the number has
    // to start again at 0.
    EXPECT_EQ(UserInfo::Instance().SerialNo, 0);
}

}  // namespace Game

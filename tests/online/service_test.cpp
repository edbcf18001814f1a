/*
 * Runs the local service on a folder of its own and talks to it over HTTP through the same clients
 * as the game. The fixture sets a stepped clock, starts the service, adds its settings and then
 * initialises the FirebaseApi with them; this order matters, because each step uses the one
 * before. Tests then write data, cause faults, move clocks or damage files, and compare what the
 * clients get with what the service holds. Two tests put a small server in the place of the
 * service, to see requests or to choose the answers, and the last one does without the fixture.
 */
#include "online/service/local_service.h"

#include <gtest/gtest.h>

#include <fstream>
#include <future>

#include "engine/basics/base64.h"
#include "engine/basics/clock.h"
#include "engine/basics/json.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/http.h"
#include "engine/platform/open_url.h"
#include "engine/platform/shipped_settings.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/storage/file_helper.h"
#include "framework/core/storage/signature.h"
#include "game/data/services/network_time.h"
#include "online/cloud/http/firebase_api.h"
#include "online/service/door.h"
#include "online/service/local_keys.h"
#include "tests/platform/local_server.h"
#include "tests/platform/temporary_folder.h"

using namespace Pellam;
using namespace Cloud;

namespace {

// Looks in the folder named by the settings, so the service's settings must have been added
// before, and the file must exist.
std::string Certificate(const std::string& name) {
    return *FileHelper::ReadBytes(ShippedSetting("certificate_folder") + "/" + name, true);
}

ServiceAccount::Identity Identity(const std::string& account, const std::string& certificate) {
    return {.Name = account, .Scope = "all", .CerFileBytes = Certificate(certificate), .Uid = ""};
}

// A service of its own, and clients that are set up as at the start of the game.
class Service : public testing::Test {
protected:
    Service() {
        Clock::Use(&clock);
        GameContext::SetLocalAccurateTime(clock.DeviceTime());
        service.Start();
        AddShippedSettings(service.GameSettings());
        FirebaseApi::Instance().Initial({.ServiceAccount = ShippedSetting("firebase_service_account"),
                                         .Url = ShippedSetting("firebase_url"),
                                         .ApiKey = "",
                                         .CerFileBytes = Certificate("fbi.p12"),
                                         .Scope = ShippedSetting("firebase_scope")});
    }
    ~Service() override {
        // The service is stopped while its clock is still in use; after that the clock is given
        // back, since it is a member and dies with the fixture.
        service.Stop();
        Clock::Use(nullptr);
    }

    // Puts success and failure into one text, so that a test can compare a whole exchange at once:
    // the data as text, or "failed: " and the message. A successful write gives an empty text.
    static std::string Ask(RequestMethod method, const std::string& path, const std::string& json = "") {
        const ResultEntity result = FirebaseApi::Instance().Request(path, json, method);
        return result.Success ? result.Data.ToString() : "failed: " + *result.ErrorMsg;
    }
    static std::string ReadNode(const std::string& path) { return Ask(RequestMethod::Get, path); }

    // The order of these members counts: the service is built from the folder, and being last it
    // is destroyed first, while folder and clock still exist.
    SteppedClock clock;
    const TemporaryFolder folder;
    LocalService service{folder / "service"};
};

TEST_F(Service, DatabaseFollowsTheRulesOfItsTree) {
    using enum RequestMethod;
    // Each step works on what the last one left. A patch replaces whole children, so a Bag with
    // Wild becomes a Bag with Undo and not both, and a null removes its name. Doubled slashes are
    // ignored, an empty object vanishes, and a write below a plain value turns that value into an
    // object.
    const struct {
        RequestMethod method;
        const char *path, *json, *left;  // what "UserInfo/a.json" holds afterwards
    } steps[] = {
        {Put, "UserInfo/a.json", R"({"Name":"Ann","Level":3,"Bag":{"Wild":1}})",
         R"({"Bag":{"Wild":1},"Level":3,"Name":"Ann"})"},
        {Patch, "UserInfo/a.json", R"({"Level":4,"Bag":{"Undo":2},"Name":null})",
         R"({"Bag":{"Undo":2},"Level":4})"},
        {Put, "/UserInfo//a/Mail.json", R"([{"Id":"x"},{"Id":"y"}])",
         R"({"Bag":{"Undo":2},"Level":4,"Mail":[{"Id":"x"},{"Id":"y"}]})"},
        {Delete, "UserInfo/a/Mail.json", "", R"({"Bag":{"Undo":2},"Level":4})"},
        {Patch, "UserInfo/a.json", R"({"Bag":{},"Level":"\"10%\""})", R"({"Level":"\"10%\""})"},
        {Put, "UserInfo/a/Level/Deep.json", "true", R"({"Level":{"Deep":true}})"},
        {Put, "UserInfo/a.json", "null", "null"},
    };
    for (const auto& step : steps) {
        EXPECT_EQ(Ask(step.method, step.path, step.json), "") << step.path << step.json;
        EXPECT_EQ(ReadNode("UserInfo/a.json"), step.left) << step.path << step.json;
    }
    // Post puts each value under a name of its own, so the two answers differ and both values are
    // kept.
    EXPECT_NE(Ask(Post, "Notes.json", "1"), Ask(Post, "Notes.json", "2"));
    EXPECT_EQ(service.Read("Notes").If<ValueMap>()->size(), 2u);
}

TEST_F(Service, ForeignIdsStayInTheirPlace) {
    service.Write("UserInfo/victim", 7);
    for (const std::string id : {"../victim", "a/../../UserInfo/victim", "victim?x", "victim#", "a\nb",
                                 "%2Fvictim", "a' OR '1'='1", "姓名"}) {
        const std::string path = "UserInfo/" + PercentEncode(id) + ".json";
        // Whether such an id is refused or stored is left open. What counts is that the victim
        // keeps its 7 and that the path doesn't lead to it.
        Ask(RequestMethod::Put, path, "1");
        EXPECT_EQ(Ask(RequestMethod::Delete, path).find("connect"), std::string::npos);
        EXPECT_EQ(service.Read("UserInfo/victim"), Value(7)) << id;
        EXPECT_NE(ReadNode(path), "7") << id;
    }
    // A slash within a key would reach into another place of the tree, and 300 opening brackets
    // are no JSON; both must come back as failures.
    EXPECT_TRUE(Ask(RequestMethod::Put, "UserInfo/a.json", R"({"b/c":1})").starts_with("failed"));
    EXPECT_TRUE(Ask(RequestMethod::Put, "UserInfo/a.json", std::string(300, '[')).starts_with("failed"));
}

TEST_F(Service, EveryFaultArrivesAsFailureAndPasses) {
    service.Write("UserInfo/a", 1);
    ASSERT_EQ(ReadNode("UserInfo/a.json"), "1");
    for (const auto fault : {ServiceFault::Refuse, ServiceFault::Lost}) {
        service.SetFault(fault);
        EXPECT_TRUE(ReadNode("UserInfo/a.json").starts_with("failed")) << EnumName(fault);
        EXPECT_TRUE(Ask(RequestMethod::Put, "UserInfo/b.json", "2").starts_with("failed")) << EnumName(fault);
    }
    service.SetFault(ServiceFault::Slow, 0.2);
    EXPECT_EQ(ReadNode("UserInfo/a.json"), "1");
    // Unlike the faults before, this one is looked at through its text, which the JSON parser must
    // reject.
    service.SetFault(ServiceFault::Rubbish);
    EXPECT_THROW(ParseJson(ReadNode("UserInfo/a.json")), JsonError);
    service.SetFault(ServiceFault::None);

    // The client keeps the address it was given at the start, so the service has to come back at
    // the same one to be found again.
    service.Stop();
    EXPECT_TRUE(ReadNode("UserInfo/a.json").starts_with("failed: 127.0.0.1:"));
    service.Start();
    EXPECT_EQ(ReadNode("UserInfo/a.json"), "1") << "back at the same address";
}

TEST_F(Service, WhoIsForgottenLogsInAgain) {
    service.Write("UserInfo/a", 1);
    ASSERT_EQ(ReadNode("UserInfo/a.json"), "1");
    // The port is the number behind the last colon of the address. The next service must take over
    // this port, since the client goes on asking there.
    const int port = std::stoi(service.Url().substr(service.Url().rfind(':') + 1));
    service.Stop();
    LocalService next(folder / "service");  // knows no token
    next.Start(port);
    // The client still holds a token of the first service. The refusal and the new login must both
    // happen within this one request.
    EXPECT_EQ(ReadNode("UserInfo/a.json"), "1");
}

TEST_F(Service, TheGameFollowsAJumpOfItsClock) {
    struct : Game::INetworkTime {
        void GetInternetTime(TimeAnswer) override { GameContext::SetLocalAccurateTime(time); }
        DateTime time;
    } network;
    Game::INetworkTime::Use(network);
    ThreadManager::Instance();
    service.Write("UserInfo/a", 1);
    ASSERT_EQ(ReadNode("UserInfo/a.json"), "1");
    service.SetAhead(3 * 3600);
    network.time = clock.DeviceTime().AddHours(3);
    // The result of this read is left open. After a second of game time and a step of the scene,
    // the game must have taken over the new time, three hours or 10800 seconds ahead, and the next
    // read must succeed.
    ReadNode("UserInfo/a.json");
    GameTime::Advance(1);
    Scene::Current().Step();
    EXPECT_EQ(ReadNode("UserInfo/a.json"), "1");
    static Game::INetworkTime none;
    Game::INetworkTime::Use(none);
}

TEST_F(Service, OnlyAGoodAssertionGetsAToken) {
    const std::string database = ShippedSetting("firebase_service_account"), url = service.Url();
    // Each bad case differs from the good first one in a single point, so a login that succeeds
    // shows which check is missing. A second slash is enough to make another audience, and two
    // hours either way are too far off.
    const struct {
        const char* name;
        std::string account, certificate, tokenUrl;
        double hoursOff;
        bool good;
    } cases[] = {
        {"as it should be", database, "fbi.p12", url + "/token", 0, true},
        {"somebody else's key", database, "gci.p12", url + "/token", 0, false},
        {"an unknown account", "me@example.org", "fbi.p12", url + "/token", 0, false},
        {"another audience", database, "fbi.p12", url + "//token", 0, false},
        {"from the past", database, "fbi.p12", url + "/token", -2, false},
        {"from the future", database, "fbi.p12", url + "/token", 2, false},
    };
    for (const auto& expected : cases) {
        // Address and time are set anew for each case, and the account is a new one, so that
        // nothing is left over from the case before, least of all a token.
        AddShippedSettings({{"token_url", expected.tokenUrl}});
        GameContext::SetLocalAccurateTime(clock.DeviceTime().AddHours(expected.hoursOff));
        ServiceAccount account("Test");
        account.Initial(Identity(expected.account, expected.certificate));
        EXPECT_EQ(account.Login(), expected.good) << expected.name;
    }
}

TEST_F(Service, AnswersOnlyWhoReadsItsSecret) {
    // Under this name the game doesn't know its service, and keeps the secret to itself.
    const std::string place = "http://localhost" + service.Url().substr(service.Url().rfind(':'));
    const std::string secret = "Service-Secret: " + *ReadWholeFile(folder / "service/secret");
    const auto status = [&](const char* path, std::vector<std::string> headers, size_t size = 0) {
        return SendHttpAndWait({.url = place + path,
                                .method = "POST",
                                .headers = std::move(headers),
                                .body = std::string(size, 'x')})
            .status;
    };
    // Tried without the secret, with its last letter missing, and with the bare name of the
    // header; each path must refuse all three.
    for (const char* path : {"/sign-in", "/files/HeadImages/a", "/time", "/graph/login"}) {
        EXPECT_EQ(status(path, {}), 403) << path;
        EXPECT_EQ(status(path, {secret.substr(0, secret.size() - 1)}), 403) << path;
        EXPECT_EQ(status(path, {"Service-Secret;"}), 403) << path;
    }
    EXPECT_EQ(status("/sign-in", {secret}), 200);
    EXPECT_EQ(status("/sign-in", {"Long: " + std::string(20000, 'x'), secret}), 0) << "an endless head";
    // 17 << 20 is 17 MiB, or 17825792 bytes. Even with the right secret a body of this size must
    // not be accepted.
    EXPECT_NE(status("/sign-in", {secret}, 17 << 20), 200) << "an endless body";
}

TEST_F(Service, ListensToThisMachineAlone) {
    const Socket guest(socket(AF_INET, SOCK_STREAM, 0));
    const auto connectsTo = [&](uint32_t host) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(host);
        address.sin_port =
            htons(static_cast<uint16_t>(std::stoi(service.Url().substr(service.Url().rfind(':') + 1))));
        return connect(guest.number, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
    };
    EXPECT_FALSE(connectsTo(INADDR_LOOPBACK + 1));
    EXPECT_TRUE(connectsTo(INADDR_LOOPBACK));
}

TEST_F(Service, NobodyElseHearsItsSecret) {
    std::string heard;
    LocalServer other([&heard](const std::string& request) {
        heard = request;
        return "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
    });
    SendHttpAndWait({.url = other.url + "/time"});
    // Shows that the request has arrived; otherwise the next check would pass on an empty text.
    EXPECT_NE(heard.find("GET /time"), heard.npos);
    EXPECT_EQ(heard.find("Secret"), heard.npos);
}

TEST_F(Service, OldDataBecomesItsOwnersAlone) {
    using std::filesystem::perms;
    const auto old = folder / "old";
    { LocalService(old).Write("UserInfo/a", 1); }
    // The first service is gone by now, so its files can be opened up to others as old ones might
    // be. The next one to use the folder must narrow it to 0700 and its files to 0600 again.
    permissions(old, perms(0755));
    permissions(old / "data", perms(0644));
    EXPECT_EQ(LocalService(old).Read("UserInfo/a"), Value(1));
    EXPECT_EQ(status(old).permissions(), perms(0700));
    for (const char* file : {"data", "certificates/keys", "certificates/fbi.p12"})
        EXPECT_EQ(status(old / file).permissions(), perms(0600)) << file;
}

TEST_F(Service, ReceiptsBearItsSignature) {
    const std::string key = ShippedSetting("iap_key"), receipt = R"({"orderId":"1"})";
    // SignReceipt returns Base64, while IsSigned wants the bare bytes. A changed receipt, a false
    // signature and an unusable key all give false and don't throw.
    const std::string signature = FromBase64(SignReceipt(receipt));
    EXPECT_EQ(key.size(), 392u);
    EXPECT_TRUE(IsSigned(receipt, signature, key));
    EXPECT_FALSE(IsSigned(R"({"orderId":"2"})", signature, key));
    EXPECT_FALSE(IsSigned(receipt, "forged", key));
    EXPECT_FALSE(IsSigned(receipt, signature, "no key"));
}

TEST_F(Service, DamagedKeysAreMadeAnew) {
    const auto keys = folder / "keys";
    const auto password = [&keys] { return KeysIn(keys)["certificate_password"]; };
    const struct {
        const char *file, *content;
    } damages[] = {{"keys", "garbage"}, {"keys", "{}"}, {"fbi.p12", "garbage"}};
    // Asked twice, a healthy folder gives the same password. Damage to either file renews both, as
    // the password and the certificate must fit each other: the new one has to open the new file.
    for (const auto& [file, content] : damages) {
        const Value old = password();
        EXPECT_EQ(password(), old);
        FileHelper::SaveBytes(keys / file, content, true);
        const Value fresh = password();
        EXPECT_NE(fresh, old) << file;
        EXPECT_NO_THROW(
            SigningKey::FromCertificate(*FileHelper::ReadBytes(keys / "fbi.p12", true), fresh.ToString()));
    }
}

TEST_F(Service, TakesAnalyticsRowsOrSaysWhatIsWrong) {
    ServiceAccount account("Test");
    account.Initial(Identity(ShippedSetting("google_service_account"), "gci.p12"));
    ASSERT_TRUE(account.Login());
    const std::string url = ShippedSetting("google_cloud_api_url"),
                      key = "?key=" + ShippedSetting("google_api_key");
    const auto insert = [&](const std::string& address, const std::string& rows) {
        // Built anew for each call, because Request takes the headers it knows out of the map it
        // is given.
        HttpHelper::Headers headers{{"Authorization", account.Authorization()}};
        const auto result = HttpHelper::Request(address, rows, RequestMethod::Post, headers, 10);
        return result.Success ? ParseJson(result.Data.ToString()) : Value("failed");
    };
    const std::string good = R"({"json":{"UserId":"a","Coins":3,"FPS":59.5,"MacAddress":null}})";
    EXPECT_TRUE(insert(url + key, R"({"rows":[)" + good + "]}")["insertErrors"].IsNull());
    // Wrong rows don't make the request fail but are listed in the answer. The first row is good;
    // the second, at index 1, has two errors, a text where a number belongs and an unknown column.
    const Value answer = insert(url + key, R"({"rows":[)" + good + R"(,{"json":{"Coins":"3","Shoe":1}}]})");
    const auto* errors = answer["insertErrors"].If<ValueList>();
    ASSERT_TRUE(errors && errors->size() == 1);
    EXPECT_EQ(errors->front()["index"], Value(1));
    EXPECT_EQ(errors->front()["errors"].If<ValueList>()->size(), 2u);
    EXPECT_EQ(insert(url + "?key=guessed", R"({"rows":[)" + good + "]}"), Value("failed"));
}

TEST_F(Service, KeepsFilesInTheirFolders) {
    const std::string bucket = ShippedSetting("firebase_store_bucket");
    const auto signIn = HttpHelper::Post(service.Url() + "/sign-in", {}, {}, 10);
    const std::string token = ParseJson(signIn.Data.ToString())["access_token"].ToString();
    const auto ask = [&](const std::string& path, RequestMethod method, const std::string& body = "") {
        HttpHelper::Headers headers{{"Authorization", "Bearer " + token}};
        return HttpHelper::Request(bucket + path, body, method, headers, 10);
    };
    EXPECT_TRUE(ask("/HeadImages/fb_1.jpg", RequestMethod::Put, "picture").Success);
    EXPECT_EQ(ask("/HeadImages/fb_1.jpg", RequestMethod::Get).Data, Value("picture"));
    EXPECT_FALSE(ask("/HeadImages/other.jpg", RequestMethod::Get).Success);
    EXPECT_FALSE(HttpHelper::Request(bucket + "/HeadImages/fb_1.jpg", "", RequestMethod::Get, 10).Success);
    EXPECT_FALSE(ask("/Secrets/a", RequestMethod::Put, "x").Success);
    // Decoded, this name would climb to ../../data. Storing it may succeed, but it must not touch
    // the database, which the read below shows to be intact.
    EXPECT_TRUE(ask("/HeadImages/..%2F..%2Fdata", RequestMethod::Put, "x").Success);
    EXPECT_EQ(ReadNode("UserInfo/fb_1011/Name.json"), "\"Marta\"") << "the database is still there";
}

TEST_F(Service, ItsClockIsTheTimeMachine) {
    service.SetConfiguration("everything");
    // 3 * 86400 seconds are three days. The Date header is in GMT and is turned into local time
    // before it is compared with the device's clock.
    service.SetAhead(3 * 86400);
    const HttpResponse time = SendHttpAndWait({.url = ShippedSetting("net_time_url")});
    EXPECT_EQ(DateTime::Parse(time.headers.at("date"))->ToLocal(), clock.DeviceTime().AddDays(3));
    const Value texts = ParseJson(SendHttpAndWait({.url = service.Url() + "/configuration"}).body);
    EXPECT_EQ(texts["GroupLeaderboardStartLevel"], Value("1"));
    // The packages are JSON kept as a text within the JSON, so they are parsed a second time.
    const Value packages = ParseJson(texts["GiftPackageProduct"].ToString());
    EXPECT_EQ(packages.If<ValueList>()->front()["BeginTime"], Value("2026-01-08 00:00:00"));
}

TEST_F(Service, UnreadableDataIsKeptAside) {
    service.Stop();
    const auto file = folder / "damaged/data";
    { LocalService(folder / "damaged").Write("UserInfo/a", 1); }
    const std::string whole = *ReadWholeFile(file);
    // One content is nothing but question marks, the other begins like good data and breaks off
    // after 4096 bytes. In both cases the service must start with its first data, to which Marta
    // belongs.
    for (const std::string& content : {std::string(5000, '?'), whole.substr(0, 4096)}) {
        std::ofstream(file) << content;
        EXPECT_EQ(LocalService(folder / "damaged").Read("UserInfo/fb_1011/Name"), Value("Marta"));
        // remove returns true only if the file was there, so this checks that the damaged data was
        // kept, and clears it away for the next round.
        EXPECT_TRUE(std::filesystem::remove(file.string() + ".damaged")) << content.size();
    }
}

TEST_F(Service, TokensLiveAsLongAsTheyMay) {
    std::string answer;
    std::atomic<int> exchanges = 0;
    LocalServer desk([&](const std::string&) {
        ++exchanges;
        // The pause makes the two logins below overlap, so that the second comes while the first
        // is still waiting for its answer.
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(answer.size()) + "\r\n\r\n" + answer;
    });
    AddShippedSettings({{"token_url", desk.url}});
    // A token counts for at most 3500 seconds: 3600 becomes 3500, while 1200 stays. A lifetime of
    // zero, below zero or none at all also gives 3500, but an empty or missing token is a failed
    // login.
    const struct {
        const char* answer;
        int seconds;  // none for a failed login
    } cases[] = {
        {R"({"access_token":"t","token_type":"Bearer","expires_in":3600})", 3500},
        {R"({"access_token":"t","expires_in":1200})", 1200},
        {R"({"access_token":"t","expires_in":0})", 3500},
        {R"({"access_token":"t","expires_in":-5})", 3500},
        {R"({"access_token":"t"})", 3500},
        {R"({"access_token":""})", 0},
        {R"({"expires_in":3600})", 0},
    };
    for (const auto& expected : cases) {
        answer = expected.answer;
        exchanges = 0;
        ServiceAccount account("Test");
        EXPECT_FALSE(account.Login()) << "no certificate yet";
        account.Initial(Identity("a", "fbi.p12"));
        EXPECT_EQ(exchanges, 0);
        auto other = std::async(std::launch::async, [&] { return account.Login(); });
        EXPECT_EQ(account.Login(), expected.seconds > 0) << expected.answer;
        EXPECT_EQ(other.get(), expected.seconds > 0) << expected.answer;
        if (expected.seconds == 0) continue;
        EXPECT_EQ(exchanges, 1) << "one waits for the other's";
        EXPECT_EQ(account.Authorization(), "Bearer t");
        // The two steps test either side of the limit: for 3500 the token still holds after 3499
        // seconds and no longer after 3501.
        clock.Advance(expected.seconds - 1);
        EXPECT_TRUE(account.IsLogin()) << expected.answer;
        clock.Advance(2);
        EXPECT_FALSE(account.IsLogin()) << expected.answer;
    }
    // An answer that isn't JSON throws, unlike one without a token, for which Login returns false.
    answer = "no token, only words";
    ServiceAccount account("Test");
    account.Initial(Identity("a", "fbi.p12"));
    EXPECT_ANY_THROW(account.Login());
}

TEST(HttpHelper, SendsHeadersAndForms) {
    std::string seen;
    LocalServer server([&seen](const std::string& request) {
        seen = request;
        return "HTTP/1.1 401 No\r\nContent-Length: 5\r\n\r\nwhy?!";
    });
    HttpHelper::Headers headers{{"Authorization", "Bearer t"}, {"ContentType", "text/plain"}, {"X-Own", "1"}};
    const auto refused = HttpHelper::Request(server.url, "{}", RequestMethod::Patch, headers, 5);
    EXPECT_EQ(refused.ErrorMsg, "why?!");
    EXPECT_TRUE(refused.Data.IsNull());
    // Authorization and ContentType are sent and taken out of the caller's map, which keeps just
    // the others. Whoever wants to send them again must fill them in again.
    EXPECT_EQ(headers, (HttpHelper::Headers{{"X-Own", "1"}}));
    for (const char* part :
         {"PATCH / HTTP/1.1", "Authorization: Bearer t", "Content-Type: text/plain", "X-Own: 1"})
        EXPECT_NE(seen.find(part), seen.npos) << part;

    HttpHelper::Post(server.url, {{"grant_type", "urn:a:b"}, {"assertion", "x.y.z"}}, {}, 5);
    EXPECT_TRUE(seen.ends_with("\r\n\r\ngrant_type=urn:a:b&assertion=x.y.z")) << seen;
}

}  // namespace

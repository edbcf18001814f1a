/*
 * Runs a small web server on this machine that plays all the cloud services of the game. A request
 * comes in through AnswerOrFail, which applies the chosen fault and sets the date; Answer takes
 * the service's name off the path and turns exceptions into error answers, and Route hands the
 * rest to the right part. All of that routing runs inside With, whose lock lets one request at a
 * time use the data and the token desk. The outer class passes its calls on to Server, and its
 * reads and writes of data go through the same lock.
 */
#include "online/service/local_service.h"

#include <condition_variable>
#include <mutex>
#include <optional>

#include "engine/basics/clock.h"
#include "engine/basics/console.h"
#include "engine/basics/fmt.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/device.h"
#include "framework/core/storage/file_helper.h"
#include "online/service/configuration.h"
#include "online/service/game_log.h"
#include "online/service/graph.h"
#include "online/service/letters.h"
#include "online/service/local_keys.h"
#include "online/service/round_people.h"
#include "online/service/token_desk.h"
#include "online/service/web_server.h"

namespace Cloud {

using namespace Engine;

namespace {

// Serves twice: GameSettings appends it to the address given to the game, and AnswerLog compares
// incoming paths with it.
constexpr auto LogPath = "/v2/projects/solitaire/datasets/game/tables/t_game_log/insertAll";

// The form that HTTP wants, with English names whatever the language of the machine. Weekdays
// count from Sunday as 0 and months from 1: the evening of 2 January 2026 gives "Fri, 02 Jan 2026
// 18:00:00 GMT".
std::string WebDate(DateTime universal) {
    constexpr const char* days[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    constexpr const char* months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                      "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    return Fmt("{0}, {1} {2} {3} GMT", days[universal.DayOfWeek()], universal.ToString("dd"),
               months[universal.Month() - 1], universal.ToString("yyyy HH:mm:ss"));
}

struct Data {
    explicit Data(const std::filesystem::path& folder) : file(folder / "data"), tree(file), log(file) {
        // Only an empty tree is seeded, so what players have written outlives a restart.
        if (tree.IsEmpty()) tree.Write({}, ReadServiceData("seed"));
        ForgetStranger();
    }

    // An older seed gave somebody on offer a copy. It goes, unless a player has signed in as her since.
    void ForgetStranger() {
        const TreePath copy{"UserInfo", "fb_1001"};
        // Another time, or no such entry, ends it here. After the removal the entry reads as null,
        // so later openings change nothing.
        if (tree.Read(copy)["LastOpenTime"] != Value("2026-01-02 18:00:00")) return;
        tree.Write(copy, {});
        tree.Write({"SystemMessage", "fb_1001"}, {});
    }

    // The file has to stay in front: the other two are built from it, and the log keeps a
    // reference to it.
    SqliteFile file;
    DatabaseTree tree;
    GameLog log;
};

}  // namespace

class LocalService::Server {
public:
    // The path is made absolute so that a later change of the working directory doesn't move the
    // data. `folder` and `keys` are declared before `desk` and in this order, because each is
    // needed to make the next.
    explicit Server(const std::filesystem::path& place)
        : folder(std::filesystem::absolute(place)), keys(OwnKeys()), desk(keys) {}

    void Start(int port);
    void Stop();

    // Runs `use` with the data, which it opens first if need be. A damaged file is kept aside, and a new one
    // made: the games bring back what they know.
    template <class F>
    auto With(F use) {
        // The lock can't be taken twice by one thread, so `use` must not call With again.
        const std::lock_guard lock(answering);
        try {
            // `use` may run a second time after a damaged file, so it must leave its captured
            // input as it was. Damage met in the second run goes to the caller.
            return use(Opened());
        } catch (const DamagedFile& error) {
            // Closes the file before it is put aside.
            data.reset();
            Console::Error("The service's data cannot be read and is kept in " +
                           KeepAside(folder / "data").string() + ": " + error.what());
        }
        return use(Opened());
    }
    std::filesystem::path SecretFile() const { return folder / "secret"; }
    std::filesystem::path CertificateFolder() const { return folder / "certificates"; }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(web.Port()); }
    void Choose(const std::string& configuration) {
        // The data isn't needed here, but the lock is: Route reads the configuration under it.
        With([&](Data&) { WriteFileAtomically(folder / "configuration", configuration); });
    }

    const std::filesystem::path folder;
    const Value keys;
    // Set from outside while requests are being answered, hence atomic; they are read without the
    // lock.
    std::atomic<ServiceFault> fault = ServiceFault::None;
    std::atomic<double> slowSeconds = 0, ahead = 0;

private:
    Value OwnKeys() const {
        // The folder becomes private before any key is put into it. This runs while the object is
        // still being built and may use nothing but `folder`.
        MakePrivateFolder(folder);
        return KeysIn(CertificateFolder());
    }
    // To be called only with `answering` held. The first use opens the data, and so does the next
    // one after a damaged file was put aside.
    Data& Opened() { return data ? *data : data.emplace(folder); }
    // All parts of the service take their time from here, so SetAhead(86400) moves tokens, dates,
    // letters and configuration a day on together.
    DateTime Now() const { return Clock::Current().DeviceTime().ToUniversal().AddSeconds(ahead); }

    WebAnswer AnswerOrFail(WebRequest request);
    void WaitSlowly();
    WebAnswer Answer(WebRequest request);
    WebAnswer Route(const std::string& service, const WebRequest& request, Data& data);
    WebAnswer AnswerDatabase(WebRequest request, DatabaseTree& tree);
    Value ReadNode(const TreePath& path, DatabaseTree& tree) const;
    WebAnswer AnswerFile(const WebRequest& request);
    WebAnswer AnswerLog(const WebRequest& request, GameLog& log);

    std::mutex answering;
    TokenDesk desk;
    Graph graph{desk};
    std::optional<Data> data;

    // Apart from `answering`, so that a slow request holds up neither the others nor Stop.
    std::mutex slowLock;
    std::condition_variable closed;
    std::atomic<bool> isOpen = false;
    // Declared last, so it is destroyed first, while everything its handler uses still exists.
    WebServer web{[this](WebRequest request) { return AnswerOrFail(std::move(request)); }};
};

// ---- life

void LocalService::Server::Start(int port) {
    // A running service keeps its port and its secret. The flag is set at the very end, so after a
    // failed start one may try again.
    if (isOpen) return;
    const std::string secret = TokenDesk::RandomText();
    web.Start(port == 0 ? web.Port() : port, secret);
    WriteFileAtomically(SecretFile(), secret);  // now that no other service can be listening there
    isOpen = true;
}

void LocalService::Server::Stop() {
    {
        // Without the lock, the change could fall between a waiting thread's look at `isOpen` and
        // its going to sleep, and the wake-up would be missed. Waking comes before web.Stop, so
        // slow requests needn't sit out their time.
        const std::lock_guard lock(slowLock);
        isOpen = false;
    }
    closed.notify_all();
    web.Stop();
}

// ---- answers

WebAnswer LocalService::Server::AnswerOrFail(WebRequest request) {
    // Read once, so that a request sticks to one fault even if SetFault is called meanwhile.
    const ServiceFault active = fault;
    if (active == ServiceFault::Rubbish)
        return {.body = "<html>\xFF{\"access_token\":[null,{]", .date = "soon"};
    if (active == ServiceFault::Slow) WaitSlowly();
    // A refused request is never carried out, and neither is one answered with rubbish.
    WebAnswer answer = active == ServiceFault::Refuse ? WebAnswer::Error(503, "the service is closed")
                                                      : Answer(std::move(request));
    answer.date = WebDate(Now());
    // Here the work has been done: a PUT is stored although the game doesn't get the whole answer.
    // That is how a game can be tested for sending things twice.
    answer.breaksOff = active == ServiceFault::Lost;
    return answer;
}

void LocalService::Server::WaitSlowly() {
    std::unique_lock lock(slowLock);
    // Ends when the time is up or when Stop closes the service, whichever comes first.
    closed.wait_for(lock, std::chrono::duration<double>(slowSeconds.load()), [this] { return !isOpen; });
}

WebAnswer LocalService::Server::Answer(WebRequest request) {
    if (request.path.empty()) return {.body = "{}"};
    const std::string service = request.path.front();
    // "database/UserInfo/abc.json" becomes the service "database" and the path "UserInfo",
    // "abc.json".
    request.path.erase(request.path.begin());
    // Handlers are tried in order, so the general one has to stay last. It writes the cause to the
    // console and tells the game only that something failed.
    try {
        return With([&](Data& opened) { return Route(service, request, opened); });
    } catch (const BadRequest& error) {
        return WebAnswer::Error(400, error.what());
    } catch (const JsonError&) {
        return WebAnswer::Error(400, "the body is no JSON");
    } catch (const std::exception& error) {
        Console::Error(std::string("The local service: ") + error.what());
        return WebAnswer::Error(500, "internal error");
    }
}

WebAnswer LocalService::Server::Route(const std::string& service, const WebRequest& request, Data& opened) {
    // The empty answer is enough, since AnswerOrFail puts the time into its date.
    if (service == "time") return {};
    if (service == "database") return AnswerDatabase(request, opened.tree);
    if (service == "files") return AnswerFile(request);
    if (service == "bigquery") return AnswerLog(request, opened.log);
    if (service == "configuration") return WebAnswer::Json(ReadConfiguration(folder, Now().ToLocal()));
    // With another method, this and "sign-in" fall through to the 404 at the end.
    if (service == "token" && request.method == "POST")
        return desk.Exchange(request, Url() + "/token", Now());
    if (service == "graph") return graph.Answer(request, Url() + "/graph/", Now());
    if (service == "sign-in" && request.method == "POST") return desk.SignIn(Now());
    if (service == "health")
        return WebAnswer::Json(ValueMap{
            {"status", fault == ServiceFault::MissingDependencies ? "UnavailableMissing" : "Available"}});
    if (service == "geo-ip")
        return WebAnswer::Json(ValueMap{
            {"ip", "127.0.0.1"}, {"countryCode", Device::Country()}, {"countryName", ""}, {"cityName", ""}});
    return WebAnswer::Error(404, "there is no such service");
}

// Some of it changes by itself.
Value LocalService::Server::ReadNode(const TreePath& path, DatabaseTree& tree) const {
    // Holds only for exactly one player's messages. Reading all of "SystemMessage" gives what is
    // stored, without the weekly letter.
    if (path.size() == 2 && path[0] == "SystemMessage") return MessagesFor(tree, path, Now().ToLocal());
    if (const auto score = RoundPeople::ScoreAt(tree, path, Now())) return *score;
    return tree.Read(path);
}

WebAnswer LocalService::Server::AnswerDatabase(WebRequest request, DatabaseTree& tree) {
    constexpr std::string_view ending = ".json";
    if (!desk.Belongs(request.token, TokenDesk::database, Now()))
        return WebAnswer::Error(401, "Unauthorized request.");
    if (request.path.empty() || !request.path.back().ends_with(ending))
        return WebAnswer::Error(404, "no such page");
    std::string& last = request.path.back();
    last.resize(last.size() - ending.size());
    // From here on `last` refers to a removed element and must not be used.
    if (last.empty()) request.path.pop_back();  // "/.json" is the root

    // Parsed only by the methods that need a body, and before they write: bad JSON throws, becomes
    // a 400 in Answer and leaves the tree untouched.
    const auto read = [&] { return ParseJson(request.body); };
    WebAnswer answer;
    if (request.method == "GET") {
        // Returns at once, so "print=silent" has no effect on reading.
        return WebAnswer::Json(ReadNode(request.path, tree));
    } else if (request.method == "PUT") {
        const Value value = read();
        tree.Write(request.path, value);
        answer = WebAnswer::Json(value);
    } else if (request.method == "PATCH") {
        const Value members = read();
        tree.Patch(request.path, members);
        RoundPeople::NoteBegin(tree, request.path, members);
        answer = WebAnswer::Json(members);
    } else if (request.method == "DELETE") {
        tree.Write(request.path, {});
        answer = WebAnswer::Json({});
    } else {  // a new member, whose name sorts behind all earlier ones
        // Tick counts of equal length sort as text in the order of time, and the random end keeps
        // two members of the same tick apart.
        const std::string name = Fmt("-{0}{1}", Now().Ticks(), TokenDesk::RandomText().substr(0, 8));
        request.path.push_back(name);
        tree.Write(request.path, read());
        answer = WebAnswer::Json(ValueMap{{"name", name}});
    }
    const auto print = request.fields.find("print");
    return print != request.fields.end() && print->second == "silent" ? WebAnswer{.status = 204} : answer;
}

WebAnswer LocalService::Server::AnswerFile(const WebRequest& request) {
    if (!desk.Belongs(request.token, TokenDesk::player, Now())) return WebAnswer::Error(401, "sign in first");
    // Just a folder and a name, nothing deeper. Only the three folders below exist for the game.
    const auto isFolder = [&](const char* name) {
        return request.path.size() == 2 && request.path[0] == name;
    };
    if (!isFolder("HeadImages") && !isFolder("LevelData") && !isFolder("GiftPackageImages"))
        return WebAnswer::Error(404, "there is no such folder");
    const auto place = folder / "files" / request.path[0];
    // Reading and putting both go through this, so a name leads to the same file either way.
    const auto file = place / Pellam::FileHelper::SafeFileName(request.path[1]);
    if (request.method == "GET") {
        auto bytes = ReadWholeFile(file);
        return bytes ? WebAnswer{.body = std::move(*bytes), .type = "application/octet-stream"}
                     : WebAnswer::Error(404, "there is no such file");
    }
    if (request.method != "PUT") return WebAnswer::Error(405, "files are only read and put");
    std::filesystem::create_directories(place);
    WriteFileAtomically(file, request.body);
    return WebAnswer::Json(ValueMap{{"size", request.body.size()}});
}

WebAnswer LocalService::Server::AnswerLog(const WebRequest& request, GameLog& log) {
    if (!desk.Belongs(request.token, TokenDesk::analytics, Now()))
        return WebAnswer::Error(401, "unauthorized");
    // The key is asked for in addition to the token; having one of them isn't enough.
    const auto key = request.fields.find("key");
    if (key == request.fields.end() || key->second != keys["api_key"].ToString())
        return WebAnswer::Error(400, "the API key is not valid");
    // Answer has already taken "bigquery" off, so the path is LogPath alone.
    if (request.method != "POST" || request.path != PathOf(LogPath))
        return WebAnswer::Error(404, "there is no such table");
    return log.Insert(ParseJson(request.body));
}

// ---- the outside

LocalService::LocalService(std::filesystem::path folder)
    : server(std::make_unique<Server>(std::move(folder))) {}

LocalService::~LocalService() {
    // Stops the server while all of its members are still alive.
    Stop();
}

void LocalService::Start(int port) {
    server->Start(port);
}

void LocalService::Stop() {
    server->Stop();
}

std::string LocalService::Url() const {
    return server->Url();
}

// The addresses contain the port, so call this after Start, and again if a later Start takes
// another port. For the secret only the file's place is given, as its content changes with every
// start.
std::map<std::string, std::string> LocalService::GameSettings() const {
    const std::string url = Url();
    const auto key = [this](const char* name) { return server->keys[name].ToString(); };
    return {
        {"local_service_url", url},
        {"local_service_secret_file", server->SecretFile().string()},
        {"net_time_url", url + "/time"},
        {"geo_ip_url", url + "/geo-ip"},
        {"token_url", url + "/token"},
        {"firebase_url", url + "/database/"},
        {"firebase_service_account", TokenDesk::database},
        {"firebase_scope", "database user.email"},
        {"firebase_store_bucket", url + "/files"},
        {"firebase_sdk_url", url},
        {"sandbox_graph_url", url + "/graph/"},
        {"google_cloud_api_url", url + "/bigquery" + LogPath},
        {"google_service_account", TokenDesk::analytics},
        {"google_big_query_url", "analytics.insert"},
        {"google_api_key", key("api_key")},
        {"certificate_folder", server->CertificateFolder().string()},
        {"certificate_password", key("certificate_password")},
        {"iap_key", key("billing_public")},
    };
}

void LocalService::SetFault(ServiceFault fault, double slowSeconds) {
    // The seconds go first: a request that sees the new fault then sees its delay, too.
    server->slowSeconds = slowSeconds;
    server->fault = fault;
}

void LocalService::SetAhead(double seconds) {
    server->ahead = seconds;
}

void LocalService::SetConfiguration(const std::string& name) {
    // The check comes before the choice is saved, so an unknown name leaves the earlier one in
    // force.
    ReadServiceData(name);  // throws when there is none
    server->Choose(name);
}

Value LocalService::Read(const std::string& path) {
    // Reads the tree itself and not through ReadNode, so the weekly letter and the scores that
    // change by themselves are not in it.
    return server->With([&](Data& data) { return data.tree.Read(PathOf(path)); });
}

void LocalService::Write(const std::string& path, const Value& value) {
    server->With([&](Data& data) { data.tree.Write(PathOf(path), value); });
}

ValueList LocalService::ReadLog(int count) {
    return server->With([count](Data& data) { return data.log.Last(count); });
}

}  // namespace Cloud

#include "online/service/local_service.h"

#include <fcntl.h>
#include <httplib.h>

#include <condition_variable>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/basics/clock.h"
#include "engine/basics/console.h"
#include "engine/basics/fmt.h"
#include "engine/basics/guard.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/device.h"
#include "engine/platform/paths.h"
#include "framework/core/storage/file_helper.h"
#include "online/service/configuration.h"
#include "online/service/game_log.h"
#include "online/service/local_keys.h"
#include "online/service/token_desk.h"

namespace Cloud {

using namespace Engine;

namespace {

constexpr size_t MaxBodyBytes = 16 << 20;
constexpr int Threads = 4;
constexpr auto LogPath = "/v2/projects/solitaire/datasets/game/tables/t_game_log/insertAll";

std::string Decode(std::string_view text) {
    std::string decoded;
    for (size_t i = 0; i < text.size(); ++i) {
        const std::string digits(text.substr(i, 3));
        char* end = nullptr;
        const long byte = digits[0] == '%' ? std::strtol(digits.c_str() + 1, &end, 16) : 0;
        const bool isEscape = end == digits.c_str() + 3;
        decoded += isEscape ? static_cast<char>(byte) : text[i];
        if (isEscape) i += 2;
    }
    return decoded;
}

// Split before it is decoded, so that no name can hold a way of its own. "//" is "/".
TreePath PathOf(const std::string& target) {
    TreePath path;
    std::istringstream parts(target.substr(0, target.find('?')));
    for (std::string part; std::getline(parts, part, '/');)
        if (!part.empty()) path.push_back(Decode(part));
    return path;
}

std::string WebDate(DateTime universal) {
    constexpr const char* days[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    constexpr const char* months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                      "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    return Fmt("{0}, {1} {2} {3} GMT", days[universal.DayOfWeek()], universal.ToString("dd"),
               months[universal.Month() - 1], universal.ToString("yyyy HH:mm:ss"));
}

void PrepareSocket(socket_t socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    fcntl(socket, F_SETFD, FD_CLOEXEC);
}

struct Data {
    explicit Data(const std::filesystem::path& folder)
        : file((std::filesystem::create_directories(folder), folder / "data")), tree(file), log(file) {
        if (tree.IsEmpty()) tree.Write({}, ReadServiceData("seed"));
    }

    SqliteFile file;
    DatabaseTree tree;
    GameLog log;
};

}  // namespace

class LocalService::Server {
public:
    explicit Server(std::filesystem::path folder) : folder(std::move(folder)), desk(LocalKeys()) {}

    void Start(int wantedPort);
    void Stop();

    // Runs `use` with the data, which it opens first if need be.
    template <class F>
    auto With(F use) {
        const std::lock_guard lock(answering);
        if (!data) data.emplace(folder);
        return use(*data);
    }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(port); }
    void Choose(const std::string& configuration) {
        With([&](Data&) { WriteFileAtomically(folder / "configuration", configuration); });
    }

    const std::filesystem::path folder;
    std::atomic<ServiceFault> fault = ServiceFault::None;
    std::atomic<double> slowSeconds = 0, ahead = 0;

private:
    DateTime Now() const { return Clock::Current().DeviceTime().ToUniversal().AddSeconds(ahead); }

    void Handle(const httplib::Request& request, httplib::Response& response);
    WebAnswer Answer(WebRequest request);
    WebAnswer Route(const std::string& service, const WebRequest& request, Data& data);
    WebAnswer AnswerDatabase(WebRequest request, DatabaseTree& tree);
    WebAnswer AnswerFile(const WebRequest& request);
    WebAnswer AnswerLog(const WebRequest& request, GameLog& log);
    void WaitSlowly();

    std::mutex answering;
    TokenDesk desk;
    std::optional<Data> data;

    std::unique_ptr<httplib::Server> web;
    std::thread listening;
    std::atomic<int> port = 0;
    std::mutex stopLock;
    std::condition_variable stopped;
    bool stopping = false;
};

// ---- life

void LocalService::Server::Start(int wantedPort) {
    if (listening.joinable()) return;
    stopping = false;
    web = std::make_unique<httplib::Server>();
    web->set_socket_options(PrepareSocket);
    web->set_payload_max_length(MaxBodyBytes);
    web->new_task_queue = [] { return new httplib::ThreadPool(Threads); };
    const auto handle = [this](const httplib::Request& request, httplib::Response& response) {
        Handle(request, response);
    };
    web->Get(".*", handle).Put(".*", handle).Patch(".*", handle).Post(".*", handle).Delete(".*", handle);

    if (wantedPort == 0) wantedPort = port;
    const bool bound = wantedPort == 0 ? (port = web->bind_to_any_port("127.0.0.1")) > 0
                                       : web->bind_to_port("127.0.0.1", port = wantedPort);
    if (!bound) throw std::runtime_error(Fmt("the local service cannot listen on port {0}", wantedPort));
    // From here on requests wait in the system's queue.
    listening = std::thread([this] {
        Guard("The local service's data", [this] { With([](Data&) {}); });
        web->listen_after_bind();
    });
}

void LocalService::Server::Stop() {
    if (!listening.joinable()) return;
    {
        const std::lock_guard lock(stopLock);
        stopping = true;
    }
    stopped.notify_all();
    while (!web->is_running())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // else it stays deaf
    web->stop();
    listening.join();
    web.reset();
}

void LocalService::Server::WaitSlowly() {
    std::unique_lock lock(stopLock);
    stopped.wait_for(lock, std::chrono::duration<double>(slowSeconds.load()), [this] { return stopping; });
}

// ---- answers

void LocalService::Server::Handle(const httplib::Request& request, httplib::Response& response) {
    constexpr std::string_view bearer = "Bearer ";
    WebRequest asked{.method = request.method, .path = PathOf(request.target), .body = request.body};
    asked.fields.insert(request.params.begin(), request.params.end());
    if (const std::string token = request.get_header_value("Authorization"); token.starts_with(bearer))
        asked.token = token.substr(bearer.size());

    const ServiceFault active = fault;
    if (active == ServiceFault::Slow) WaitSlowly();
    const WebAnswer answer = active == ServiceFault::Refuse ? WebAnswer::Error(503, "the service is closed")
                             : active == ServiceFault::Rubbish
                                 ? WebAnswer{.body = "<html>\xFF{\"access_token\":[null,{]"}
                                 : Answer(std::move(asked));
    response.status = answer.status;
    response.set_header("Date", active == ServiceFault::Rubbish ? "soon" : WebDate(Now()));
    if (active != ServiceFault::Lost) return response.set_content(answer.body, answer.type);
    response.set_content_provider(answer.body.size() + 1, answer.type,
                                  [text = answer.body](size_t, size_t, httplib::DataSink& sink) {
                                      sink.write(text.data(), text.size() / 2);
                                      return false;
                                  });
}

WebAnswer LocalService::Server::Answer(WebRequest request) {
    if (request.path.empty()) return {.body = "{}"};
    const std::string service = request.path.front();
    request.path.erase(request.path.begin());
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
    if (service == "time") return {};
    if (service == "database") return AnswerDatabase(request, opened.tree);
    if (service == "files") return AnswerFile(request);
    if (service == "bigquery") return AnswerLog(request, opened.log);
    if (service == "configuration") return WebAnswer::Json(ReadConfiguration(folder, Now().ToLocal()));
    if (service == "token" && request.method == "POST")
        return desk.Exchange(request, Url() + "/token", Now());
    if (service == "sign-in" && request.method == "POST") return desk.SignIn(Now());
    if (service == "health")
        return WebAnswer::Json(ValueMap{
            {"status", fault == ServiceFault::MissingDependencies ? "UnavailableMissing" : "Available"}});
    if (service == "geo-ip")
        return WebAnswer::Json(ValueMap{
            {"ip", "127.0.0.1"}, {"countryCode", Device::Country()}, {"countryName", ""}, {"cityName", ""}});
    return WebAnswer::Error(404, "there is no such service");
}

WebAnswer LocalService::Server::AnswerDatabase(WebRequest request, DatabaseTree& tree) {
    constexpr std::string_view ending = ".json";
    if (!desk.Belongs(request.token, TokenDesk::database, Now()))
        return WebAnswer::Error(401, "Unauthorized request.");
    if (request.path.empty() || !request.path.back().ends_with(ending))
        return WebAnswer::Error(404, "no such page");
    std::string& last = request.path.back();
    last.resize(last.size() - ending.size());
    if (last.empty()) request.path.pop_back();  // "/.json" is the root

    const auto read = [&] { return ParseJson(request.body); };
    WebAnswer answer;
    if (request.method == "GET") {
        return WebAnswer::Json(tree.Read(request.path));
    } else if (request.method == "PUT") {
        const Value value = read();
        tree.Write(request.path, value);
        answer = WebAnswer::Json(value);
    } else if (request.method == "PATCH") {
        const Value members = read();
        tree.Patch(request.path, members);
        answer = WebAnswer::Json(members);
    } else if (request.method == "DELETE") {
        tree.Write(request.path, {});
        answer = WebAnswer::Json({});
    } else {  // a new member, whose name sorts behind all earlier ones
        const std::string name = Fmt("-{0}{1}", Now().Ticks(), Device::NewId().substr(0, 8));
        request.path.push_back(name);
        tree.Write(request.path, read());
        answer = WebAnswer::Json(ValueMap{{"name", name}});
    }
    const auto print = request.fields.find("print");
    return print != request.fields.end() && print->second == "silent" ? WebAnswer{.status = 204} : answer;
}

WebAnswer LocalService::Server::AnswerFile(const WebRequest& request) {
    if (!desk.Belongs(request.token, TokenDesk::player, Now())) return WebAnswer::Error(401, "sign in first");
    const auto isFolder = [&](const char* name) {
        return request.path.size() == 2 && request.path[0] == name;
    };
    if (!isFolder("HeadImages") && !isFolder("LevelData") && !isFolder("GiftPackageImages"))
        return WebAnswer::Error(404, "there is no such folder");
    const auto place = folder / "files" / request.path[0];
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
    const auto key = request.fields.find("key");
    if (key == request.fields.end() || key->second != LocalKeys()["api_key"].ToString())
        return WebAnswer::Error(400, "the API key is not valid");
    if (request.method != "POST" || request.path != PathOf(LogPath))
        return WebAnswer::Error(404, "there is no such table");
    return log.Insert(ParseJson(request.body));
}

// ---- the outside

LocalService::LocalService(std::filesystem::path folder)
    : server(std::make_unique<Server>(std::move(folder))) {}

LocalService::~LocalService() {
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

std::map<std::string, std::string> LocalService::GameSettings() const {
    const std::string url = Url();
    const auto key = [](const char* name) { return LocalKeys()[name].ToString(); };
    return {
        {"net_time_url", url + "/time"},
        {"geo_ip_url", url + "/geo-ip"},
        {"token_url", url + "/token"},
        {"firebase_url", url + "/database/"},
        {"firebase_service_account", TokenDesk::database},
        {"firebase_scope", "database user.email"},
        {"firebase_store_bucket", url + "/files"},
        {"firebase_sdk_url", url},
        {"google_cloud_api_url", url + "/bigquery" + LogPath},
        {"google_service_account", TokenDesk::analytics},
        {"google_big_query_url", "analytics.insert"},
        {"google_api_key", key("api_key")},
        {"certificate_folder", (Paths::Resources() / "certificates").string()},
        {"certificate_password", key("certificate_password")},
        {"iap_key", key("billing_public")},
    };
}

void LocalService::SetFault(ServiceFault fault, double slowSeconds) {
    server->slowSeconds = slowSeconds;
    server->fault = fault;
}

void LocalService::SetAhead(double seconds) {
    server->ahead = seconds;
}

void LocalService::SetConfiguration(const std::string& name) {
    ReadServiceData(name);  // throws when there is none
    server->Choose(name);
}

Value LocalService::Read(const std::string& path) {
    return server->With([&](Data& data) { return data.tree.Read(PathOf(path)); });
}

void LocalService::Write(const std::string& path, const Value& value) {
    server->With([&](Data& data) { data.tree.Write(PathOf(path), value); });
}

}  // namespace Cloud

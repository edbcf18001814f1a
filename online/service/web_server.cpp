#include "online/service/web_server.h"

#include <fcntl.h>
#include <httplib.h>

#include <sstream>
#include <stdexcept>

namespace Cloud {

namespace {

constexpr size_t MaxBodyBytes = 16 << 20;
constexpr int Threads = 4;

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

void PrepareSocket(socket_t socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    fcntl(socket, F_SETFD, FD_CLOEXEC);
}

WebRequest Read(const httplib::Request& request) {
    constexpr std::string_view bearer = "Bearer ";
    WebRequest asked{.method = request.method, .path = PathOf(request.target), .body = request.body};
    asked.fields.insert(request.params.begin(), request.params.end());
    if (const std::string token = request.get_header_value("Authorization"); token.starts_with(bearer))
        asked.token = token.substr(bearer.size());
    return asked;
}

void Write(const WebAnswer& answer, httplib::Response& response) {
    response.status = answer.status;
    response.set_header("Date", answer.date);
    if (!answer.breaksOff) return response.set_content(answer.body, answer.type);
    response.status = 200;  // others may have no body, and would look whole
    response.set_content_provider(answer.body.size() + 1, answer.type,
                                  [text = answer.body](size_t, size_t, httplib::DataSink& sink) {
                                      sink.write(text.data(), text.size() / 2);
                                      return false;
                                  });
}

}  // namespace

TreePath PathOf(const std::string& address) {
    TreePath path;
    std::istringstream parts(address.substr(0, address.find('?')));
    for (std::string part; std::getline(parts, part, '/');)
        if (!part.empty()) path.push_back(Decode(part));
    return path;
}

WebServer::WebServer(Answer answer) : answer(std::move(answer)) {}

WebServer::~WebServer() {
    Stop();
}

void WebServer::Start(int wantedPort) {
    web = std::make_unique<httplib::Server>();
    web->set_socket_options(PrepareSocket);
    web->set_payload_max_length(MaxBodyBytes);
    web->new_task_queue = [] { return new httplib::ThreadPool(Threads); };
    const auto handle = [this](const httplib::Request& request, httplib::Response& response) {
        Write(answer(Read(request)), response);
    };
    web->Get(".*", handle).Put(".*", handle).Patch(".*", handle).Post(".*", handle).Delete(".*", handle);

    const char* const thisMachine = "127.0.0.1";
    if (wantedPort == 0)
        wantedPort = web->bind_to_any_port(thisMachine);
    else if (!web->bind_to_port(thisMachine, wantedPort))
        wantedPort = -1;
    if (wantedPort < 0) throw std::runtime_error("the local service cannot listen: the port is taken");
    port = wantedPort;
    listening = std::thread([this] { web->listen_after_bind(); });
}

void WebServer::Stop() {
    if (!listening.joinable()) return;
    // Before it listens, it would not hear that it is to stop.
    while (!web->is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    web->stop();
    listening.join();
}

}  // namespace Cloud

/*
 * Lets httplib speak HTTP over sockets that a Door has accepted. The door hands over a socket and
 * the bytes it has already read; a worker wraps both in a Connection, and Protocol takes one
 * request through Read, the Answer callback and Write before it shuts the socket down. Answer runs
 * on the workers, so several calls may overlap.
 */
#include "online/service/web_server.h"

#include <httplib.h>
#include <poll.h>

#include <sstream>

namespace Cloud {

namespace {

constexpr size_t MaxBodyBytes = 16 << 20;
constexpr int Threads = 4;
constexpr int MillisecondsToWait = 5000;

std::string Decode(std::string_view text) {
    std::string decoded;
    for (size_t i = 0; i < text.size(); ++i) {
        const std::string digits(text.substr(i, 3));
        char* end = nullptr;
        const long byte = digits[0] == '%' ? std::strtol(digits.c_str() + 1, &end, 16) : 0;
        // The number must end exactly at the third character. "%41" becomes "A", while "100%" and
        // "%zz" are copied as they stand.
        const bool isEscape = end == digits.c_str() + 3;
        decoded += isEscape ? static_cast<char>(byte) : text[i];
        if (isEscape) i += 2;
    }
    return decoded;
}

// A guest's connection, the start of which has been read. No endless request gets through it.
class Connection final : public httplib::Stream {
public:
    Connection(int socket, std::string start) : number(socket), start(std::move(start)) {}

    bool is_readable() const override { return taken < start.size() || Becomes(POLLIN); }
    bool is_writable() const override { return Becomes(POLLOUT); }
    ssize_t read(char* to, size_t size) override {
        // What the door has read comes first, or the request would lack its beginning.
        if (taken < start.size()) {
            const size_t copied = start.copy(to, size, taken);
            taken += copied;
            return static_cast<ssize_t>(copied);
        }
        // `left` counts the bytes taken from the socket, over the whole connection. Once it is
        // used up, reading fails and the request ends.
        if (left == 0 || !Becomes(POLLIN)) return -1;
        const ssize_t received = recv(number, to, std::min(size, left), 0);
        // A failed recv returns -1; subtracting that would make `left` grow.
        left -= static_cast<size_t>(std::max<ssize_t>(received, 0));
        return received;
    }
    ssize_t write(const char* from, size_t size) override {
        // Without the flag, writing to a guest who has hung up would raise SIGPIPE and could end
        // the process.
        return Becomes(POLLOUT) ? send(number, from, size, MSG_NOSIGNAL) : -1;
    }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return number; }

private:
    bool Becomes(short event) const {
        pollfd waiting{number, event, 0};
        // A hang-up or an error also counts as ready, and the recv or send that follows reports
        // it. A guest who stays silent for five seconds fails the wait, so he can't hold a worker
        // for good.
        return poll(&waiting, 1, MillisecondsToWait) > 0;
    }

    const int number;
    const std::string start;
    size_t taken = 0, left = MaxBodyBytes;
};

WebRequest Read(const httplib::Request& request) {
    constexpr std::string_view bearer = "Bearer ";
    WebRequest asked{.method = request.method, .path = PathOf(request.target), .body = request.body};
    // Of a name that comes more than once, the first value stays.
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
    // Promises one byte more than the body has and sends half of it, so the guest sees a broken
    // transfer: of 10 bytes, 11 are announced and 5 sent. The extra byte makes even an empty body
    // incomplete.
    response.set_content_provider(answer.body.size() + 1, answer.type,
                                  [text = answer.body](size_t, size_t, httplib::DataSink& sink) {
                                      sink.write(text.data(), text.size() / 2);
                                      return false;
                                  });
}

}  // namespace

TreePath PathOf(const std::string& address) {
    TreePath path;
    // Without a question mark the whole address is taken. "/a%2Fb//c?x=1" gives "a/b" and "c".
    std::istringstream parts(address.substr(0, address.find('?')));
    for (std::string part; std::getline(parts, part, '/');)
        if (!part.empty()) path.push_back(Decode(part));
    return path;
}

// Reads and writes the protocol; the door is ours.
class WebServer::Protocol final : public httplib::Server {
public:
    explicit Protocol(const Answer& answer) {
        set_payload_max_length(MaxBodyBytes);
        const auto handle = [&answer](const httplib::Request& request, httplib::Response& response) {
            Write(answer(Read(request)), response);
        };
        Get(".*", handle).Put(".*", handle).Patch(".*", handle).Post(".*", handle).Delete(".*", handle);
    }
    void Serve(const Socket& guest, std::string start) {
        Connection connection(guest.number, std::move(start));
        bool closed = false;
        // `true` asks for the connection to close after this one request.
        process_request(connection, true, closed, nullptr);
        shutdown(guest.number, SHUT_RDWR);
    }
};

WebServer::WebServer(Answer answer)
    : answer(std::move(answer)), protocol(std::make_unique<Protocol>(this->answer)) {}

WebServer::~WebServer() {
    Stop();
}

void WebServer::Start(int wantedPort, const std::string& secret) {
    // The pool must exist before the door, whose callback may use it as soon as guests arrive.
    workers = std::make_unique<Engine::ThreadPool>(Threads);
    door =
        std::make_unique<Door>(wantedPort, secret, [this](std::shared_ptr<Socket> guest, std::string start) {
            // The copied pointer keeps the socket alive until a worker has served it.
            workers->Run([this, guest, start] { protocol->Serve(*guest, start); });
        });
    // When 0 was wanted, the port actually in use is known just from here on.
    port = door->Port();
}

void WebServer::Stop() {
    // The door goes first, since its callback needs the pool. A second call finds both empty and
    // does nothing, so the destructor may follow an explicit Stop.
    door.reset();
    workers.reset();
}

}  // namespace Cloud

#include "engine/platform/http.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <thread>

using namespace Engine;
using namespace std::chrono_literals;

namespace {

// Answers every request on this machine's own address with what `answer` makes of it; an empty answer leaves
// the client waiting.
class LocalServer {
public:
    explicit LocalServer(std::function<std::string(const std::string& request)> answer)
        : answer(std::move(answer)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 8) != 0)
            throw std::runtime_error("the test server cannot listen");
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        thread = std::jthread([this](std::stop_token stop) { Serve(stop); });
    }
    ~LocalServer() {
        thread.request_stop();
        thread.join();
        for (int client : clients) close(client);
        close(listener);
    }

    std::string url;

private:
    void Serve(std::stop_token stop) {
        while (!stop.stop_requested()) {
            pollfd waiting{listener, POLLIN, 0};
            if (poll(&waiting, 1, 20) <= 0) continue;
            const int client = accept(listener, nullptr, nullptr);
            clients.push_back(client);
            char buffer[4096];
            const ssize_t size = recv(client, buffer, sizeof buffer, 0);
            const std::string text = answer(std::string(buffer, std::max<ssize_t>(size, 0)));
            if (text.empty()) continue;
            send(client, text.data(), text.size(), MSG_NOSIGNAL);
            shutdown(client, SHUT_WR);
        }
    }

    std::function<std::string(const std::string&)> answer;
    int listener = socket(AF_INET, SOCK_STREAM, 0);
    std::vector<int> clients;
    std::jthread thread;
};

HttpResponse Fetch(const HttpRequest& request) {
    const auto call = SendHttp(request);
    while (!call->Done()) std::this_thread::sleep_for(1ms);
    return call->Response();
}

}  // namespace

TEST(Http, SendsWhatWasAskedAndTellsTheAnswer) {
    std::string seen;
    LocalServer server([&seen](const std::string& request) {
        seen = request;
        return "HTTP/1.1 200 OK\r\nDate:  today \r\n\r\nhello";
    });
    const HttpResponse response =
        Fetch({.url = server.url + "/a", .method = "PATCH", .headers = {"X-Key: 7"}, .body = "{}"});
    EXPECT_TRUE(response.Succeeded()) << response.error;
    EXPECT_EQ(response.status, 200);
    EXPECT_EQ(response.body, "hello");
    EXPECT_EQ(response.headers.at("date"), "today");
    EXPECT_TRUE(seen.starts_with("PATCH /a HTTP/1.1\r\n")) << seen;
    EXPECT_NE(seen.find("X-Key: 7\r\n"), seen.npos);
    EXPECT_TRUE(seen.ends_with("\r\n\r\n{}"));
}

TEST(Http, TellsWhyThereIsNoGoodAnswer) {
    const struct {
        const char* name;
        std::string answer;
        HttpResult result;
        long status;
    } cases[] = {
        {"missing page", "HTTP/1.1 404 Not Found\r\n\r\nno", HttpResult::ProtocolError, 404},
        {"cut short", "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf", HttpResult::ConnectionError, 200},
        {"too large", "HTTP/1.1 200 OK\r\n\r\n" + std::string(101, 'x'), HttpResult::DataError, 200},
        {"redirect to a file", "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\n\r\n",
         HttpResult::ConnectionError, 302},
        {"no answer", "", HttpResult::ConnectionError, 0},
    };
    for (const auto& expected : cases) {
        LocalServer server([&](const std::string&) { return expected.answer; });
        const HttpResponse response = Fetch({.url = server.url, .timeout = 200ms, .maxBytes = 100});
        EXPECT_EQ(response.result, expected.result) << expected.name;
        EXPECT_EQ(response.status, expected.status) << expected.name;
        EXPECT_NE(response.error, "") << expected.name;
    }
    EXPECT_EQ(Fetch({.url = "file:///etc/hostname"}).body, "");
}

TEST(Http, CancelEndsTheCall) {
    LocalServer server([](const std::string&) { return ""; });
    const auto call = SendHttp({.url = server.url});
    call->Cancel();
    const auto start = std::chrono::steady_clock::now();
    while (!call->Done()) std::this_thread::sleep_for(1ms);
    EXPECT_LT(std::chrono::steady_clock::now() - start, 10s) << "the request's own time-out is 30 s";
    EXPECT_FALSE(call->Response().Succeeded());
}

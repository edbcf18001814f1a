/*
 * Sends real requests through SendHttp to a LocalServer on this machine, whose answer each test
 * writes out as raw HTTP text. Fetch waits for a call to finish and returns its response; the
 * cancel test does its own waiting because it needs the call in hand.
 */
#include "engine/platform/http.h"

#include <gtest/gtest.h>

#include "tests/platform/local_server.h"

using namespace Engine;
using namespace std::chrono_literals;

namespace {

HttpResponse Fetch(const HttpRequest& request) {
    const auto call = SendHttp(request);
    while (!call->Done()) std::this_thread::sleep_for(1ms);
    return call->Response();
}

}  // namespace

TEST(Http, SendsWhatWasAskedAndTellsTheAnswer) {
    setenv("http_proxy", "http://127.0.0.1:1", 1);  // is not asked for this machine's own address
    std::string seen;
    LocalServer server([&seen](const std::string& request) {
        seen = request;
        // With no Content-Length the body runs until the connection closes. The blanks around the
        // date must be trimmed, and the header is looked up in lower case.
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
    // The status stays known even when the call fails later: "half" has 4 of the 9 promised bytes,
    // yet reports 200. The 101 bytes exceed maxBytes by one. A redirect may not lead to a local
    // file, so the call fails and keeps its 302.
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
        // The short time-out keeps a case without an answer from holding up the test.
        const HttpResponse response = Fetch({.url = server.url, .timeout = 200ms, .maxBytes = 100});
        EXPECT_EQ(response.result, expected.result) << expected.name;
        EXPECT_EQ(response.status, expected.status) << expected.name;
        EXPECT_NE(response.error, "") << expected.name;
    }
    // A file address given directly must yield nothing either.
    EXPECT_EQ(Fetch({.url = "file:///etc/hostname"}).body, "");
}

TEST(Http, CancelEndsTheCall) {
    // An empty answer leaves the request with nothing to finish on, so only Cancel can end it
    // early.
    LocalServer server([](const std::string&) { return ""; });
    const auto call = SendHttp({.url = server.url});
    call->Cancel();
    const auto start = std::chrono::steady_clock::now();
    while (!call->Done()) std::this_thread::sleep_for(1ms);
    // A cancelled call must still become Done, or a loop waiting for it would never end.
    EXPECT_LT(std::chrono::steady_clock::now() - start, 10s) << "the request's own time-out is 30 s";
    EXPECT_FALSE(call->Response().Succeeded());
}

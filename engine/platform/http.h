#pragma once

#include <atomic>
#include <chrono>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

struct HttpRequest {
    std::string url;
    std::string method = "GET";
    std::vector<std::string> headers{};  // "Name: value"
    std::string body{};
    std::chrono::milliseconds timeout = std::chrono::seconds(30);
    size_t maxBytes = 32 << 20;
};

enum class HttpResult {
    Success,
    ConnectionError,  // no complete answer: unreachable, timed out, cancelled, refused address
    ProtocolError,    // the server answered with a status of 400 or above
    DataError,        // the answer is larger than asked for
};

struct HttpResponse {
    HttpResult result = HttpResult::ConnectionError;
    long status = 0;
    std::string error;                           // empty on success
    std::map<std::string, std::string> headers;  // of the last answer, names in lower case
    std::string body;

    bool Succeeded() const { return result == HttpResult::Success; }
};

// A request under way. Dropping it doesn't stop it; Cancel does.
class HttpCall {
public:
    bool Done() const { return done; }
    // Only once it is done.
    const HttpResponse& Response() const { return response; }
    void Cancel() { cancelled = true; }

private:
    friend std::shared_ptr<HttpCall> SendHttp(HttpRequest request);

    std::atomic<bool> done = false;
    std::atomic<bool> cancelled = false;
    HttpResponse response;
};

// Runs on the thread pool; a routine awaits the call (see motion/http_answer.h), others ask Done(). Only http
// and https, also after a redirect, with certificates checked; this machine's own address needs no proxy.
// When the program ends, calls that only read are dropped, unless they belong to a job that has to finish;
// others have a moment to get through.
std::shared_ptr<HttpCall> SendHttp(HttpRequest request);

// The same on the calling thread, for jobs on the pool: one that waited for SendHttp could wait for itself.
HttpResponse SendHttpAndWait(const HttpRequest& request);

}  // namespace Engine

/*
 * Carries out HTTP requests with libcurl, one easy handle for each. SendHttp puts the work on the
 * web pool and SendHttpAndWait does it on the calling thread; both go through Exchange, which
 * turns exceptions into a failed response, and Perform, which sets up curl and judges the outcome.
 * While curl runs, it calls OnHeader, OnBody and OnProgress, which share one Transfer: they fill
 * the response, and stop the call when it grows too large, is cancelled or the pool is over.
 */
#include "engine/platform/http.h"

#include <curl/curl.h>

#include <algorithm>
#include <cctype>

#include "engine/basics/numbers.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/shipped_settings.h"
#include "engine/platform/thread_pool.h"

namespace Engine {
namespace {

using CurlHandle = std::unique_ptr<CURL, decltype(&curl_easy_cleanup)>;
using CurlHeaders = std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)>;

// What tells a server something still goes out when the program ends; nobody is left to read an answer.
ThreadPool::AtEnd AtEndOf(const HttpRequest& request) {
    // A reading request takes over what holds for the job it is made in, so the answer depends on
    // the calling thread.
    const bool onlyReads = request.method == "GET" || request.method == "HEAD";
    return onlyReads ? ThreadPool::OfCurrentJob() : ThreadPool::AtEnd::Finish;
}

// What curl's callbacks get as their user pointer. It holds references, so request, flag and
// response have to outlive curl_easy_perform.
struct Transfer {
    const HttpRequest& request;
    const std::atomic<bool>& cancelled;
    HttpResponse& response;
    bool tooLarge = false;
};

size_t OnBody(char* data, size_t, size_t size, void* user) {
    auto& transfer = *static_cast<Transfer*>(user);
    std::string& body = transfer.response.body;
    // Compares with the room that is left: of 100 bytes with 90 taken, a piece of 10 fits and one
    // of 11 doesn't. The subtraction can't wrap, since the body never grows beyond maxBytes. Curl
    // unpacks compressed answers first, so unpacked bytes count.
    transfer.tooLarge = size > transfer.request.maxBytes - body.size();
    // Taking fewer bytes than offered makes curl break off with a write error.
    if (transfer.tooLarge) return 0;
    body.append(data, size);
    return size;
}

size_t OnHeader(char* data, size_t, size_t size, void* user) {
    auto& headers = static_cast<Transfer*>(user)->response.headers;
    const std::string_view line(data, size);
    if (line.starts_with("HTTP/")) headers.clear();  // the answer after a redirect
    // Splits at the first colon, so a value may contain others. A status line without a colon and
    // the empty last line are passed over. When a name comes twice, the later value replaces the
    // earlier.
    if (const auto colon = line.find(':'); colon != line.npos) {
        std::string name(line.substr(0, colon));
        std::transform(name.begin(), name.end(), name.begin(),
                       [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
        headers[name] = Trim(line.substr(colon + 1));
    }
    return size;
}

// Curl calls this again and again during a transfer, and a value other than zero aborts it. This
// is how Cancel and the end of the pool reach a running request.
int OnProgress(void* user, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    const auto& transfer = *static_cast<Transfer*>(user);
    return transfer.cancelled || ThreadPool::Web().IsOver(AtEndOf(transfer.request));
}

// The game's own service answers only who can read its secret. Nobody else is to hear of it.
std::string SecretFor(const std::string& url) {
    const std::string service = ShippedSetting("local_service_url");
    // The slash closes the host and port: without it, a service at port 80 would also match an
    // address at port 8000, and the secret would go there.
    if (service.empty() || !url.starts_with(service + "/")) return "";
    return "Service-Secret: " + ReadWholeFile(ShippedSetting("local_service_secret_file")).value_or("");
}

void Perform(const HttpRequest& request, const std::atomic<bool>& cancelled, HttpResponse& response) {
    const CurlHandle handle(curl_easy_init(), curl_easy_cleanup);
    CurlHeaders headers(nullptr, curl_slist_free_all);
    for (const std::string& header : request.headers) {
        // Append returns the head of the list, which is the old pointer once the list has an
        // entry. Without release, reset would free the list it has just been given.
        headers.reset(curl_slist_append(headers.release(), header.c_str()));
    }
    // A request with the secret follows no redirect, because curl would send the added header to
    // the new place too. A redirect status then comes back as the answer and, being below 400,
    // counts as success.
    const std::string secret = SecretFor(request.url);
    if (!secret.empty()) headers.reset(curl_slist_append(headers.release(), secret.c_str()));
    Transfer transfer{request, cancelled, response};
    char error[CURL_ERROR_SIZE] = "";

    // curl_easy_setopt is variadic and takes each value in the type it is passed, so numbers need
    // to be long (1L, not 1) or curl_off_t as the option demands. A refused option ends the
    // request through the exception.
    const auto set = [&handle](CURLoption option, auto value) {
        if (const CURLcode code = curl_easy_setopt(handle.get(), option, value); code != CURLE_OK)
            throw std::runtime_error(curl_easy_strerror(code));
    };
    set(CURLOPT_URL, request.url.c_str());
    if (request.url.starts_with("http://127.0.0.1")) set(CURLOPT_NOPROXY, "127.0.0.1");
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, secret.empty() ? 1L : 0L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_HTTPHEADER, headers.get());
    // GET is curl's default, and its body isn't sent. For the others POSTFIELDS turns the request
    // into a POST; curl reads the body in place, and the size given first lets it contain zero
    // bytes.
    if (request.method == "HEAD") {
        set(CURLOPT_NOBODY, 1L);
    } else if (request.method != "GET") {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.data());
        // Replaces just the word in the request line, so a PUT is still sent in the way of a POST.
        if (request.method != "POST") set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout.count()));
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // a cancelled call doesn't wait for the name of its server
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_ERRORBUFFER, error);
    set(CURLOPT_WRITEFUNCTION, OnBody);
    set(CURLOPT_WRITEDATA, &transfer);
    set(CURLOPT_HEADERFUNCTION, OnHeader);
    set(CURLOPT_HEADERDATA, &transfer);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, OnProgress);
    set(CURLOPT_XFERINFODATA, &transfer);

    const CURLcode code = curl_easy_perform(handle.get());
    // Read even after a failure: a call that times out in the middle of the body has a status, yet
    // stays a ConnectionError.
    curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &response.status);
    // Comes before the check of code, for refusing a piece also makes curl fail, and that would
    // pass for a connection error.
    if (transfer.tooLarge) {
        response.result = HttpResult::DataError;
        response.error = "The answer is larger than " + std::to_string(request.maxBytes) + " bytes";
    } else if (code != CURLE_OK) {
        // The result keeps its initial ConnectionError. Curl doesn't fill the buffer for every
        // failure, hence the general text.
        response.error = *error ? error : curl_easy_strerror(code);
    } else if (response.status >= 400) {
        response.result = HttpResult::ProtocolError;
        response.error = "HTTP status " + std::to_string(response.status);
    } else {
        response.result = HttpResult::Success;
    }
}

CURLcode Ready() {
    // A local static is set up once even when several threads arrive together; a failure is
    // remembered and reported by each later request.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    return ready;
}

HttpResponse Exchange(const HttpRequest& request, const std::atomic<bool>& cancelled) {
    HttpResponse response;
    try {
        if (Ready() != CURLE_OK) throw std::runtime_error(curl_easy_strerror(Ready()));
        Perform(request, cancelled, response);
    } catch (const std::exception& error) {
        // No std::exception gets out to the pool's thread, where SendHttp's job would otherwise
        // never set done.
        response.error = error.what();
    }
    return response;
}

}  // namespace

HttpResponse SendHttpAndWait(const HttpRequest& request) {
    // The false becomes a temporary atomic that lives until Exchange returns, so nobody can cancel
    // this call.
    return Exchange(request, false);
}

std::shared_ptr<HttpCall> SendHttp(HttpRequest request) {
    Ready();  // before the pool exists, so that at the end its threads go first
    auto call = std::make_shared<HttpCall>();
    // Has to be asked before the request is moved into the job, and on this thread, whose current
    // job counts.
    const auto atEnd = AtEndOf(request);
    // The job shares ownership of the call, so the response has a place even when the caller has
    // dropped his pointer.
    const auto perform = [call, request = std::move(request)] {
        call->response = Exchange(request, call->cancelled);
        // Set last: whoever sees done as true also sees the complete response, which isn't written
        // again.
        call->done = true;
    };
    ThreadPool::Web().Run(perform, atEnd);
    return call;
}

}  // namespace Engine

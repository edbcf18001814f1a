/*
 * Turns the game's calls into HTTP requests and their outcomes into a ResultEntity. The public
 * functions build method, body and header lines, and Send does the waiting and sorts the answers.
 * Only a refusal by the server carries an error code, by which callers can tell it from a broken
 * connection.
 */
#include "online/cloud/http/http_helper.h"

#include <algorithm>
#include <cctype>

#include "engine/platform/http.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"

namespace Pellam::HttpHelper {

namespace {

constexpr auto LogTag = "HttpHelper";
constexpr int DownloadSeconds = 60;

std::string Verb(RequestMethod method) {
    std::string verb = EnumName(method);
    // The characters pass as unsigned, because toupper is undefined for negative values. Get
    // becomes GET.
    std::transform(verb.begin(), verb.end(), verb.begin(), [](unsigned char c) { return std::toupper(c); });
    return verb;
}

// Addresses may carry a key behind their path, which no log may show.
std::string HostOf(const std::string& url) {
    const auto scheme = url.find("://");
    const auto start = scheme == url.npos ? 0 : scheme + 3;
    // Without a path the search finds nothing, and substr cuts the huge length down to the end of
    // the text.
    return url.substr(start, url.find_first_of("/?#", start) - start);
}

ResultEntity Failure(std::string message) {
    Log::Error(LogTag, message);
    ResultEntity result;
    result.Success = false;
    result.ErrorMsg = std::move(message);
    return result;
}

ResultEntity Send(const HttpRequest& request) {
    HttpResponse response = SendHttpAndWait(request);
    // The server did answer, but with an error status. Its body becomes the message and the status
    // the code as text, such as "401", which callers compare.
    if (response.result == HttpResult::ProtocolError) {
        ResultEntity refusal = Failure(std::move(response.body));
        refusal.ErrorCode = std::to_string(response.status);
        return refusal;
    }
    if (!response.Succeeded()) return Failure(HostOf(request.url) + ": " + response.error);
    ResultEntity result;
    result.Data = std::move(response.body);
    return result;
}

// Removes the entry and answers it as a header, or `otherwise`.
void Take(Headers& headers, const std::string& entry, const std::string& name, const std::string& otherwise,
          std::vector<std::string>& lines) {
    const auto found = headers.find(entry);
    // An empty value counts as no header, so an entry without a fallback leaves no line behind.
    const std::string value = found == headers.end() ? otherwise : found->second;
    if (!value.empty()) lines.push_back(name + ": " + value);
    headers.erase(entry);
}

}  // namespace

ResultEntity Request(const std::string& url, const std::string& json, RequestMethod method, Headers& headers,
                     int timeOut) {
    HttpRequest request{
        .url = url, .method = Verb(method), .body = json, .timeout = std::chrono::seconds(timeOut)};
    // The special entries go first and are erased from the caller's map, so the loop over the rest
    // can't send them twice. Without a ContentType the body is declared as JSON.
    Take(headers, "ContentType", "Content-Type", "application/json", request.headers);
    for (const char* special : {"Host", "Connection", "Authorization", "User-Agent", "Referer"})
        Take(headers, special, special, "", request.headers);
    for (const auto& [name, value] : headers) request.headers.push_back(name + ": " + value);
    return Send(request);
}

ResultEntity Request(const std::string& url, const std::string& json, RequestMethod method, int timeOut) {
    // The other overload changes its headers, so it needs a map of its own even when there are
    // none.
    Headers none;
    return Request(url, json, method, none, timeOut);
}

ResultEntity Post(const std::string& url, const ValueMap& parameters, const Headers& headers, int timeOut) {
    HttpRequest request{
        .url = url,
        .method = "POST",
        .headers = {"Content-Type: application/x-www-form-urlencoded", "Accept: application/json"},
        .timeout = std::chrono::seconds(timeOut)};
    for (const auto& [name, value] : headers) request.headers.push_back(name + ": " + value);
    // The separator comes before each pair but the first, as in a=1&b=2.
    for (const auto& [name, value] : parameters)
        request.body += (request.body.empty() ? "" : "&") + name + "=" + value.ToString();
    return Send(request);
}

ResultEntity DownLoadFile(const std::string& url, const std::string& json, RequestMethod method,
                          const std::filesystem::path& fname) {
    // The whole answer is held in memory before the file is touched, so a failed request never
    // reaches the disk.
    ResultEntity result = Request(url, json, method, DownloadSeconds);
    if (!result.Success) return result;
    try {
        FileHelper::SaveBytes(fname, result.Data.ToString());
    } catch (const std::exception& error) {
        // A write that fails becomes an ordinary failure, so callers have one way to check both.
        return Failure(error.what());
    }
    // The content is in the file now; the caller gets only the success.
    result.Data = {};
    return result;
}

}  // namespace Pellam::HttpHelper

/*
 * Sends JSON over HTTP through a service account, with the API key appended to the address;
 * Initial must come before Post, which has no key to read until then.
 */
#include "online/cloud/telemetry/google_cloud_api.h"

#include "framework/core/reports/log.h"
#include "online/cloud/http/http_helper.h"

namespace Pellam {

namespace {

constexpr auto LogTag = "GoogleCloudApiHelper";
constexpr int RequestSeconds = 10;

}  // namespace

void GoogleCloudApi::Initial(const GoogleCloudApiConfig& config) {
    apiKey = std::make_shared<const std::string>(config.ApiKey);
    account.Initial({.Name = config.ServiceAccount,
                     .Scope = config.Scope,
                     .CerFileBytes = config.CerFileBytes,
                     .Uid = ""});
}

bool GoogleCloudApi::Login() {
    try {
        // An exception becomes false here, so callers on a worker thread have one kind of failure
        // to handle.
        return account.Login();
    } catch (const std::exception& error) {
        Log::Error(LogTag, error.what());
        return false;
    }
}

ResultEntity GoogleCloudApi::Post(const std::string& url, const std::string& json) {
    if (!IsLogin() && !Login()) return ResultEntity().SetValue(false, "Login failed", {});
    Log::Debug(LogTag, "Send http request ...");
    // load() yields a shared pointer that lives until the request returns, so a concurrent Initial
    // can't free the key in use.
    const ResultEntity result =
        account.Request(url + "?key=" + *apiKey.load(), json, RequestMethod::Post, RequestSeconds);
    if (result.Success)
        Log::Debug(LogTag, "Send request success");
    else
        Log::Info(LogTag, "Send request failed");
    return result;
}

}  // namespace Pellam

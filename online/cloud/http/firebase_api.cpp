/*
 * Carries requests to the database by way of a service account, which adds the token and renews it
 * when refused. Initial has to come first; until it has succeeded, a request answers a failure
 * without sending anything.
 */
#include "online/cloud/http/firebase_api.h"

#include "framework/core/reports/log.h"

namespace Pellam {

namespace {

constexpr auto LogTag = "FireBaseApi";
constexpr int RequestSeconds = 10;

}  // namespace

void FirebaseApi::Initial(const FirebaseApiConfig& config) {
    // The address is set before the account, so whoever gets past the login below finds it there.
    url = std::make_shared<const std::string>(config.Url);
    if (account.Initial({.Name = config.ServiceAccount,
                         .Scope = config.Scope,
                         .CerFileBytes = config.CerFileBytes,
                         .Uid = "Pellam"}))
        Log::Info(LogTag, "FireBase Api initialization completed");
}

ResultEntity FirebaseApi::Request(const std::string& path, const std::string& json,
                                  RequestMethod requestMethod) {
    if (!account.Login()) return ResultEntity().SetValue(false, "登陆FireBase API失败", {});

    // Writes and deletions ask the database to answer without a body, since nobody needs their
    // value echoed.
    const bool answersWithContent =
        requestMethod == RequestMethod::Get || requestMethod == RequestMethod::Post;
    const ResultEntity result =
        account.Request(*url.load() + "/" + path + (answersWithContent ? "" : "?print=silent"), json,
                        requestMethod, RequestSeconds);
    if (result.Success)
        Log::Debug(LogTag, "返回结果:{0}", result.Data);
    else
        Log::Error(LogTag, "{0}({1})", result.ErrorMsg, result.ErrorCode);
    return result;
}

}  // namespace Pellam

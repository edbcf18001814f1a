#pragma once

#include <optional>
#include <string>

#include "framework/core/single_instance.h"
#include "online/cloud/http/http_helper.h"
#include "online/cloud/http/service_account.h"

namespace Pellam {

struct FirebaseApiConfig {
    std::string ServiceAccount;
    std::string Url;  // of the database's root
    std::string ApiKey;
    std::optional<std::string> CerFileBytes;
    std::string Scope;
};

// The cloud database: a tree of JSON values, each with an address. Safe from any thread but the main one,
// since every request waits for its answer.
class FirebaseApi final : public SingleInstanceBase<FirebaseApi> {
public:
    void Initial(const FirebaseApiConfig& config);

    // `path` is relative to the root and ends in ".json"; ids from outside must have gone through
    // PercentEncode. A read answers the value as text, "null" where there is none. Logs in when that is
    // needed, and throws only what the login does.
    ResultEntity Request(const std::string& path, const std::string& json, RequestMethod requestMethod);

private:
    friend SingleInstanceBase;
    FirebaseApi() = default;

    std::atomic<std::shared_ptr<const std::string>> url;
    ServiceAccount account{"FireBaseApi"};
};

}  // namespace Pellam

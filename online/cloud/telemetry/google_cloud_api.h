#pragma once

#include "framework/core/result_entity.h"
#include "framework/core/single_instance.h"
#include "online/cloud/http/service_account.h"

namespace Pellam {

struct GoogleCloudApiConfig {
    std::string ServiceAccount;
    std::string CerFileBytes;
    std::string Scope;
    std::string ApiKey;
};

// Puts rows into tables of the cloud's analytics. Every call but Initial and IsLogin waits for its answer, so
// it belongs on a worker thread.
class GoogleCloudApi final : public SingleInstanceBase<GoogleCloudApi> {
public:
    void Initial(const GoogleCloudApiConfig& config);
    bool IsInitialized() const { return account.IsInitialized(); }
    bool IsLogin() const { return account.IsLogin(); }
    // Like the account's, but a certificate or an answer that can't be read counts as a failure, too.
    bool Login();

    // `url` is that of a table's inserts and has no query. Logs in when that is needed.
    ResultEntity Post(const std::string& url, const std::string& json);

private:
    friend SingleInstanceBase;
    GoogleCloudApi() = default;

    std::atomic<std::shared_ptr<const std::string>> apiKey;
    ServiceAccount account{"GoogleCloudApiHelper"};
};

}  // namespace Pellam

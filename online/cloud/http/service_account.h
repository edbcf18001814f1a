#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "framework/core/common.h"
#include "online/cloud/http/http_helper.h"

namespace Pellam {

// Logs in to a cloud service with a certificate instead of a name and a password: signs an assertion, has it
// exchanged for a token, and keeps that until shortly before it expires. The address of the exchange and the
// certificates' password are the shipped settings "token_url" and "certificate_password". Any thread may
// call.
class ServiceAccount {
public:
    struct Identity {
        std::string Name;                         // the e-mail address of the account
        std::string Scope;                        // several are separated by blanks
        std::optional<std::string> CerFileBytes;  // PKCS#12
        std::string Uid;                          // only the database wants one
    };

    explicit ServiceAccount(std::string logTag) : logTag(std::move(logTag)) {}

    // Seconds: how long a token is used at most.
    int MaxExpireSeconds = 3500;

    // Never waits. Without a certificate the account stays as it was, and the answer is false.
    bool Initial(Identity identity);
    bool IsInitialized() const { return identity.load() != nullptr; }
    bool IsLogin() const;

    // Waits for the exchange, or for that of another thread. Throws when the certificate or the answer can't
    // be read; everything else that fails answers false.
    bool Login();

    // "Bearer abc", as requests carry it; only after a login.
    std::string Authorization() const;

    // Sends what needs a login, after one. When the service doesn't know the token any more, as after a
    // restart or a jump of a clock, it is asked again with a new one.
    ResultEntity Request(const std::string& url, const std::string& json, RequestMethod method, int timeOut);

private:
    struct Token;

    bool Renew(const std::string& refused);
    bool Exchange(const Identity& identity);

    const std::string logTag;
    std::atomic<std::shared_ptr<const Identity>> identity;
    std::atomic<std::shared_ptr<const Token>> token;
    std::mutex exchanging;
};

}  // namespace Pellam

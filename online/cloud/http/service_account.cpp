/*
 * Obtains a bearer token for a service account and sends requests with it. Login builds and signs
 * a JWT, exchanges it for a token and keeps that for the requests that follow. Identity and token
 * are immutable objects behind atomic pointers, so readers need no lock, while the mutex lets one
 * thread at a time do the exchange. A request refused as unauthorized renews the token and is sent
 * once more.
 */
#include "online/cloud/http/service_account.h"

#include <algorithm>

#include "engine/basics/base64.h"
#include "engine/platform/shipped_settings.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/signature.h"
#include "game/data/services/network_time.h"

namespace Pellam {

namespace {

constexpr int ExchangeSeconds = 20;
constexpr auto RefusedAssertion = "400";

// The fields bear the names of the JSON reply, so renaming one would leave it unread.
struct TokenReply {
    std::string access_token;
    std::string token_type;
    int64_t expires_in = 0;
    RECORD(access_token, token_type, expires_in)
};

std::string Base64UrlEncode(std::string_view bytes) {
    std::string text = ToBase64(bytes);
    // The URL form has no padding: "a" gives "YQ==" and then "YQ". The minimum is needed because
    // erase throws on the npos of a text without padding.
    text.erase(std::min(text.find('='), text.size()));
    std::replace(text.begin(), text.end(), '+', '-');
    std::replace(text.begin(), text.end(), '/', '_');
    return text;
}

// The signature covers header and claims in their encoded form, joined by a dot, so exactly this
// text must be sent.
std::string CreateJWT(const ServiceAccount::Identity& identity, int lifeSeconds) {
    const auto now = static_cast<int64_t>(GameContext::UtcNow().ToUnixSeconds());
    ValueMap claims{{"iss", identity.Name},
                    {"scope", identity.Scope},
                    {"aud", ShippedSetting("token_url")},
                    {"iat", now},
                    {"exp", now + lifeSeconds}};
    if (!identity.Uid.empty()) claims["uid"] = identity.Uid;
    const std::string signedPart = Base64UrlEncode(R"({"alg":"RS256","typ":"JWT"})") + "." +
                                   Base64UrlEncode(WriteJson(std::move(claims)));
    const auto key =
        SigningKey::FromCertificate(*identity.CerFileBytes, ShippedSetting("certificate_password"));
    return signedPart + "." + Base64UrlEncode(key.Sign(signedPart));
}

}  // namespace

struct ServiceAccount::Token {
    std::string type = "Bearer";
    std::string text;
    DateTime expires;  // universal
};

bool ServiceAccount::Initial(Identity newIdentity) {
    if (!newIdentity.CerFileBytes) return false;
    identity = std::make_shared<const Identity>(std::move(newIdentity));
    return true;
}

bool ServiceAccount::IsLogin() const {
    // The loaded pointer keeps this token alive even if another thread replaces it meanwhile.
    const auto current = token.load();
    return current && current->expires > GameContext::UtcNow();
}

std::string ServiceAccount::Authorization() const {
    const auto current = token.load();
    return current ? current->type + " " + current->text : "";
}

bool ServiceAccount::Login() {
    const auto self = identity.load();
    if (!self) {
        Log::Info(logTag, "FireBase API 未初始化");
        return false;
    }
    if (IsLogin()) return true;
    const std::lock_guard lock(exchanging);
    // Asked again under the lock: a thread that waited here usually finds the token of the one
    // before it and needs no exchange.
    return IsLogin() || Exchange(*self);
}

ResultEntity ServiceAccount::Request(const std::string& url, const std::string& json, RequestMethod method,
                                     int timeOut) {
    const auto send = [&](const std::string& authorization) {
        HttpHelper::Headers headers{{"Authorization", authorization}};
        return HttpHelper::Request(url, json, method, headers, timeOut);
    };
    // The text that was sent is kept, so that Renew can tell the refused token from a newer one.
    const std::string used = Authorization();
    const ResultEntity result = send(used);
    const bool isRefused = result.ErrorCode == ErrorCode::Unauthorized;
    return isRefused && Renew(used) ? send(Authorization()) : result;
}

// Unless another thread has done so.
bool ServiceAccount::Renew(const std::string& refused) {
    const std::lock_guard lock(exchanging);
    try {
        // A different authorization means that another thread has renewed it, and the request can
        // go out again at once.
        return Authorization() != refused || Exchange(*identity.load());
    } catch (const std::exception& error) {
        Log::Error(logTag, error.what());
        return false;
    }
}

// Both callers hold the lock. The assertion consists of URL-safe Base64 and dots, so the form can
// carry it without encoding.
bool ServiceAccount::Exchange(const Identity& self) {
    const ResultEntity result =
        HttpHelper::Post(ShippedSetting("token_url"),
                         {{"grant_type", "urn:ietf:params:oauth:grant-type:jwt-bearer"},
                          {"assertion", CreateJWT(self, MaxExpireSeconds)}},
                         {}, ExchangeSeconds);
    if (!result.Success) {
        Log::Error(logTag, "{0}({1})", result.ErrorMsg, result.ErrorCode);
        // The assertion bears the game's time, which may be wrong by now.
        if (result.ErrorCode == RefusedAssertion)
            ThreadManager::Action([] { Game::INetworkTime::Current().GetInternetTime(nullptr); });
        return false;
    }
    Log::Info(logTag, "登陆成功");
    const auto reply = JSon::Deserialize<TokenReply>(result.Data.ToString());
    if (reply.access_token.empty()) {
        Log::Error(logTag, "Token is empty");
        return false;
    }
    const auto last = token.load();
    auto next = std::make_shared<Token>();
    // A reply without a type keeps the last one, or Bearer for the first token.
    if (last) next->type = last->type;
    if (!reply.token_type.empty()) next->type = reply.token_type;
    next->text = reply.access_token;
    // A life of 3600 seconds is cut to 3500, which leaves a margin before the real end; 1800
    // stays, and zero or less counts as 3500.
    const auto seconds =
        reply.expires_in <= 0 ? MaxExpireSeconds : std::min<int64_t>(reply.expires_in, MaxExpireSeconds);
    next->expires = GameContext::UtcNow().AddSeconds(static_cast<double>(seconds));
    // Published only when complete, so no reader sees a half-filled token.
    token = std::move(next);
    return true;
}

}  // namespace Pellam

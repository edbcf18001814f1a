/*
 * Trades signed assertions (JWT) of two service accounts for bearer tokens, and gives players
 * tokens without one. Exchange checks grant type, form, issuer, signature and claims in that order
 * before Issue stores a random token with its owner and expiry; OwnerOf looks it up later. The
 * tokens live in a map in memory and end with the desk. The map has no lock, so callers must take
 * turns.
 */
#include "online/service/token_desk.h"

#include <openssl/rand.h>

#include <algorithm>

#include "engine/basics/base64.h"
#include "engine/basics/fmt.h"
#include "framework/core/storage/signature.h"

namespace Cloud {

using namespace Engine;

namespace {

constexpr int TokenSeconds = 3600;
// In seconds, and granted both ways: to an `iat` slightly ahead of this clock and an `exp`
// slightly behind it.
constexpr double ClockTolerance = 60;

std::string FromBase64Url(std::string text) {
    std::replace(text.begin(), text.end(), '-', '+');
    std::replace(text.begin(), text.end(), '_', '/');
    // The parts of a JWT come without padding. Six characters get two signs, eight get none
    // because of the outer remainder.
    text.append((4 - text.size() % 4) % 4, '=');
    return FromBase64(text);
}

// What is wrong with the claims; empty if nothing.
std::string Fault(const Value& claims, const std::string& ownUrl, double now) {
    // A claim that can't be parsed counts as 0. Such an `exp` has long expired, and such an `iat`
    // makes the lifetime far longer than an hour, so both are refused.
    const auto seconds = [&](const char* name) { return ParseFloat(claims[name].ToString()).value_or(0); };
    if (claims["aud"].ToString() != ownUrl) return "the assertion is meant for another service";
    if (seconds("iat") > now + ClockTolerance) return "the assertion is from the future";
    if (seconds("exp") < now - ClockTolerance) return "the assertion has expired";
    if (seconds("exp") - seconds("iat") > TokenSeconds) return "the assertion lives too long";
    if (claims["scope"].ToString().empty()) return "the assertion asks for nothing";
    return "";
}

}  // namespace

std::string TokenDesk::RandomText() {
    std::string bytes(32, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(bytes.size())) != 1)
        throw std::runtime_error("no random numbers for a token");
    std::string text;
    // Two digits for each byte, the high half first: 171 becomes "ab".
    for (const unsigned char byte : bytes)
        text += "0123456789abcdef"[byte / 16], text += "0123456789abcdef"[byte % 16];
    return text;
}

ValueMap TokenDesk::Issue(const std::string& owner, DateTime now) {
    // Sweeping at each issue keeps the map from growing. At the very second of its expiry a token
    // is gone here and refused by OwnerOf alike.
    std::erase_if(tokens, [now](const auto& entry) { return entry.second.expires <= now; });
    const std::string token = RandomText();
    tokens[token] = {owner, now.AddSeconds(TokenSeconds)};
    return {{"access_token", token}, {"token_type", "Bearer"}, {"expires_in", TokenSeconds}};
}

WebAnswer TokenDesk::Exchange(const WebRequest& request, const std::string& ownUrl, DateTime now) {
    const auto field = [&](const char* name) {
        const auto found = request.fields.find(name);
        return found == request.fields.end() ? "" : found->second;
    };
    if (field("grant_type") != "urn:ietf:params:oauth:grant-type:jwt-bearer")
        return WebAnswer::Error(400, "unsupported_grant_type");

    const std::string assertion = field("assertion");
    // In "h.c.s" the dots are at 1 and 3. A single dot is found twice, at the same place, and is
    // refused below.
    const size_t first = assertion.find('.'), second = assertion.rfind('.');
    if (first == assertion.npos || first == second)
        return WebAnswer::Error(400, "invalid_grant: no assertion");
    try {
        const Value header = ParseJson(FromBase64Url(assertion.substr(0, first)));
        const Value claims = ParseJson(FromBase64Url(assertion.substr(first + 1, second - first - 1)));
        const std::string owner = claims["iss"].ToString();
        if (owner != database && owner != analytics) return WebAnswer::Error(401, "invalid_client");
        // The issuer is still an unproven claim here; it merely selects the key that the signature
        // must fit.
        const Value& key = keys[owner == database ? "fbi_public" : "gci_public"];
        // The header may not choose another algorithm. Signed is the text as it arrived, header
        // and claims still encoded with the dot between them, so nothing may be decoded or
        // rewritten before this check.
        if (header["alg"].ToString() != "RS256" ||
            !Pellam::IsSigned(assertion.substr(0, second), FromBase64Url(assertion.substr(second + 1)),
                              key.ToString()))
            return WebAnswer::Error(401, "invalid_client: wrong signature");
        const std::string fault = Fault(claims, ownUrl, now.ToUnixSeconds());
        if (!fault.empty()) return WebAnswer::Error(400, "invalid_grant: " + fault);
        return WebAnswer::Json(Issue(owner, now));
    } catch (const std::exception&) {
        return WebAnswer::Error(400, "invalid_grant: unreadable assertion");
    }
}

WebAnswer TokenDesk::SignIn(DateTime now) {
    ValueMap answer = Issue(player, now);
    // The id is new at each sign-in and isn't kept; the token is known just as one of the
    // player's.
    answer["user_id"] = RandomText().substr(0, 28);
    return WebAnswer::Json(answer);
}

std::string TokenDesk::OwnerOf(const std::string& token, DateTime now) const {
    const auto found = tokens.find(token);
    return found != tokens.end() && found->second.expires > now ? found->second.owner : "";
}

}  // namespace Cloud

#pragma once

#include <string>

#include "engine/basics/date_time.h"
#include "online/service/web.h"

namespace Cloud {

// Hands out tokens and knows them again. A service account signs with its certificate, a player signs in
// without a name; each token opens only what its owner may use.
class TokenDesk {
public:
    inline static const std::string database = "database@solitaire.local";
    inline static const std::string analytics = "analytics@solitaire.local";
    inline static const std::string player = "player";

    explicit TokenDesk(Engine::Value keys) : keys(std::move(keys)) {}

    static std::string RandomText();  // 64 hexadecimal digits

    WebAnswer Exchange(const WebRequest& request, const std::string& ownUrl, Engine::DateTime now);
    WebAnswer SignIn(Engine::DateTime now);
    // For whoever has already shown who he is.
    Engine::ValueMap Issue(const std::string& owner, Engine::DateTime now);
    // Empty when the token is unknown or has expired.
    std::string OwnerOf(const std::string& token, Engine::DateTime now) const;
    bool Belongs(const std::string& token, const std::string& owner, Engine::DateTime now) const {
        return OwnerOf(token, now) == owner;
    }

private:
    struct Token {
        std::string owner;
        Engine::DateTime expires;
    };

    const Engine::Value keys;
    std::map<std::string, Token> tokens;
};

}  // namespace Cloud

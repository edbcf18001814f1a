#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/common.h"

namespace Pellam::ExternalAccount {

// How a call to the network ended. Cancelled by the player, failed with a reason, or neither.
struct SocialAnswer {
    bool Cancelled = false;
    std::string Error{};
    Value Result{};

    bool Succeeded() const { return !Cancelled && Error.empty(); }
};

// What appears among what the player's friends read.
struct FeedPost {
    std::string Link, LinkName, LinkCaption, LinkDescription;
    std::string Picture;  // its address
};

// What a social network's kit offers. Answers come on the main thread.
class SocialKit {
public:
    using Answer = std::function<void(const SocialAnswer&)>;

    virtual ~SocialKit() = default;
    // `completed` once the network can be used; never, where there is none. `covered` when the network shows
    // something over the game, and when that has gone.
    virtual void Start(std::function<void()> completed, std::function<void(bool)> covered) = 0;
    virtual std::string ApiVersion() const = 0;
    virtual std::string AppId() const = 0;
    // Tells the network that the game is played.
    virtual void ActivateApp() = 0;
    // Where the player has come from: the result has "ref", "targetUrl" and "url".
    virtual void GetAppLink(Answer answer) = 0;

    // It remembers its player until he logs out.
    virtual bool IsLoggedIn() const = 0;
    // The result has "userId" and "token".
    virtual void LogIn(const std::vector<std::string>& permissions, Answer answer) = 0;
    virtual void LogOut() = 0;

    // `query` is relative to the graph, or an address that it has given.
    virtual void Get(const std::string& query, Answer answer) = 0;
    // The result of both is the post's id.
    virtual void ShareLink(const std::string& uri, Answer answer) = 0;
    virtual void ShareFeed(const FeedPost& post, Answer answer) = 0;

    virtual void LogEvent(const std::string& name, std::optional<double> sum, const ValueMap& parameters) = 0;
    virtual void LogPurchase(Decimal money, const std::string& currency, const ValueMap& parameters) = 0;
};

}  // namespace Pellam::ExternalAccount

#pragma once

#include "engine/motion/routine.h"
#include "online/cloud/social/social_kit.h"

namespace Pellam::ExternalAccount {

// Cancelled, Failed: so ends every call. Nobody: the login succeeds, but names no account.
NAMED_ENUM(AccountFault, None, Cancelled, Failed, Nobody)

// A social network of a few people who live on this computer, and says so. The local service knows them.
// Whoever ships the game decides with the setting test_account_fault how it fails.
class SandboxAccounts final : public SocialKit {
public:
    void Start(std::function<void()> completed, std::function<void(bool)> covered) override;
    std::string ApiVersion() const override { return "sandbox"; }
    std::string AppId() const override;
    void ActivateApp() override;
    void GetAppLink(Answer answer) override { answer({}); }  // no link leads into a program on the desktop
    bool IsLoggedIn() const override;
    void LogIn(const std::vector<std::string>& permissions, Answer answer) override;
    void LogOut() override;
    void Get(const std::string& query, Answer answer) override;
    void ShareLink(const std::string& uri, Answer answer) override;
    void ShareFeed(const FeedPost& post, Answer answer) override;
    void LogEvent(const std::string& name, std::optional<double> sum, const ValueMap& parameters) override;
    void LogPurchase(Decimal money, const std::string& currency, const ValueMap& parameters) override;

private:
    Routine Choose(Answer answer);
    Routine Enter(std::string person, Answer answer);
    Routine Ask(std::string query, Answer answer);

    std::function<void(bool)> covered;
    std::string graph;  // its address, ending in a slash
    std::string token;
};

}  // namespace Pellam::ExternalAccount

/*
 * Plays a social network by asking a small HTTP service, whose address comes from the shipped
 * settings. LogIn either enters the remembered person again or lets the player choose one from a
 * panel; both ways end in Enter, which fetches the token that Ask sends with its queries. The
 * person is kept in the settings and outlives the program, the token only lives in memory. Shares,
 * events and purchases never reach the service but are written to the Recorder.
 */
#include "online/cloud/social/sandbox/sandbox_accounts.h"

#include "engine/basics/json.h"
#include "engine/motion/http_answer.h"
#include "engine/platform/open_url.h"
#include "engine/platform/settings.h"
#include "engine/platform/shipped_settings.h"
#include "engine/scene/templates.h"
#include "framework/ui/localization_manager.h"
#include "game/data/tables/config_helper.h"
#include "game/shell/boot/ui_controller.h"
#include "online/cloud/sdk/recorder.h"
#include "online/cloud/social/sandbox/account_panel.h"

namespace Pellam::ExternalAccount {

namespace {

constexpr auto PersonSetting = "SandboxAccount";
constexpr auto Timeout = std::chrono::seconds(10);

std::string Person() {
    return Settings::Instance().GetText(PersonSetting);
}

SocialAnswer Read(const HttpResponse& response) {
    try {
        // A body that is no JSON falls through the empty catch, so it ends in the same network
        // error as a failed response.
        if (response.Succeeded()) return {.Result = ParseJson(response.body)};
    } catch (const JsonError&) {
    }
    return {.Error = LocalizedText("txtCheckNetwork")};
}

// Whether the call is to fail; then it has been answered.
bool Fails(const SocialKit::Answer& answer) {
    // A setting that gives no fault lets the call go on, just as None does. With any other value
    // the answer has been given here, so the caller must return without answering again. Nobody
    // answers as a success with an empty result.
    const auto fault = ParseEnum<AccountFault>(ShippedSetting("test_account_fault"));
    if (fault == AccountFault::Cancelled) answer({.Cancelled = true});
    if (fault == AccountFault::Failed) answer({.Error = LocalizedText("txtCheckNetwork")});
    if (fault == AccountFault::Nobody) answer({});
    return fault && fault != AccountFault::None;
}

}  // namespace

void SandboxAccounts::Start(std::function<void()> completed, std::function<void(bool)> whenCovered) {
    covered = std::move(whenCovered);
    graph = ShippedSetting("sandbox_graph_url");
    // Without an address `completed` is not called, which tells the game that there is no network
    // to use.
    if (!graph.empty()) completed();
}

std::string SandboxAccounts::AppId() const {
    return Game::ConfigHelper::AppId;
}

void SandboxAccounts::ActivateApp() {
    Recorder::Record("social", "Activate");
}

bool SandboxAccounts::IsLoggedIn() const {
    return !Person().empty();
}

void SandboxAccounts::LogOut() {
    // Both have to go: IsLoggedIn looks at the setting alone, while Ask would go on using a token
    // that is still there.
    token.clear();
    Settings::Instance().Remove(PersonSetting);
}

// ---- the way in

void SandboxAccounts::LogIn(const std::vector<std::string>&, Answer answer) {
    if (Fails(answer)) return;
    // Who is remembered enters again without seeing the panel, which also fetches a new token.
    Routines::Start(IsLoggedIn() ? Enter(Person(), std::move(answer)) : Choose(std::move(answer)), nullptr,
                    nullptr);
}

Routine SandboxAccounts::Choose(Answer answer) {
    const auto call = SendHttp({.url = graph + "people", .timeout = Timeout});
    const SocialAnswer people = Read(co_await call);
    const auto* list = people.Result.If<ValueList>();
    if (!list) {
        answer(people);
        co_return;
    }
    AccountPanel& panel =
        *Templates::Create("Online/AccountPanel", Game::UIController::Instance()->SpecialContainer())
             .Get<AccountPanel>();
    covered(true);
    // The routine ends once the panel is open, so the callback holds its own copy of `answer`. An
    // empty id means cancelled; either way the game is told first that it is no longer covered.
    panel.Open(*list, [this, answer](const std::string& person) {
        covered(false);
        if (person.empty()) return answer({.Cancelled = true});
        Routines::Start(Enter(person, answer), nullptr, nullptr);
    });
}

// Takes `person` by value, because the routine waits for the service and the caller's string may
// be gone by then. A failed login leaves token and setting as they were.
Routine SandboxAccounts::Enter(std::string person, Answer answer) {
    const auto call = SendHttp(
        {.url = graph + "login?person=" + PercentEncode(person), .method = "POST", .timeout = Timeout});
    SocialAnswer entered = Read(co_await call);
    if (entered.Succeeded()) {
        token = entered.Result["access_token"].ToString();
        Settings::Instance().SetText(PersonSetting, person);
        // Replaces what the service sent with the two fields that LogIn promises.
        entered.Result = ValueMap{{"userId", person}, {"token", token}};
    }
    answer(entered);
}

// ---- what the network knows

void SandboxAccounts::Get(const std::string& query, Answer answer) {
    if (!Fails(answer)) Routines::Start(Ask(query, std::move(answer)), nullptr, nullptr);
}

// The token goes to the graph alone, whatever address an answer names.
Routine SandboxAccounts::Ask(std::string query, Answer answer) {
    // `graph` ends in a slash, so one at the start of the query is dropped: "/me" and "me" both
    // become the graph's address followed by "me". A full address is taken as it is and has to
    // pass the next check.
    const std::string url = query.starts_with("http") ? query : graph + query.substr(query.starts_with('/'));
    if (!url.starts_with(graph)) {
        answer({.Error = "not an address of the graph"});
        co_return;
    }
    // After a restart the person is still known but the token is not, so it is fetched before the
    // query is sent.
    if (token.empty()) {
        const std::string person = Person();
        // The caller is owed one answer, that of his query, so the one from Enter is dropped.
        const Answer ignored = [](const SocialAnswer&) {};
        co_await Enter(person, ignored);
    }
    const auto call =
        SendHttp({.url = url, .headers = {"Authorization: Bearer " + token}, .timeout = Timeout});
    const HttpResponse& response = co_await call;
    if (response.status == 401) token.clear();  // the next call asks for another
    answer(Read(response));
}

void SandboxAccounts::ShareLink(const std::string& uri, Answer answer) {
    if (Fails(answer)) return;
    // Nothing is posted. The record shows what would have been shared, and the answer carries a
    // fixed id.
    Recorder::Record("social", "Share", {{"Person", Person()}, {"Link", uri}});
    answer({.Result = "sandbox"});
}

void SandboxAccounts::ShareFeed(const FeedPost& post, Answer answer) {
    if (Fails(answer)) return;
    Recorder::Record("social", "Post",
                     {{"Person", Person()},
                      {"Link", post.Link},
                      {"Name", post.LinkName},
                      {"Caption", post.LinkCaption},
                      {"Description", post.LinkDescription},
                      {"Picture", post.Picture}});
    answer({.Result = "sandbox"});
}

void SandboxAccounts::LogEvent(const std::string& name, std::optional<double> sum,
                               const ValueMap& parameters) {
    Recorder::Record("social", name, {{"Sum", sum}, {"Parameters", parameters}});
}

void SandboxAccounts::LogPurchase(Decimal money, const std::string& currency, const ValueMap& parameters) {
    Recorder::Record("social", "Purchase",
                     {{"Money", money}, {"Currency", currency}, {"Parameters", parameters}});
}

}  // namespace Pellam::ExternalAccount

/*
 * Checks FacebookAccount against a scripted SocialKit. The fixture gives the account a TestNetwork
 * and keeps a raw pointer to it, so a test sets login and pages first, calls the account, and then
 * reads told or what its callbacks stored. Start only keeps its callback until a test calls it;
 * the other requests are answered inside the call itself, so results can be checked on the very
 * next line.
 */
#include "engine/basics/json.h"
#include "online/cloud/social/facebook_account.h"
#include "tests/game_data/game_test.h"

namespace Pellam::ExternalAccount {

// A network whose answers the test decides. It notes what it is asked.
struct TestNetwork final : SocialKit {
    // The fixture gives the network away in a unique_ptr, so the object hands out its own address
    // here. That pointer is good only while the account keeps the network.
    explicit TestNetwork(TestNetwork*& self) { self = this; }
    void Start(std::function<void()> completed, std::function<void(bool)>) override {
        // Kept rather than called, so that a test can act before the network is ready.
        start = std::move(completed);
    }
    std::string ApiVersion() const override { return "1"; }
    std::string AppId() const override { return "test"; }
    void ActivateApp() override {}
    void GetAppLink(Answer answer) override { answer({}); }
    bool IsLoggedIn() const override { return loggedIn; }
    void LogIn(const std::vector<std::string>&, Answer answer) override {
        // The answer goes out before loggedIn changes, so code run by the answer still sees the
        // earlier state.
        answer(login);
        loggedIn = login.Succeeded();
    }
    void LogOut() override { loggedIn = false; }
    void Get(const std::string& query, Answer answer) override {
        told.push_back(query);
        // The number of notes so far picks the page, and the last page repeats: with three pages
        // the first query gets index 0, the third and fourth get index 2. Events and posts count
        // as notes too. Without pages, at() throws.
        answer(pages.at(std::min(told.size(), pages.size()) - 1));
    }
    void ShareLink(const std::string&, Answer answer) override { answer(login); }
    void ShareFeed(const FeedPost& post, Answer answer) override {
        told.push_back(Fmt("{0} {1} {2} {3}", post.Link, post.LinkName, post.LinkDescription, post.Picture));
        answer(login);
    }
    void LogEvent(const std::string& name, std::optional<double> sum, const ValueMap& parameters) override {
        told.push_back(Fmt("{0} {1} {2}", name, sum, parameters.contains("Null")));
    }
    void LogPurchase(Decimal money, const std::string& currency, const ValueMap&) override {
        told.push_back(Fmt("{0} {1}", money, currency));
    }

    std::function<void()> start;
    bool loggedIn = false;
    SocialAnswer login{.Result = ValueMap{{"userId", "7"}, {"token", "secret"}}};
    std::vector<SocialAnswer> pages;
    std::vector<std::string> told;
};

class SocialAccount : public Game::GameTest {
protected:
    SocialAccount() { account.Initial(std::make_unique<TestNetwork>(network), {.ItemCountPerRequest = 2}); }

    static EventEntity Event(EventCategory category, const char* parameter = "", const Value& value = {}) {
        EventEntity event;
        event.EventCategory = category;
        // An event without a named parameter gets one called Null. LogEvent notes whether that
        // name reaches the network, and the tests expect False.
        event.AddParameter(*parameter ? parameter : "Null", value);
        return event;
    }

    TestNetwork* network = nullptr;
    FacebookAccount& account = FacebookAccount::Instance();
};

TEST_F(SocialAccount, EventsWaitForTheNetwork) {
    account.UploadLog(Event(EventCategory::Rate, "Star", 5));
    account.UploadLog(Event(EventCategory::Rate));
    account.UploadLog(Event(EventCategory::PurchaseSuccess, "Money", *Decimal::Parse("4.99")));
    EXPECT_TRUE(network->told.empty());
    network->start();
    // The second rating has no number, so its sum prints as nothing between two blanks. The
    // purchase is told twice, first as money and then as an event.
    EXPECT_EQ(network->told, (std::vector<std::string>{"fb_mobile_rate 5 False", "fb_mobile_rate  False",
                                                       "4.99 USD", "PurchaseSuccess 4.99 False"}));
}

TEST_F(SocialAccount, LoginsEndInOneOfTwoWays) {
    network->start();
    std::string order;
    const int hook = Game::ISocialAccount::OnLoginSuccess += [&order] { order += "hook"; };
    const int failedHook = account.OnLoginFailed += [&order] { order += " failed"; };
    const auto logIn = [&](SocialAnswer answer) {
        network->login = std::move(answer);
        order.clear();
        account.Login([&](const std::string& id, const std::string&) { order += id + " "; },
                      [&](bool cancelled, const std::string& error) { order += cancelled ? "no" : error; });
        return order;
    };
    // The caller's own callback runs before the hook, which the order of the words shows.
    EXPECT_EQ(logIn(network->login), "7 hook");
    EXPECT_EQ(logIn({.Cancelled = true}), "no failed");
    EXPECT_EQ(logIn({.Error = "broken"}), "broken failed");
    EXPECT_EQ(logIn({}), " failed") << "nobody is no login";
    // Both hooks refer to the local order, so they must be removed before it goes out of scope.
    Game::ISocialAccount::OnLoginSuccess -= hook;
    account.OnLoginFailed -= failedHook;
}

TEST_F(SocialAccount, FriendsComeFromAllPages) {
    network->start();
    const auto page = [](const char* json) { return SocialAnswer{.Result = ParseJson(json)}; };
    // Paging must go on past the empty second page, because it still names a next one. The bare 7
    // on the last page counts as a friend as well: 2 + 0 + 2 makes four.
    network->pages = {page(R"({"data":[{"id":"1"},{"id":"2","name":"Bo"}],"paging":{"next":"second"}})"),
                      page(R"({"data":[],"paging":{"next":"third"}})"),
                      page(R"({"data":[{"picture":{"data":{"width":"-3","url":"u"}}},7]})")};
    std::vector<AccountInfoEntity> friends;
    account.GetFriendInGame([&](const auto& found) { friends = found.value(); });
    ASSERT_EQ(friends.size(), 4u);
    EXPECT_EQ(network->told.back(), "third");
    EXPECT_EQ(friends[1].Name, "Bo");
    EXPECT_EQ(friends[2].PictureUri, "u");
    // A width of -3 is treated as no width, while the address beside it is kept.
    EXPECT_FALSE(friends[2].PictureWidth);

    network->LogOut();
    // When the login is cancelled the caller must still hear back, with an empty profile.
    network->login = {.Cancelled = true};
    bool isAnswered = false;
    account.GetMyInfo([&](const auto& profile) { isAnswered = !profile; });
    EXPECT_TRUE(isAnswered);
}

TEST_F(SocialAccount, OthersAreInvitedAndTold) {
    network->start();
    network->pages = {{.Result = ParseJson(R"({"data":[{"name":"Ingrid"}]})")}};
    std::string name;
    account.GetFriendInvitable([&](const auto& found) { name = found.value().at(0).Name; });
    EXPECT_EQ(name, "Ingrid");

    std::string outcome;
    const auto post = [&] {
        account.FeedShare(
            "link", "Game", "Come!", "picture", [&](const std::string&) { outcome = "posted"; },
            [&](bool cancelled, const std::string&) { outcome = cancelled ? "cancelled" : "failed"; });
        return outcome;
    };
    EXPECT_EQ(post(), "posted");
    EXPECT_EQ(network->told.back(), "link Game Come! picture");
    network->login = {.Cancelled = true};
    // The outcome is not cleared between posts, so this holds only if the second post ran the
    // failure callback.
    EXPECT_EQ(post(), "cancelled");
}

}  // namespace Pellam::ExternalAccount

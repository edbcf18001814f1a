/*
 * Opens the settings popup from its real template and works its buttons as a player would. The
 * fixture loads pictures and texts, builds the page and hands its Popup to PopupManager before
 * opening it. Developer and Account stand in for the platform services and record what the popup
 * asks of them.
 */
#include "engine/graphics/pictures.h"
#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/accounts.h"
#include "game/shell/settings/settings_popup.h"
#include "tests/game_data/game_test.h"

using namespace Game;

namespace {

struct Developer final : ITestData {
    bool IsTestDevice() override { return true; }
    void ShowSettingGameInfo() override { ++shown; }
    int shown = 0;
};

// Keeps the callbacks instead of answering at once, so a test can look at the button while the
// login is pending.
struct Account final : ISocialAccount {
    void Login(const LoggedIn& loggedIn, const Failed& failed) override {
        this->loggedIn = loggedIn;
        this->failed = failed;
    }
    void Logout() override { ++logouts; }
    LoggedIn loggedIn;
    Failed failed;
    int logouts = 0;
};

class Settings : public GameTest {
protected:
    Settings() {
        Pictures::Open(Paths::Resources() / "pictures");
        LocalizationManager::Instance().Initial("Localization");
        Node& page = Templates::Create("Pages/Popups/SettingPopup", Scene::Current().Root());
        PopupManager::Instance().Initial({page.Get<Popup>()});
        Open();
    }
    static void Open() { PopupManager::Instance().Open(PageId::SettingPopup); }
    static YQButton& Button(const char* name) {
        return *Scene::Current().Root().FindDeep(name)->Get<YQButton>();
    }
    // Returns the log level after the last tap; the level is global and outlives the popup.
    static int Tap(int times) {
        for (; times > 0; --times) Button("versionInfo").InvokeClick();
        return Log::LogLevel.load().Level;
    }
};

TEST_F(Settings, HiddenTapsOpenTheLog) {
    Log::LogLevel = LogType::None;
    EXPECT_EQ(Tap(2), 0);
    EXPECT_EQ(Tap(1), LogType::Error.Level);
    EXPECT_EQ(Tap(3), LogType::Debug.Level);
    // Six taps came before, so the level is off after 34 and back at Error with the 35th.
    EXPECT_EQ(Tap(28), 0);
    EXPECT_EQ(Tap(1), LogType::Error.Level);
    PopupManager::Instance().Close(PageId::SettingPopup);
    Open();
    EXPECT_EQ(Tap(2), LogType::Error.Level);

    Developer developer;
    ITestData::Use(developer);
    // With the two taps since the reopening these make ten, within which the info appears once.
    Tap(8);
    EXPECT_EQ(developer.shown, 1);
    EXPECT_EQ(Tap(3), LogType::Error.Level);
}

TEST_F(Settings, LogInAndOut) {
    Account account;
    ISocialAccount::Use(account);
    UserInfo& user = UserInfo::Instance();
    YQButton& button = Button("facebookButton");
    button.InvokeClick();
    EXPECT_FALSE(button.Interactable());
    account.failed(true, "");
    EXPECT_TRUE(button.Interactable());

    button.InvokeClick();
    account.loggedIn("42", "secret");
    EXPECT_TRUE(user.LoginSuccess);
    EXPECT_EQ(button.Text()->Text(), "Sign out");

    UserInfoEx::SetDefaultHeadImage(user);
    const std::string picture = user.HeadImage;
    // The profile is kept before the picture changes, so that logging out can bring the old one
    // back.
    UserInfoEx::KeepOwnProfile(user, "Anna");
    user.HeadImage = "https://example.org/me.jpg";
    button.InvokeClick();
    EXPECT_EQ(account.logouts, 1);
    EXPECT_EQ(user.FacebookId, "");
    EXPECT_EQ(user.HeadImage, picture);
    EXPECT_EQ(button.Text()->Text(), "Sign in");
}

}  // namespace

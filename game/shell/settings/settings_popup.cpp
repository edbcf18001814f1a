/*
 * Shows the player's settings and leads to the popups and services around them. GoTo opens a popup
 * for good, while Visit also brings the settings back once it closes. The display of name, picture
 * and login is drawn from UserInfo by SetHeadImgae and SetFacebookButtonText, which run at opening
 * and again when the profile or the login changes. Logging out goes through a fixed order of steps
 * in LogInOrOut.
 */
#include "game/shell/settings/settings_popup.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/platform/platform_tool.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/comm_outside.h"
#include "game/data/page_inputs.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/accounts.h"
#include "game/data/tables/config_helper.h"

namespace Game {

COMPONENT(SettingButton)
COMPONENT(SettingsPopup)

void SettingButton::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Insert(PageId::SettingPopup); });
}

void SettingsPopup::BeforeFirstOpen() {
    editProfile->AddListener([this] { GoTo(PageId::EditProfilePopup); });
    languageButton->AddListener([this] { Visit(PageId::LanguageSettingPopup); });
    // The rating is read at the tap, so the request reflects one given since the popup was set up.
    rateButton->AddListener(
        [this] { GoTo(PageId::RatePopup, RateRequest{UserInfo::Instance().RateStar == 0}); });
    helpButton->AddListener([this] { Visit(PageId::PlayHelpPopup); });
    musicButton->AddListener([this] { musicButton->SetStatus(CommHelper::SwitchMusic()); });
    soundButton->AddListener([this] { soundButton->SetStatus(CommHelper::SwitchSound()); });
    facebookButton->AddListener([this] { LogInOrOut(); });
    feedbackButton->AddListener([this] {
        Close(false);
        CommHelper::SendEmail();
    });
    shareButton->AddListener([this] {
        Close(false);
        CommHelper::LocalShare();
    });
    privacyButton->AddListener([this] {
        const std::string& page = ConfigHelper::Instance().PrivacyPolicyUri;
        // The consent popup stands in when there is no address or it cannot be opened; only that
        // way leads back to the settings.
        if (page.empty() || !OpenUrl(page)) return Visit(PageId::ConsentPopup);
        Close(false);
    });
    // The version line counts taps only if its node also carries a button.
    if (YQButton* hidden = versionInfo->GetNode().Get<YQButton>())
        hidden->AddListener([this] { CountVersionTap(); });
    // Also reached from LogInOrOut, which broadcasts the same message after a logout.
    MessageHub::Instance().AddListener(MessageId::EditProfile, [this](const Args&) { SetHeadImgae(); });
}

void SettingsPopup::BeforeOpen() {
    const UserInfo& user = UserInfo::Instance();
    _ClickCount = 0;
    versionInfo->SetText("v " + GameContext::AppVersion);
    musicButton->SetStatus(user.IsMusicOn);
    soundButton->SetStatus(user.IsSoundOn);
    SetHeadImgae();
    SetFacebookButtonText();
    if (ITestData::Current().IsTestDevice()) debugInfo->SetText("");
}

void SettingsPopup::GoTo(const char* popupId, const PageData& data) {
    PopupManager::Instance().Insert(popupId, data);
    Close(false);
}

void SettingsPopup::Visit(const char* popupId) {
    // The callback ignores how the popup was closed and what it returned, so the settings come
    // back either way.
    PopupManager::Instance().Insert(
        popupId, [](bool, const PageData&) { PopupManager::Instance().Insert(PageId::SettingPopup); });
    Close(false);
}

void SettingsPopup::SetHeadImgae() {
    nameText->SetText(UserInfo::Instance().Name());
    // With no picture at hand the earlier one stays, though the name is already new.
    if (const Sprite* picture = UserInfoEx::GetHeadeImage(UserInfo::Instance()).Value)
        myHeadImg->SetSprite(picture);
}

void SettingsPopup::SetFacebookButtonText() {
    const bool loggedIn = UserInfo::Instance().LoginSuccess;
    facebookButton->Text()->SetLocalizationText(loggedIn ? "txtFacebookDisconnect" : "txtFacebookConnect");
    // Ends the wait that LogInOrOut began by disabling the button.
    facebookButton->SetInteractable(true);
}

void SettingsPopup::LogInOrOut() {
    // Stops a second tap from starting another login while one is under way. Either callback, or
    // the end of the logout, enables the button again.
    facebookButton->SetInteractable(false);
    UserInfo& user = UserInfo::Instance();
    if (!user.LoginSuccess) {
        CommHelper::LoginFaceBook(
            false, [this](const std::string&) { SetFacebookButtonText(); },
            [this](bool, const std::string&) { facebookButton->SetInteractable(true); });
        return;
    }
    UserInfoEx::UploadData(user, false);  // what the account has reached stays with it
    ISocialAccount::Current().Logout();
    // Has to follow the upload above, which still works with the account's data in user.
    user.ClearFacebookInfo();
    user.CheckUserData = false;
    IFireBaseManager::Current().CheckMyInfo();
    SetFacebookButtonText();
    MsgBox::LocalizationToast("txtFacebookLogout");
    UserInfoEx::BringBackOwnProfile(user);
    // Saved only once the Facebook data is gone and the own profile is back, so that the stored
    // state is the finished one; the broadcast then redraws the name and picture.
    SaveManager::Instance().Save();
    MessageHub::Instance().Broadcast(MessageId::EditProfile);
}

// For support: from the third tap on, each lets more into the log.
void SettingsPopup::CountVersionTap() {
    if (++_ClickCount < 3) return;
    // The third tap gives 2, the fourth 4, the fifth 8. The mask keeps the shift below 32, beyond
    // which it would be undefined, so the 35th tap starts again at 2.
    const LogType level(static_cast<int>(2u << ((_ClickCount - 3) & 31)));
    Log::LogLevel = level;
    Console::Plain("LogType:" + level.ToString());
    // The tenth tap on a test device opens the game info and starts the count afresh; elsewhere
    // the taps just go on raising the level.
    if (_ClickCount != 10 || !ITestData::Current().IsTestDevice()) return;
    _ClickCount = 0;
    ITestData::Current().ShowSettingGameInfo();
}

}  // namespace Game

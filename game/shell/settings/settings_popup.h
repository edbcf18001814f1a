#pragma once

#include "framework/ui/pages/popup.h"
#include "framework/ui/sound_button.h"
#include "game/common.h"
#include "game/data/page_id.h"

namespace Game {

// Opens the settings from wherever a template places it.
class SettingButton final : public YQButton {
protected:
    void Init() override;
    TEMPLATE_FIELDS(SettingButton, YQButton)
};

// The switches for music and sound, and the ways to the player's profile, his language and the world outside.
class SettingsPopup final : public Popup {
public:
    std::string Id() const override { return PageId::SettingPopup; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    void SetHeadImgae();
    void SetFacebookButtonText();
    void LogInOrOut();
    void CountVersionTap();
    // Behind this one, which gives way.
    void GoTo(const char* popupId, const PageData& data = {});
    void Visit(const char* popupId);  // and back to here

    Handle<YQButton> editProfile;
    Handle<Image> myHeadImg;
    Handle<Text> nameText;
    Handle<YQButton> languageButton, rateButton, feedbackButton, facebookButton;
    Handle<SoundButton> musicButton, soundButton;
    Handle<YQButton> shareButton, helpButton, privacyButton;
    Handle<Text> versionInfo;
    Handle<YQText> debugInfo;
    int _ClickCount = 0;  // on the version line, since it opened
    TEMPLATE_FIELDS(SettingsPopup, Popup, editProfile, myHeadImg, nameText, languageButton, rateButton,
                    feedbackButton, facebookButton, musicButton, soundButton, shareButton, helpButton,
                    privacyButton, versionInfo, debugInfo)
};

}  // namespace Game

/*
 * Shows a text about the player's data, with one button to close it and one that opens the privacy
 * policy.
 */
#include "shop/ads_purchases/prompts/consent_popup.h"

#include "engine/platform/open_url.h"
#include "engine/platform/shipped_settings.h"
#include "framework/ui/anim_helper.h"
#include "framework/ui/localization_manager.h"
#include "game/data/tables/config_helper.h"

namespace Game {

COMPONENT(ConsentPopup)

void ConsentPopup::BeforeFirstOpen() {
    okButton->AddListener([this] { Close(false); });
    linkButton->AddListener([] { OpenUrl(ConfigHelper::Instance().PrivacyPolicyUri); });
}

void ConsentPopup::BeforeOpen(const std::optional<std::string>& text) {
    const bool isHosted = ShippedSetting("services") == "hosted";
    // A text passed in wins, even an empty one; otherwise the "services" setting picks between the
    // two standard texts.
    contentText->SetText(text ? *text : LocalizedText(isHosted ? "txtConsentHosted" : "txtConsent"));
    // Without a policy address the button would have nothing to open.
    linkButton->GetNode().SetActive(!ConfigHelper::Instance().PrivacyPolicyUri.empty());
    AnimHelper::AnimShowByZoom(okButton->GetNode());
}

}  // namespace Game

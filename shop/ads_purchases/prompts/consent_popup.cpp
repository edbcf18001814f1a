#include "shop/ads_purchases/prompts/consent_popup.h"

#include "engine/platform/open_url.h"
#include "framework/ui/anim_helper.h"
#include "game/data/tables/config_helper.h"

namespace Game {

COMPONENT(ConsentPopup)

void ConsentPopup::BeforeFirstOpen() {
    okButton->AddListener([this] { Close(false); });
    linkButton->AddListener([] { OpenUrl(ConfigHelper::Instance().PrivacyPolicyUri); });
}

void ConsentPopup::BeforeOpen(const std::optional<std::string>& text) {
    if (text)
        contentText->SetText(*text);
    else
        contentText->SetLocalizationText();
    linkButton->GetNode().SetActive(!ConfigHelper::Instance().PrivacyPolicyUri.empty());
    AnimHelper::AnimShowByZoom(okButton->GetNode());
}

}  // namespace Game

/*
 * Fills and wires a popup that offers a login. Its button closes the popup and starts the login,
 * and each opening chooses the texts anew from the coins passed in and the shipped settings.
 */
#include "online/cloud/social/login_tip_popup.h"

#include "engine/platform/shipped_settings.h"
#include "framework/ui/anim_helper.h"
#include "game/data/comm_outside.h"
#include "game/data/tables/config_helper.h"
#include "online/cloud/record/cloud_copy.h"

namespace Game {

COMPONENT(LoginTipPopup)

void LoginTipPopup::BeforeFirstOpen() {
    connectButton->AddListener([this] {
        Close(false);
        CommHelper::LoginFaceBook(false);
    });
}

void LoginTipPopup::BeforeOpen(const std::optional<int>& coins) {
    // An amount from the caller makes it a gift whatever MayWelcome says; without one MayWelcome
    // decides alone.
    const bool isGift = coins || CloudCopy::MayWelcome();
    gift->SetActive(isGift);
    noGift->SetActive(!isGift);
    // An account with a copy brings that instead, which nobody knows before.
    coinText->SetText(LocalizedText(coins ? "txtLoginCoins" : "txtFirstLoginCoins",
                                    LocalizedNumber(coins.value_or(ConfigHelper::FirstLoginCoins))));
    const bool isHosted = ShippedSetting("services") == "hosted";
    reason->SetText(LocalizedText(isHosted ? "txtLoginReasonHosted" : "txtLoginReason"));
    AnimHelper::AnimShowByZoom(connectButton->GetNode());
}

}  // namespace Game

#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_id.h"

namespace Game {

// Invites a player to sign in, for as many coins as it is opened with. Who has had his gift is promised none.
class LoginTipPopup final : public PopupWith<std::optional<int>> {
public:
    std::string Id() const override { return PageId::LoginTipsPage; }
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<int>& coins) override;

private:
    Handle<Node> gift, noGift;
    Handle<YQText> coinText, reason;
    Handle<YQButton> connectButton;
    TEMPLATE_FIELDS(LoginTipPopup, Popup, gift, noGift, coinText, reason, connectButton)
};

}  // namespace Game

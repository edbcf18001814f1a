#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

struct KlondikeQuitQuestion {
    int Coins = 0;  // that the game has brought so far
};

// Asks before a game of Klondike is left. Cancelled means that it goes on.
class KlondikeQuitPopup final : public PopupWith<KlondikeQuitQuestion> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const KlondikeQuitQuestion& question) override;

private:
    Handle<Node> coins, message, nothing;
    Handle<YQText> coinText;
    Handle<YQButton> backButton, cancelButton;
    TEMPLATE_FIELDS(KlondikeQuitPopup, Popup, coins, message, nothing, coinText, backButton, cancelButton)
};

}  // namespace Game

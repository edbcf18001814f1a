#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

// Asks before a game of Klondike is left. Opened with the coins it has brought so far; cancelled means that
// the game goes on.
class KlondikeQuitPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const Args& data) override;

private:
    Handle<YQText> coinText;
    Handle<YQButton> backButton, cancelButton;
    TEMPLATE_FIELDS(KlondikeQuitPopup, Popup, coinText, backButton, cancelButton)
};

}  // namespace Game

#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

// The question before the game closes. Cancelled means that the player stays.
class QuitTipPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    Handle<YQButton> stayButton, quitButton;
    TEMPLATE_FIELDS(QuitTipPopup, Popup, stayButton, quitButton)
};

}  // namespace Game

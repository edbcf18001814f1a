#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

// Tells that gems are missing, and leads to a level, where there are more.
class ShortOfGemPopup final : public Popup {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;

private:
    Handle<YQButton> playButton;
    TEMPLATE_FIELDS(ShortOfGemPopup, Popup, playButton)
};

}  // namespace Game

#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

// Stars are won in levels: shows the way to the next one.
class ShortOfStarPopup final : public Popup {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;

private:
    Handle<YQButton> playButton;
    TEMPLATE_FIELDS(ShortOfStarPopup, Popup, playButton)
};

}  // namespace Game

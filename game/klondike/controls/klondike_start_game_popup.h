#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

// The way into a game of Klondike: some are free each day, then each costs an ad.
class KlondikeStartGamePopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    void WatchAd();
    void StartGame(bool hasWatchAds);

    Handle<YQButton> freePlayButton, watchAdButton;
    Handle<YQText> freePlayTxt;
    TEMPLATE_FIELDS(KlondikeStartGamePopup, Popup, freePlayButton, watchAdButton, freePlayTxt)
};

}  // namespace Game

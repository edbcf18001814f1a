#pragma once

#include "framework/ui/pages/popup.h"
#include "game/data/services.h"

namespace Game {

// Asks before a level is given up. Opened with the coins and gems collected, and whether playing on costs an
// ad. Cancelled means that the player gives up; true in the answer, that he has watched one.
class QuestionContinueGamePopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const Args& data) override;
    void CloseButtonClick() override { Close(false); }

private:
    void WatchAd();
    void GiveUp();

    Handle<YQText> coinText, diamondText, remark;
    Handle<YQButton> continueButton, giveupButton, watchAd;
    TEMPLATE_FIELDS(QuestionContinueGamePopup, Popup, coinText, diamondText, remark, continueButton,
                    giveupButton, watchAd)
};

}  // namespace Game

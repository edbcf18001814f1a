#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

struct ContinueQuestion {
    int Coins = 0, Gems = 0;  // collected so far
    bool CostsAd = false;     // to play on
    bool IsPuzzle = false;    // which pays only when it is solved, and leaves a row of wins alone
};
struct ContinueAnswer {
    bool WatchedAd = false;
};

// Asks before a level is given up. Cancelled means that the player gives up; else it may hand back a
// ContinueAnswer.
class QuestionContinueGamePopup final : public PopupWith<ContinueQuestion> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const ContinueQuestion& question) override;
    void CloseButtonClick() override { Close(false); }

private:
    void WatchAd();
    void GiveUp();

    bool _IsPuzzle = false;
    Handle<YQText> coinText, diamondText, remark;
    Handle<YQButton> continueButton, giveupButton, watchAd;
    TEMPLATE_FIELDS(QuestionContinueGamePopup, Popup, coinText, diamondText, remark, continueButton,
                    giveupButton, watchAd)
};

}  // namespace Game

#pragma once

#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

// Announces an ad, which then comes by itself unless the popup is closed. It closes as cancelled when nothing
// was earned.
class RewardedInterstitialInstruction final : public Popup {
public:
    std::string Id() const override;
    void BeforeOpen() override;
    void BeforeClose() override;

private:
    Routine PlayAnim();
    Routine PlayAudio(int duration);
    void ShowAd();

    Handle<ProgressBar> progressBar;
    Handle<YQText> timerText;
    float soundInterval = 0.25f;
    int _Counter = 0;  // of openings
    RoutineHandle _Coroutine, _CoroutineAudio;
    TEMPLATE_FIELDS(RewardedInterstitialInstruction, Popup, progressBar, timerText, soundInterval)
};

}  // namespace Game

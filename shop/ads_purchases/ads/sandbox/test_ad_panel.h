#pragma once

#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/yq_button.h"

namespace Pellam::Ads {

// The test ad on the screen. It can be closed at any time; only the end earns something.
class TestAdPanel final : public UIBaseBehaviour {
public:
    void Open(bool earns, int seconds, std::function<void(bool watched)> closed);

private:
    Routine CountDown(bool earns, int seconds);

    Handle<YQButton> closeButton, doneButton;
    Handle<YQText> note, secondsText;
    Handle<ProgressBar> progressBar;
    bool isWatched = false;
    TEMPLATE_FIELDS(TestAdPanel, UIBaseBehaviour, closeButton, doneButton, note, secondsText, progressBar)
};

}  // namespace Pellam::Ads

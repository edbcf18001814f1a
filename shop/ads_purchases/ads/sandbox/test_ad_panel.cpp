/*
 * Runs the test ad's countdown and tells its opener, on closing, whether it was watched to the
 * end. Both buttons share one closing action, which reads isWatched at the press, so the same code
 * reports an early close and a finished ad.
 */
#include "shop/ads_purchases/ads/sandbox/test_ad_panel.h"

#include "engine/motion/tween.h"

namespace Pellam::Ads {

COMPONENT(TestAdPanel)

void TestAdPanel::Open(bool earns, int seconds, std::function<void(bool watched)> closed) {
    const auto close = [this, closed] {
        GetNode().Destroy();
        closed(isWatched);
    };
    closeButton->AddListener(close);
    doneButton->AddListener(close);
    doneButton->SetActive(false, false);
    CanvasGroup().alpha = 0;
    Tweens::Fade(GetNode(), 1, 0.25f);
    StartCoroutine(CountDown(earns, seconds));
}

Routine TestAdPanel::CountDown(bool earns, int seconds) {
    note->SetText(earns ? LocalizedText("txtTestAdStay") : "");
    StartCoroutine(progressBar->PlayAnim(static_cast<float>(seconds), 1));
    // Shows the seconds left: 5 counts 5, 4, 3, 2, 1 and ends after five waits. Zero seconds
    // finish at once.
    for (; seconds > 0; --seconds) {
        secondsText->SetText(std::to_string(seconds));
        co_await Seconds(1);
    }
    isWatched = true;
    progressBar->GetNode().SetActive(false);
    closeButton->SetActive(false, false);
    doneButton->SetActive(true, true);
    if (earns) note->SetText(LocalizedText("txtTestAdDone"));
}

}  // namespace Pellam::Ads

/*
 * Runs a bar towards the stars and lights them by what the bar shows, not by the progress value.
 * Begin fetches the steps for the number of cards and empties the bar, so it has to come before
 * SetProgress, which measures against those steps. GameOverAnim reads the bar every tenth of a
 * second and lights or greys each star.
 */
#include "game/tripeaks/controls/star_progress_widget.h"

#include "engine/motion/tween.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/rules/rewards.h"

namespace Game {

COMPONENT(StarProgressWidget)

void StarProgressWidget::Begin(int deskCards) {
    _Steps = Rules::StarSteps(deskCards);
    for (const Handle<Image>& star : stars) GreyStar(*star);
    progress = 0;
    StartCoroutine(progressBar->PlayAnim(0, 0));
}

void StarProgressWidget::SetProgress(int value) {
    constexpr float duration = 0.2f, delay = 0.15f;
    // The same value again starts no new run. A lower one does, and its stars turn grey again as
    // the bar falls.
    if (std::exchange(progress, value) == value) return;
    StartCoroutine(progressBar->PlayAnim(duration, Rules::StarMeter(value, _Steps), delay,
                                         progressBar->GetProgressValue()));
}

Routine StarProgressWidget::GameOverAnim() {
    // Makes up for rounding: a bar at 0.6666 still reaches the second of three stars, at 2/3.
    constexpr float nearly = 0.001f;
    // This never ends by itself; whoever starts the routine has to stop it.
    while (true) {
        co_await Seconds(0.1f);
        const float shown = progressBar->GetProgressValue() + nearly;
        for (size_t i = 0; i < stars.size(); ++i) {
            const bool isReached = shown >= static_cast<float>(i + 1) / static_cast<float>(stars.size());
            isReached ? AnimStar(*stars[i]) : GreyStar(*stars[i]);
        }
    }
}

void StarProgressWidget::AnimStar(Image& star) {
    // The sprite serves as the star's state, so the repeated calls play sound and pulse just once.
    if (star.GetSprite() == CommSprite::LightStar()) return;
    star.SetSprite(CommSprite::LightStar());
    CommHelper::PlayAudio(ResPath::CompletedNewLevelAudio);
    TweenSequence pulse = Tweens::Sequence(star.GetNode());
    pulse.Append(Tweens::Scale(star.GetNode(), 1.5f, 0.2f));
    pulse.Append(Tweens::Scale(star.GetNode(), 1, 0.2f));
}

void StarProgressWidget::GreyStar(Image& star) {
    if (star.GetSprite() == CommSprite::GrayStar()) return;
    star.SetSprite(CommSprite::GrayStar());
    // A pulse still running would change the scale again after the reset below.
    Tweens::Kill(star.GetNode());
    star.GetNode().SetLocalScale(1);
}

}  // namespace Game

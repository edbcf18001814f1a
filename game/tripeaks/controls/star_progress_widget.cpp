#include "game/tripeaks/controls/star_progress_widget.h"

#include "engine/motion/tween.h"
#include "game/cards/comm_sprite.h"
#include "game/tripeaks/rules/rewards.h"

namespace Game {

COMPONENT(StarProgressWidget)

void StarProgressWidget::Begin(int deskCards) {
    _Steps = Rules::StarSteps(deskCards);
    for (const Handle<Image>& star : stars) star->SetSprite(CommSprite::GrayStar());
    progress = 0;
    StartCoroutine(progressBar->PlayAnim(0, 0));
}

void StarProgressWidget::SetProgress(int value) {
    constexpr float delay = 0.15f, duration = 0.2f;
    if (std::exchange(progress, value) == value) return;
    StartCoroutine(progressBar->PlayAnim(duration, Rules::StarMeter(value, _Steps), delay,
                                         progressBar->GetProgressValue()));
}

Routine StarProgressWidget::GameOverAnim() {
    constexpr float nearly = 0.001f;
    while (true) {
        const float shown = progressBar->GetProgressValue() + nearly;
        for (size_t i = 0; i < stars.size(); ++i)
            if (shown >= static_cast<float>(i + 1) / static_cast<float>(stars.size())) AnimStar(*stars[i]);
        co_await Seconds(0.1f);
    }
}

void StarProgressWidget::AnimStar(Image& star) {
    if (star.GetSprite() == CommSprite::LightStar()) return;
    star.SetSprite(CommSprite::LightStar());
    TweenSequence pulse = Tweens::Sequence(star.GetNode());
    pulse.Append(Tweens::Scale(star.GetNode(), 1.5f, 0.2f));
    pulse.Append(Tweens::Scale(star.GetNode(), 1, 0.2f));
}

}  // namespace Game

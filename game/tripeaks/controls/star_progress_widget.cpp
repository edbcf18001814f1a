#include "game/tripeaks/controls/star_progress_widget.h"

#include "engine/graphics/pictures.h"
#include "engine/motion/tween.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/rules/rewards.h"

namespace Game {

COMPONENT(StarProgressWidget)

namespace {

constexpr float Delay = 0.15f, Duration = 0.2f;  // until the bar moves, and while it does

}  // namespace

void StarProgressWidget::Begin(int deskCards) {
    _Steps = Rules::StarSteps(deskCards);
    for (const Handle<Image>& star : stars) star->SetSprite(CommSprite::GrayStar());
    progress = 0;
    ShowReached(0);
    StartCoroutine(progressBar->PlayAnim(0, 0));
}

void StarProgressWidget::SetProgress(int value) {
    if (std::exchange(progress, value) == value) return;
    StartCoroutine(progressBar->PlayAnim(Duration, Rules::StarMeter(value, _Steps), Delay,
                                         progressBar->GetProgressValue()));
    ShowReached(Rules::Stars(value, _Steps));
}

void StarProgressWidget::ShowReached(int count) {
    for (; reached < count; ++reached) AnimStand(*stands[reached]);
    while (reached > count) {  // moves were taken back
        Image& stand = *stands[--reached];
        Tweens::Kill(stand.GetNode());
        stand.GetNode().SetLocalScale(1);
        stand.SetSprite(Pictures::Get("Images/Level/MeterStand"));
    }
}

void StarProgressWidget::AnimStand(Image& stand) {
    TweenSequence jump = Tweens::Sequence(stand.GetNode());
    jump.SetDelay(Delay + Duration);
    jump.AppendCallback([&stand] {
        stand.SetSprite(Pictures::Get("Images/Level/MeterStandReached"));
        CommHelper::PlayAudio(ResPath::CompletedNewLevelAudio);
    });
    jump.Append(Tweens::Scale(stand.GetNode(), 1.45f, 0.15f));
    jump.Append(Tweens::Scale(stand.GetNode(), 1, 0.35f).SetEase(Ease::OutBack));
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

/*
 * Animates rain drops that fall down a pane and end with Die. The slow drop runs a coroutine that
 * starts tweens and waits out their lengths by itself, so a wait and its tween must use the same
 * seconds. The fast drop has no coroutine: the end of its one animation calls Die.
 */
#include "framework/ui/effects/rain_drop.h"

#include "engine/basics/random.h"
#include "engine/motion/tween.h"
#include "engine/widgets/image.h"
#include "framework/core/behaviour/ui_animation.h"

namespace Pellam {

COMPONENT(RainDropSlow)
COMPONENT(RainDropFast)

void RainDropSlow::Init() {
    SpawnObject::Init();
    // Taken before Drop sets the image's alpha to 0, and kept as the target of the fade in. An
    // image alpha of 0.8 becomes 0.5, one of 0.3 stays.
    alpha = std::min(0.5f, GetNode().Get<Image>()->GetColor().a);
}

void RainDropSlow::Spawned() {
    SpawnObject::Spawned();
    // A routine left over from an earlier spawn would go on moving the drop and call Die in its
    // new life.
    falling.Stop();
    Tweens::Kill(GetNode());
    falling = StartCoroutine(Drop(this));
}

void RainDropSlow::SlideTo(float y, float seconds) {
    Tweens::MoveAnchoredY(GetNode(), y, seconds);
}

void RainDropSlow::ShrinkAndSlideTo(float y, float seconds) {
    SlideTo(y, seconds);
    Tweens::Scale(GetNode(), GetNode().LocalScale().x * rainDropScaleDown, seconds);
}

Routine RainDropSlow::Drop(RainDropSlow* drop) {
    Node& node = drop->GetNode();
    const Vec2 pane = drop->ParentRectT().Size();
    const float top = (pane.y + node.Size().y) / 2, bottom = -top;
    const float seconds = Dice().Float(drop->minDuration, drop->maxDuration);
    const float stay = drop->rainDropStayDuration, fade = drop->rainDropFadeDuration;

    node.SetLocalScale(Dice().Float(drop->minScale, drop->maxScale));
    node.SetAnchoredPosition({Dice().Float(-pane.x / 2, pane.x / 2), top});
    Image& image = *node.Get<Image>();
    image.SetColor(image.GetColor().WithAlpha(0));
    Tweens::FadeGraphic(node, drop->alpha, stay / 2);

    const bool dries = drop->dropType == DropType::Static;
    // With a pane 1000 high and a drop 100 high, top is 550 and bottom -550. A static drop stops
    // between them; the other kind draws from -1100 up, and a draw under -550 means no stop on the
    // pane.
    const float first = Dice().Float(dries ? bottom : 2 * bottom, top);
    if (first < bottom) {  // runs down without a stop
        drop->ShrinkAndSlideTo(bottom, seconds);
        Tweens::FadeGraphic(node, 0, fade);
        // The longer of the two, so that neither the slide nor the fade is cut off by Die.
        co_await Seconds(std::max(seconds, fade));
        co_return drop->Die();
    }
    drop->SlideTo(first, seconds);
    co_await Seconds(seconds + stay);
    if (!dries) {
        const float second = Dice().Float(2 * bottom, first);
        drop->ShrinkAndSlideTo(std::min(second, bottom), seconds);
        co_await Seconds(seconds);
        if (second > bottom) co_return drop->Die();
        co_await Seconds(stay);
    }
    Tweens::FadeGraphic(node, 0, fade);
    co_await Seconds(fade);
    drop->Die();
}

void RainDropFast::Spawned() {
    SpawnObject::Spawned();
    const Vec2 pane = ParentRectT().Size();
    GetNode().SetLocalScale(Dice().Float(minScale, maxScale));
    GetNode().SetAnchoredPosition({Dice().Float(-pane.x / 2, pane.x / 2), pane.y / 2});
    UIAnimation& fall =
        UIAnimation::PositionY(GetNode(), -pane.y / 2, Dice().Float(minDuration, maxDuration));
    fall.OnAnimationFinished = [this](Node&) { Die(); };
    fall.Play();
}

}  // namespace Pellam

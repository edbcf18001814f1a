/*
 * Takes items from a pool, lays each over its source and flies it to the target, while coroutines
 * time the sound and the number. The list version of Animate shares out the number range, staggers
 * the starts and calls the single version for each item. OnStart creates the pool, so it must have
 * run before the first flight.
 */
#include "framework/ui/effects/anim_control.h"

#include "framework/core/behaviour/ui_base_behaviour.h"
#include "framework/core/comm_utils.h"
#include "framework/core/extension_helper.h"
#include "framework/ui/sound_manager.h"

namespace Pellam {

COMPONENT(AnimControl)

void AnimControl::Animate(int startNum, int endNum, const std::vector<Node*>& fromRects,
                          const std::string& audioId, Vec2 offset, const BeforePlay& beforePlay) {
    if (startNum == endNum) return;
    AudioId = audioId;
    const int count = static_cast<int>(fromRects.size());
    for (int i = 0; i < count; ++i) {
        // Widened to 64 bits because the difference and the product below can overflow an int.
        // From 10 to 20 with 3 items the numbers are 13, 16 and 20, so the last one lands exactly
        // on `endNum`.
        const int64_t way = int64_t{endNum} - startNum;
        const int number = startNum + static_cast<int>(way * (i + 1) / count);
        Animate(*fromRects[i], delay * static_cast<float>(i), number, offset, beforePlay);
    }
}

void AnimControl::Animate(const Node& fromRect, float startDelay, int currentNum, Vec2 offset,
                          const BeforePlay& beforePlay) {
    Node& item = itemPool->GetObject();
    // The item may have flown before; animations left on it would work against the new ones.
    UIAnimation::DestroyAllAnimations(item);
    // Size, scale and position are relative to the parent, so the item first joins the source's
    // parent to copy them. Moving it to the container afterwards keeps its place in the world.
    item.SetParent(*fromRect.Parent());
    item.SetSizeDelta(fromRect.SizeDelta());
    item.SetLocalScale(fromRect.LocalScale());
    item.SetAnchoredPosition(fromRect.AnchoredPosition() + offset);
    item.SetParent(*animationContainer, Node::Keep::World);
    if (beforePlay) beforePlay(item);

    // The item is now a child of the container, so the target has to be expressed in the
    // container's space.
    const Vec2 target = CommUtils::SwitchToLayoutRect(*animateTo, *animationContainer);
    const Vec2 size = animateTo->SizeDelta();
    UIAnimation* animations[] = {&UIAnimation::PositionX(item, target.x, animationDuration),
                                 &UIAnimation::PositionY(item, target.y, animationDuration),
                                 &UIAnimation::ScaleX(item, 1, animationDuration),
                                 &UIAnimation::ScaleY(item, 1, animationDuration),
                                 &UIAnimation::Width(item, size.x, animationDuration),
                                 &UIAnimation::Height(item, size.y, animationDuration)};
    for (UIAnimation* animation : animations) {
        animation->startDelay = startDelay;
        animation->style = UIAnimation::Style::EaseOut;
        animation->startOnFirstFrame = true;
        animation->OnAnimationFinished = [](Node& landed) { ObjPool::BackToPool(landed); };
        animation->Play();
    }
    if (!renewNumberAfterAnim) StartCoroutine(WaitThenSetNumberText(this, currentNum, animationDuration));
    if (!AudioId.empty()) StartCoroutine(SetOff(this, AudioId, startDelay, currentNum));
}

Routine AnimControl::SetOff(AnimControl* control, std::string audioId, float delay, int number) {
    co_await Seconds(delay);
    // Without a SoundManager only the sound is left out; the number is still set.
    if (SoundManager::Exists()) SoundManager::Instance()->Play(audioId);
    control->SetNumberText(number, true);
}

Routine AnimControl::WaitThenSetNumberText(AnimControl* control, int number, float waitTime) {
    co_await Seconds(waitTime);
    control->SetNumberText(number, true);
}

void AnimControl::SetNumberText(int currentNumer, bool playAnimation) {
    if (!numberText) return;
    // Starts from the number on show, as no count is stored here. From 5 to 8 it can roll, while
    // from 8 to 5 the text is replaced at once.
    const int from = ExtensionHelper::ToInt(numberText->GetText());
    if (playAnimation && from < currentNumer)
        StartCoroutine(RollNumber(numberText, from, currentNumer));
    else
        numberText->SetText(std::to_string(currentNumer));
}

}  // namespace Pellam

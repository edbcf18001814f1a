/*
 * Carries out a button's clicks, presses, fades and theme changes. A click goes through the
 * listeners in actionList, then the one-time actions; a press runs its own one-time actions and
 * starts the wait for a long press. Clicks, sound and punch need interactable to be true.
 */
#include "framework/ui/yq_button.h"

#include "engine/motion/tween.h"
#include "framework/core/extension_helper.h"
#include "framework/ui/anim_helper.h"
#include "framework/ui/sound_manager.h"

namespace Pellam {

COMPONENT(YQButton)

namespace {

constexpr float FadeSeconds = 0.2f;
constexpr float LongPressSeconds = 0.3f;

// As many as are waiting now; what they queue waits for the next time.
template <class Action, class... Args>
void RunOnce(std::deque<Action>& actions, const Args&... args) {
    // The count is taken at the start and each action leaves the queue before it runs, so one that
    // queues itself can't loop here. The check for empty covers an action that sets off another
    // round over the same queue.
    for (size_t left = actions.size(); left > 0 && !actions.empty(); --left) {
        const Action action = std::move(actions.front());
        actions.pop_front();
        if (action) action(args...);
    }
}

}  // namespace

void YQButton::Init() {
    AddDefaultListener();
    SkinWidget::Init();
}

void YQButton::AddDefaultListener() {
    actionList.push_back([this] {
        PlaySound();
        PlayAnim();
    });
}

void YQButton::AddListener(Action action) {
    if (action) actionList.push_back(std::move(action));
}

void YQButton::RemoveAllListeners() {
    actionList.clear();
    AddDefaultListener();
}

void YQButton::InvokeClick() {
    if (!interactable) return;
    // The size is read anew at each step, so a listener added during the click still runs in it.
    for (size_t i = 0; i < actionList.size(); ++i) {
        const Action action = actionList[i];  // it may remove itself
        action();
    }
    RunOnce(afterClick);
}

void YQButton::Enable(bool enabled) {
    interactable = enabled;
    CG().alpha = enabled ? 1 : 0.4f;
}

void YQButton::OnPointerDown(const PointerEvent& event) {
    RunOnce(pointerDown, event);
    isDown = true;
    // The number tells presses apart: if press 1 is released and press 2 begins 0.1 s after it,
    // the wait of press 1 ends with the button down but presses at 2, so it does nothing.
    StartCoroutine(WaitForLongPress(this, ++presses));
}

Routine YQButton::WaitForLongPress(YQButton* button, int press) {
    co_await Seconds(LongPressSeconds);
    if (button->isDown && press == button->presses) button->LongPress();
}

void YQButton::PlaySound() {
    if (interactable && !soundId.empty() && SoundManager::Exists()) SoundManager::Instance()->Play(soundId);
}

void YQButton::PlayAnim() {
    if (!interactable || !IsActive() || animType == AnimType::None) return;
    // With the default values it grows to 1.1 in 0.1 s and returns to 1 in another 0.1 s.
    Tweens::Scale(GetNode(), sclRatio, duration).SetEase(Ease::InBack).OnComplete([this] {
        Tweens::Scale(GetNode(), 1, duration);
    });
}

void YQButton::SetActive(bool show, bool playAnim) {
    Node& node = GetNode();
    if (!show) {
        if (!playAnim) return node.SetActive(false);
        if (!node.ActiveSelf()) return;
        CG();  // without one it would vanish at once
        return AnimHelper::AnimHideByFade(node, FadeSeconds);
    }
    const bool wasHiding = AnimHelper::StopHiding(node);
    if (!playAnim) {
        // The stopped fade may have left the button half transparent.
        if (wasHiding) CG().alpha = 1;
        node.SetActive(true);
    } else if (wasHiding) {
        Tweens::Fade(node, 1, FadeSeconds).SetRealTime();
    } else if (!node.ActiveSelf() || ExtensionHelper::IsEqual(CG().alpha, 0)) {
        // Also for a node that is active but fully transparent.
        AnimHelper::AnimShowByFade(node, 0, FadeSeconds);
    }
}

void YQButton::ThemeChanged(bool playAnim) {
    if (acceptChangeSkin) SkinWidget::ThemeChanged(playAnim);
}

void YQButton::RenewBySprite(const Sprite* sprite, bool playAnim) {
    if (Image* image = Bkg()) AnimHelper::ChangeSprite(*image, sprite, playAnim);
}

void YQButton::RenewByColor(const SkinElement&, bool) {
    if (Image* image = Bkg()) image->MarkChanged();
}

}  // namespace Pellam

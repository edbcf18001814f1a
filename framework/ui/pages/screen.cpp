/*
 * Takes a page through opening and closing, animates its appearance and holds popups back until
 * CheckPopup hands them over. Open and Close switch the page with SetActive, and Show and Hide
 * both end in Transition, which stops the previous motion, picks the animation and leaves the page
 * visible or not. An animated hide turns the page invisible only when the animation has finished.
 */
#include "framework/ui/pages/screen.h"

#include "framework/core/reports/log.h"

namespace Pellam {

COMPONENT(Screen)

void Screen::Open(const PageData& data) {
    Guard(Id(), [&] { DealBeforeOpen(data); });
    if (IsClosing()) return;  // it has sent the player elsewhere
    SetActive(true, true);
    Guard(Id(), [&] { AfterOpen(); });
}

void Screen::Close() {
    DealBeforeClose();
    SetActive(false, IsActive);
    Guard(Id(), [&] { AfterClose(); });
}

// ---- transitions

void Screen::Transition(bool show, const TransitionInfo& info, bool anim) {
    // Has to come first: a hide still under way would end in SetVisibility(false) and blank a page
    // that is being shown again.
    StopMotion();
    // A zoom that was cut short leaves the scale somewhere in between.
    RectT().SetLocalScale(1);
    // A swipe out leaves the page at -width. The hide transition is looked at too, because the
    // page may come back with a fade and would then stay beside the screen.
    if (info.animationType == ScreenTransition::Swipe ||
        hideTransition.animationType == ScreenTransition::Swipe)
        RectT().SetAnchoredPosition({0, RectT().AnchoredPosition().y});

    const ScreenTransition type = info.animate && anim ? info.animationType : ScreenTransition::None;
    const float width = RectT().Size().x, duration = info.animationDuration;
    if (type == ScreenTransition::None) {
        SetVisibility(show);
    } else {
        // Visible before the motion starts, since an earlier fade or zoom has left alpha at 0 and
        // a swipe doesn't change it.
        SetVisibility(true);
        // A swipe runs to the left both ways: at a width of 750 the page enters from 750 to 0 and
        // leaves from 0 to -750.
        if (type == ScreenTransition::Zoom)
            ZoomAnim(show, duration);
        else if (type == ScreenTransition::Fade)
            Animate(UIAnimation::Alpha(RectT(), show ? 0 : 1, show ? 1 : 0, duration), show, info);
        else
            Animate(UIAnimation::PositionX(RectT(), show ? width : 0, show ? 0 : -width, duration), show,
                    info);
    }
    // Raised once the motion has been started, not when it ends.
    info.onTransition();
}

void Screen::SetVisibility(bool isVisible) {
    CanvasGroup().alpha = isVisible ? 1 : 0;
    if (!isVisible) AfterHide();
}

void Screen::Animate(UIAnimation& started, bool show, const TransitionInfo& info) {
    // Kept so that StopMotion can end it early.
    animation = started;
    started.style = info.animationStyle;
    started.animationCurve = info.animationCurve;
    started.startOnFirstFrame = true;
    started.OnAnimationFinished = [this, show](Node&) {
        if (!show) SetVisibility(false);
    };
    started.Play();
}

void Screen::ZoomAnim(bool show, float duration) {
    // Leaving takes fixed times and ignores duration. The fade ends at 0.2 s, before the scale at
    // 0.25 s, and it is the fade that makes the page invisible.
    if (!show) {
        tweens.push_back(Tweens::Scale(RectT(), 0, 0.25f).SetEase(Ease::OutCirc));
        tweens.push_back(Tweens::Fade(RectT(), 0, 0.2f).SetEase(Ease::OutCirc).OnComplete([this] {
            SetVisibility(false);
        }));
        return;
    }
    CanvasGroup().alpha = 0;
    RectT().SetLocalScale(0.3f);
    tweens.push_back(Tweens::Fade(RectT(), 1, duration));
    // Overshoots to 1.05 and then settles at 1, so with a duration of 0.5 the whole takes 0.7 s.
    tweens.push_back(
        Tweens::Scale(RectT(), 1.05f, duration).SetEase(Ease::OutCirc).SetRealTime().OnComplete([this] {
            tweens.push_back(Tweens::Scale(RectT(), 1, 0.2f).SetEase(Ease::InOutQuad));
        }));
}

void Screen::StopMotion() {
    for (Tween& tween : tweens) tween.Kill();
    tweens.clear();
    if (animation) animation->DestroyAnimation();
}

// ---- attached popups

void Screen::AttachPopup(const PopupExecuteInfo& info) {
    // An id that isn't registered passes here and is refused later by Enqueue.
    if (const Popup* popup = PopupManager::Instance().GetPopupById(info.PopupId)) popup->CheckData(info.Data);
    for (const PopupExecuteInfo& waiting : _WaitPopups)
        if (waiting.PopupId == info.PopupId)
            return Log::Error(_LogTag(), "不可重复添加弹窗[" + info.PopupId + "]");
    _WaitPopups.push_back(info);
}

void Screen::DetachPopup(const std::string& popupId) {
    std::erase_if(_WaitPopups, [&](const auto& info) { return info.PopupId == popupId; });
}

bool Screen::CheckPopup() {
    if (_WaitPopups.empty()) {
        Log::Debug(_LogTag(), "没有待处理的弹窗");
        return false;
    }
    Log::Info(_LogTag(), "待处理的弹窗数量:{0}", _WaitPopups.size());
    // The list is emptied before the first Enqueue, which may open a popup at once; whatever gets
    // attached meanwhile waits for the next call instead of disturbing this loop.
    for (const PopupExecuteInfo& info : std::exchange(_WaitPopups, {}))
        PopupManager::Instance().Enqueue(info.PopupId, info.AfterClosed, info.Data);
    return true;
}

}  // namespace Pellam

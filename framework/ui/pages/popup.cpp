/*
 * Runs a popup from opening to closing, with the tweens that bring it in and out. Open clears what
 * an earlier hide left, prepares the page and shows it; Close starts the hide and hands AfterClose
 * the step that tells the requester, without waiting for the animation. Tweens are kept in motion,
 * so a new show or hide can stop them first.
 */
#include "framework/ui/pages/popup.h"

#include "engine/input/keys.h"
#include "engine/scene/scene.h"

namespace Pellam {

COMPONENT(Popup)

void Popup::OnCreate() {
    if (closeButton) {
        closeButton->AddListener([this] { CloseButtonClick(); });
        // Put in front, so the back key tries the close button before the other ways out.
        waysOut.insert(waysOut.begin(), *closeButton);
    }
    if (!animContainer) return;
    // Read before the popup's own tweens move or scale the container; UndoHide returns to these
    // values.
    restScale = animContainer->LocalScale();
    restPosition = animContainer->AnchoredPosition();
}

void Popup::OnFrame() {
    if (Keys::BackWentDown()) GoBack();
}

// As a finger would: what lies beneath another popup, or takes no touches now, stays.
void Popup::GoBack() {
    for (const auto& button : waysOut) {
        const Vec2 middle = button->RectT().LocalToWorld(button->RectT().LocalRect().Center());
        // A button counts if a touch at its middle would reach it; a covered one is passed over
        // for the next.
        if (Pointer::ListenerAt(middle) != button.Get()) continue;
        Keys::TakeBack();
        return button->InvokeClick();
    }
}

void Popup::Open(const PageData& inData, PopupClosed closed) {
    callback = std::move(closed);
    openedWith = inData;
    UndoHide();
    // A fading popup reopened during its hide keeps its present alpha and fades in from there,
    // without a jump to 0.
    if (animType != AnimType::Fade)
        CanvasGroup().alpha = 1;
    else if (!IsActive)
        CanvasGroup().alpha = 0;
    if (maskLayer) maskLayer->SetActive(true);
    DealBeforeOpen(inData);
    if (!IsClosing()) SetActive(true, true);  // it may have found nothing to show
}

void Popup::Close(bool cancelled, const PageData& outData) {
    DealBeforeClose();
    // A popup that closes itself in BeforeOpen while not yet active has nothing to animate, so its
    // hide ends at once.
    SetActive(false, IsActive);
    if (!AfterClose) return;
    // The callback is copied, so a reopening that replaces it can't change who is told of this
    // closing.
    AfterClose([closed = callback, cancelled, outData] {
        if (closed) closed(cancelled, outData);
    });
}

void Popup::Show(bool anim) {
    if (!anim) {
        // Must be tested before UndoHide, which clears the flag.
        if (hidden) CanvasGroup().alpha = 1;
        return UndoHide();
    }
    StopMotion();
    switch (animType) {
        case AnimType::Zoom:
            return ZoomIn();
        case AnimType::Fade:
            Move(Tweens::Fade(RectT(), 1, animIn1)).SetEase(Ease::Linear);
            return;
        case AnimType::Fall:
            return FallIn();
        case AnimType::None:
        case AnimType::slide:
            return;
    }
}

void Popup::ZoomIn() {
    CanvasGroup().alpha = 0;
    Move(Tweens::Fade(RectT(), 1, animDuration));
    // By default grows from 0.3 to 1.05 in 0.25 seconds, then settles to 1 in another 0.2.
    animContainer->SetLocalScale(minRatio);
    Move(Tweens::Scale(*animContainer, maxRatio, animIn1))
        .SetEase(animInEase1)
        .SetRealTime()
        .OnComplete([this] { Move(Tweens::Scale(*animContainer, 1, animIn2)).SetEase(animInEase2); });
}

void Popup::FallIn() {
    CanvasGroup().alpha = 0;
    Move(Tweens::Fade(RectT(), 1, animDuration));
    // Starts one screen height above its resting place.
    animContainer->SetAnchoredPosition(restPosition + Vec2{0, ScreenSize.y});
    Move(Tweens::MoveAnchored(*animContainer, restPosition, 0.6f)).SetEase(Ease::OutBack, 0.8f);
}

void Popup::Hide(bool anim) {
    if (!anim) return AfterHide();
    StopMotion();
    hidden = true;
    const auto end = [this] { AfterHide(); };
    switch (animOutType) {
        case AnimType::Fade:
            Move(Tweens::Fade(RectT(), 0, animOut1)).OnComplete(end);
            break;
        case AnimType::Zoom:
            Move(Tweens::Fade(RectT(), 0, animOut2)).SetEase(Ease::OutCirc);
            // The end hangs on the scaling, by default 0.25 seconds against 0.2 for the fade, so
            // the node stays on until both are through.
            Move(Tweens::Scale(*animContainer, 0, animOut1)).SetEase(Ease::OutCirc).OnComplete(end);
            break;
        case AnimType::slide:
            Move(Tweens::Fade(RectT(), 0, 0.3f));
            Move(Tweens::MoveAnchoredY(*animContainer, 200, 0.3f)).OnComplete(end);
            break;
        case AnimType::None:
        case AnimType::Fall:
            end();
    }
}

void Popup::UndoHide() {
    if (!std::exchange(hidden, false)) return;
    // Comes first, or a running tween would overwrite the values restored below.
    StopMotion();
    if (!animContainer) return;
    if (animOutType == AnimType::Zoom) animContainer->SetLocalScale(restScale);
    // A fall cut short by closing leaves the container partway, so its position is restored
    // whatever the way out was.
    if (animOutType == AnimType::slide || animType == AnimType::Fall)
        animContainer->SetAnchoredPosition(restPosition);
}

void Popup::StopMotion() {
    for (Tween& tween : motion) tween.Kill();
    motion.clear();
}

Tween& Popup::Move(Tween tween) {
    // The reference holds until the next Move, which may reallocate the vector; set the tween up
    // in the same statement.
    return motion.emplace_back(std::move(tween));
}

}  // namespace Pellam

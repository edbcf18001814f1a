#include "framework/ui/pages/popup.h"

#include "engine/scene/scene.h"

namespace Pellam {

void Popup::OnCreate() {
    if (closeButton) closeButton->AddListener([this] { CloseButtonClick(); });
    if (animContainer) restScale = animContainer->LocalScale();
    restPosition = RectT().AnchoredPosition();
    if (animType == AnimType::Fade) CanvasGroup().alpha = 0;
}

void Popup::Open(const Args& inData, PopupClosed closed) {
    callback = std::move(closed);
    if (maskLayer) maskLayer->SetActive(true);
    DealBeforeOpen(inData);
    if (!IsClosing()) SetActive(true, true);  // it may have found nothing to show
}

void Popup::Close(bool cancelled, const Args& outData) {
    DealBeforeClose();
    SetActive(false, IsActive);
    if (!AfterClose) return;
    AfterClose([closed = callback, cancelled, outData] {
        if (closed) closed(cancelled, outData);
    });
}

void Popup::Show(bool anim) {
    if (!anim && !leaving) return;
    StopMotion();
    RestoreLook();
    if (!anim) {
        CanvasGroup().alpha = 1;
    } else if (animType == AnimType::Zoom) {
        ZoomIn();
    } else if (animType == AnimType::Fade) {
        Move(Tweens::Fade(RectT(), 1, animIn1)).SetEase(Ease::Linear);
    } else {
        CanvasGroup().alpha = 1;
        if (animType == AnimType::Fall) FallIn();
    }
}

void Popup::ZoomIn() {
    CanvasGroup().alpha = 0;
    Move(Tweens::Fade(RectT(), 1, animDuration));
    animContainer->SetLocalScale(minRatio);
    Move(Tweens::Scale(*animContainer, maxRatio, animIn1))
        .SetEase(animInEase1)
        .SetRealTime()
        .OnComplete([this] { Move(Tweens::Scale(*animContainer, 1, animIn2)).SetEase(animInEase2); });
}

void Popup::FallIn() {
    RectT().SetAnchoredPosition(restPosition + Vec2{0, ScreenSize.y});
    Move(Tweens::MoveAnchored(RectT(), restPosition, 1));
}

void Popup::Hide(bool anim) {
    if (!anim) return AfterHide();
    StopMotion();
    leaving = true;
    switch (animOutType) {
        case AnimType::Fade:
            Move(Tweens::Fade(RectT(), 0, animOut1)).OnComplete([this] { AfterHide(); });
            break;
        case AnimType::Zoom:
            Move(Tweens::Fade(RectT(), 0, animOut2)).SetEase(Ease::OutCirc);
            Move(Tweens::Scale(*animContainer, 0, animOut1)).SetEase(Ease::OutCirc).OnComplete([this] {
                AfterHide();
            });
            break;
        case AnimType::slide:
            Move(Tweens::MoveAnchoredY(*animContainer, 200, 0.3f)).OnComplete([this] {
                AfterHide();
                RestoreLook();
            });
            break;
        case AnimType::None:
        case AnimType::Fall:
            AfterHide();
    }
}

void Popup::StopMotion() {
    for (Tween& tween : motion) tween.Kill();
    motion.clear();
    leaving = false;
}

// What a hide has changed and a show of another kind would leave as it is.
void Popup::RestoreLook() {
    RectT().SetAnchoredPosition(restPosition);
    if (!animContainer) return;
    if (animOutType == AnimType::Zoom) animContainer->SetLocalScale(restScale);
    if (animOutType == AnimType::slide)
        animContainer->SetAnchoredPosition({animContainer->AnchoredPosition().x, 0});
}

Tween& Popup::Move(Tween tween) {
    return motion.emplace_back(std::move(tween));
}

}  // namespace Pellam

#pragma once

#include <functional>
#include <vector>

#include "engine/motion/tween.h"
#include "framework/ui/pages/page_base.h"
#include "framework/ui/yq_button.h"

namespace Pellam {

NAMED_ENUM(AnimType, None, Fade, Zoom, Fall, slide)

// A page over the current screen. The popup manager opens it; it closes itself, and tells whoever asked for
// it how that went.
class Popup : public PageBase {
public:
    // While this popup is open …
    virtual bool HideActiveScreen() const { return false; }     // … the screen behind it isn't drawn
    virtual bool BlockInQueue() const { return true; }          // … the popup queue starts nothing
    virtual bool EnableRepeatInQueue() const { return false; }  // … it can be asked for again
    virtual void WhenOpenFailed(const PageData&) {}             // … and somebody tried to open it
    virtual void CloseButtonClick() { Close(true); }

    void Open(const PageData& inData, PopupClosed closed);  // only for the popup manager
    void Close(bool cancelled, const PageData& outData = {});
    const PageData& OpenedWith() const { return openedWith; }

    Engine::CanvasGroup& AnimContainerCg() const { return animContainer->GetOrAdd<Engine::CanvasGroup>(); }
    void SetAnimContainerInterable(bool enabled) { AnimContainerCg().interactable = enabled; }

    // The manager's part of closing: takes the step that tells the requester.
    std::function<void(const std::function<void()>&)> AfterClose;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void Show(bool anim) override;
    void Hide(bool anim) override;

    float animDuration = 0.2f, maxRatio = 1.05f, minRatio = 0.3f;
    float animIn1 = 0.25f, animIn2 = 0.2f, animOut1 = 0.25f, animOut2 = 0.2f;
    Ease animInEase1 = Ease::OutCirc, animInEase2 = Ease::InOutQuad;
    AnimType animType = AnimType::Zoom, animOutType = AnimType::Zoom;
    OptionalHandle<Node> animContainer, maskLayer;
    OptionalHandle<YQButton> closeButton;

private:
    void GoBack();
    void ZoomIn();
    void FallIn();
    void UndoHide();
    void StopMotion();
    Tween& Move(Tween tween);

    // What the back key presses when there is no close button, or none that can be touched: the way out that
    // takes, spends and gives up nothing.
    std::vector<Handle<YQButton>> waysOut;
    PopupClosed callback;
    PageData openedWith;
    std::vector<Tween> motion;
    bool hidden = false;      // with an animation, whose traces are still there
    Vec3 restScale{1, 1, 1};  // of the content, as its template has it
    Vec2 restPosition;
    TEMPLATE_FIELDS(Popup, PageBase, animDuration, maxRatio, minRatio, animIn1, animIn2, animOut1, animOut2,
                    animInEase1, animInEase2, animType, animOutType, animContainer, maskLayer, closeButton,
                    waysOut)
};

template <class Input>
using PopupWith = PageWith<Popup, Input>;

}  // namespace Pellam

#pragma once

#include <vector>

#include "engine/basics/event.h"
#include "engine/motion/tween.h"
#include "framework/core/behaviour/ui_animation.h"
#include "framework/ui/pages/popup_manager.h"

namespace Pellam {

NAMED_ENUM(ScreenTransition, Fade, Swipe, Zoom, None)

// A full-screen page; one is current at a time. Popups can be attached to it: they wait until it asks the
// popup queue to show them.
class Screen : public PageBase {
public:
    struct TransitionInfo {
        using Type = ScreenTransition;

        bool animate = false;
        Type animationType = Type::None;
        float animationDuration = 0.5f;
        UIAnimation::Style animationStyle = UIAnimation::Style::EaseOut;
        AnimationCurve animationCurve;  // of the style Custom
        Event<> onTransition;

        void BindFields(FieldBinder& binder) {
            binder.All("animate, animationType, animationDuration, animationStyle, animationCurve", animate,
                       animationType, animationDuration, animationStyle, animationCurve);
        }
    };

    virtual bool AutoCheckAfterAttach() const { return true; }
    virtual void AfterOpen() {}
    virtual void AfterClose() {}

    ScreenTransition AnimationType() const { return showTransition.animationType; }
    void SetAnimationType(ScreenTransition type) { showTransition.animationType = type; }

    void Open(const PageData& data);
    void Close();

    void AttachPopup(const PopupExecuteInfo& info);
    void DetachPopup(const std::string& popupId);
    // Hands the attached popups to the queue and answers whether there were any.
    bool CheckPopup();

protected:
    void Show(bool anim) override { Transition(true, showTransition, anim); }
    void Hide(bool anim) override { Transition(false, hideTransition, anim); }

    TransitionInfo showTransition, hideTransition;

private:
    void Transition(bool show, const TransitionInfo& info, bool anim);
    void SetVisibility(bool isVisible);
    void Animate(UIAnimation& animation, bool show, const TransitionInfo& info);
    void ZoomAnim(bool show, float duration);
    void StopMotion();

    std::vector<PopupExecuteInfo> _WaitPopups;
    std::vector<Tween> tweens;
    Handle<UIAnimation> animation;
    TEMPLATE_FIELDS(Screen, PageBase, showTransition, hideTransition)
};

template <class Input>
using ScreenWith = PageWith<Screen, Input>;

}  // namespace Pellam

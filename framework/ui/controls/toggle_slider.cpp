/*
 * Switches between on and off by a tap on the background or by a press on the track. Pointer
 * events go through UpdateHandlePosition, and both ways reach SetToggle, which stores the state,
 * reports it and then places or slides the handle. OnFrame derives the look from the handle's
 * position while it is held or sliding.
 */
#include "framework/ui/controls/toggle_slider.h"

#include "framework/core/reports/log.h"

namespace Pellam {

COMPONENT(ToggleSlider)
COMPONENT(ToggleSliderHandle)

void ToggleSlider::OnStart() {
    backgroundButton->AddListener([this] { ChangeStatus(); });
}

void ToggleSlider::OnFrame() {
    if (!isHandleMoving && !isHandleAnimating) return;
    const float width = handleSlideArea->Size().x;
    // The position counts from the middle of the track: with a width of 100, -50 gives 0 and 50
    // gives 1.
    SetUI((handle->AnchoredPosition().x + width / 2) / width);
}

void ToggleSlider::OnPointerDown(const PointerEvent& event) {
    isHandleMoving = true;
    UpdateHandlePosition(event.position, false);
}

void ToggleSlider::OnPointerUp(const PointerEvent& event) {
    isHandleMoving = false;
    UpdateHandlePosition(event.position, true);
}

void ToggleSlider::UpdateHandlePosition(Vec2 screenPosition, bool dragEnded) {
    const float half = handleSlideArea->Size().x / 2;
    const float x = std::clamp(handleSlideArea->WorldToLocal(screenPosition).x, -half, half);
    if (!dragEnded && handleFollowsMouse)
        handle->SetAnchoredPosition({x, 0});
    else if (IsOn != (x > 0))
        SetToggle(x > 0, true);
}

void ToggleSlider::ChangeStatus() {
    Log::Info(TypeName, "状态变为:{0}", IsOn ? "False" : "True");
    SetToggle(!IsOn, true);
}

void ToggleSlider::SetToggle(bool on, bool animate) {
    IsOn = on;
    // The listener runs before the handle moves, with IsOn already set.
    if (OnValueChanged) OnValueChanged(on);
    const float end = handleSlideArea->Size().x * (on ? 0.5f : -0.5f);
    if (!animate || handleAnimSpeed <= 0) {
        handle->SetAnchoredPosition({end, 0});
        return SetUI(on ? 1 : 0);
    }
    UIAnimation& slide = UIAnimation::PositionX(*handle, end, handleAnimSpeed);
    slide.style = UIAnimation::Style::EaseOut;
    slide.OnAnimationFinished = [this, on](Node&) {
        isHandleAnimating = false;
        // Sets the final look directly, so it does not depend on the handle's computed position
        // being exactly 1.
        SetUI(on ? 1 : 0);
    };
    isHandleAnimating = true;
    slide.Play();
}

void ToggleSlider::SetUI(float t) {
    const bool on = t == 1;
    handleOnBackground->SetActive(on);
    handleOffBackground->SetActive(!on);
    backgroundImage->SetColor(on ? onColor : offColor);
}

}  // namespace Pellam

#pragma once

#include <functional>

#include "engine/widgets/image.h"
#include "framework/core/behaviour/ui_animation.h"
#include "framework/ui/yq_button.h"

namespace Pellam {

// A switch whose handle slides in a track: by a tap, or pressed and drawn to a side.
class ToggleSlider final : public UIBaseBehaviour, public PointerListener, public DragListener {
public:
    bool IsOn = false;
    std::function<void(bool)> OnValueChanged;

    void ChangeStatus();
    void SetToggle(bool on, bool animate);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override { UpdateHandlePosition(event.position, false); }
    void OnPointerUp(const PointerEvent& event) override;

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    void UpdateHandlePosition(Vec2 screenPosition, bool dragEnded);
    void SetUI(float t);

    Handle<Node> handle, handleSlideArea;
    Handle<YQButton> backgroundButton;
    Handle<Node> handleOnBackground, handleOffBackground;
    Handle<Image> backgroundImage;
    Color onColor{0.1563f, 0.7266f, 0.5508f}, offColor{0.5117f, 0.5117f, 0.5117f};
    float handleAnimSpeed = 0;        // seconds
    bool handleFollowsMouse = false;  // while it is pressed; else it jumps to the touched side
    bool isHandleMoving = false, isHandleAnimating = false;
    TEMPLATE_FIELDS(ToggleSlider, UIBaseBehaviour, handle, handleSlideArea, backgroundButton,
                    handleOnBackground, handleOffBackground, backgroundImage, onColor, offColor,
                    handleAnimSpeed, handleFollowsMouse)
};

// On the handle: keeps its drags from what lies behind the switch.
class ToggleSliderHandle final : public BaseBehaviour, public DragListener {
public:
    void OnDrag(const PointerEvent&) override {}
    TEMPLATE_FIELDS(ToggleSliderHandle, BaseBehaviour)
};

}  // namespace Pellam

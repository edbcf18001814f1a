/*
 * Declares the clickable widget that other controls build on, with its listeners, one-time
 * actions, look and sound. Pointer events enter by the OnPointer methods; a click ends in
 * InvokeClick, which other code may also call directly. Whoever overrides OnPointerDown without
 * calling this one, as CardBaseItem does, gives up the press actions and the long press.
 */
#pragma once

#include <deque>
#include <functional>

#include "engine/input/pointer.h"
#include "engine/widgets/image.h"
#include "framework/ui/skin_widget.h"
#include "framework/ui/yq_text.h"

namespace Pellam {

NAMED_ENUM(ButtonAnimType, None, Zoom)

// The button: a click sounds, punches and runs the listeners in the order they were added.
class YQButton : public SkinWidget, public PointerListener {
public:
    using Action = std::function<void()>;
    using PointerAction = std::function<void(const PointerEvent&)>;
    using AnimType = ButtonAnimType;
    static constexpr const char* DefaultId = "btn-click";

    // An empty action is dropped.
    void AddListener(Action action);
    void RemoveAllListeners();  // sound and punch stay
    // Once, at the next click or press.
    void AddActionAfterClick(Action action) { afterClick.push_back(std::move(action)); }
    void AddActionWhenPointerDown(PointerAction action) { pointerDown.push_back(std::move(action)); }
    // Does nothing while the button is not interactable; the one-time actions then stay queued.
    void InvokeClick();

    void OnPointerClick(const PointerEvent&) override { InvokeClick(); }
    void OnPointerDown(const PointerEvent& event) override;
    // A release before 0.3 s thereby calls off the long press.
    void OnPointerUp(const PointerEvent&) override { isDown = false; }
    // Held for 0.3 s.
    virtual void LongPress() {}

    virtual void SetActive(bool show, bool playAnim);
    bool ActiviSelf() const { return GetNode().ActiveSelf(); }

    bool Interactable() const { return interactable; }
    // Unlike Enable, leaves the button's transparency as it is.
    void SetInteractable(bool value) { interactable = value; }
    void Enable(bool enabled);  // pales while it can't be used
    AnimType AnimationType() const { return animType; }
    void SetAnimationType(AnimType value) { animType = value; }
    bool IsDown() const { return isDown; }
    YQText* Text() const { return buttonText.Get(); }
    // What takes the theme's picture: the authored image, else its own.
    Image* Bkg() const { return backgroundImage ? backgroundImage.Get() : GetNode().Get<Image>(); }
    Engine::CanvasGroup& CG() const { return CanvasGroup(); }

    void PlaySound();
    void PlayAnim();

protected:
    void Init() override;
    void ThemeChanged(bool playAnim) override;
    void RenewBySprite(const Sprite* sprite, bool playAnim) override;
    void RenewByColor(const SkinElement& skinElement, bool playAnim) override;

    bool interactable = true;
    // When false, a theme change leaves the button's look alone.
    bool acceptChangeSkin = true;
    std::string soundId = DefaultId;
    AnimType animType = AnimType::Zoom;
    float sclRatio = 1.1f;
    float duration = 0.1f;

private:
    void AddDefaultListener();
    static Routine WaitForLongPress(YQButton* button, int press);

    // Empty where the template names none; Bkg then falls back on the node's own image.
    OptionalHandle<Image> backgroundImage;
    OptionalHandle<YQText> buttonText;
    // These run at each click, while the two queues below empty as they run.
    std::vector<Action> actionList;
    std::deque<Action> afterClick;
    std::deque<PointerAction> pointerDown;
    bool isDown = false;
    // Grows with each press, so an old wait can tell that it is out of date.
    int presses = 0;
    TEMPLATE_FIELDS(YQButton, SkinWidget, interactable, acceptChangeSkin, soundId, animType, sclRatio,
                    duration, backgroundImage, buttonText)
};

}  // namespace Pellam

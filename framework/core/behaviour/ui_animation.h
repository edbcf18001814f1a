#pragma once

#include "engine/motion/animation_curve.h"
#include "engine/scene/canvas_group.h"
#include "engine/scene/graphic.h"
#include "framework/core/behaviour/base_behaviour.h"

namespace Pellam {

NAMED_ENUM(UIAnimationType, PositionX, PositionY, ScaleX, ScaleY, RotationZ, Width, Height, Color, Alpha)
NAMED_ENUM(UIAnimationLoop, None, Repeat, Reverse)
NAMED_ENUM(UIAnimationStyle, Linear, EaseIn, EaseOut, Custom)

// Takes one property of its node from one value to another. Those in templates stay on their node; those made
// by code are set up on what the factory returns, then played, and remove themselves at their end:
//     UIAnimation::Alpha(GetNode(), 0, 0.3f).Play();
// A node has one such animation a property: asking again returns the one under way with all that was set on
// it, its end callback included. It stands still while its node is inactive.
class UIAnimation final : public BaseBehaviour {
public:
    using Type = UIAnimationType;
    using LoopType = UIAnimationLoop;
    using Style = UIAnimationStyle;

    std::string id;  // those of one node with the same id are played together
    Type type = Type::PositionX;
    LoopType loopType = LoopType::None;
    Style style = Style::Linear;
    float duration = 0;
    float startDelay = 0;
    bool startOnFirstFrame = false;  // shows the start value at once, before any delay
    bool useCurrentFrom = false;
    bool playOnStart = false;
    AnimationCurve animationCurve;  // of the style Custom
    float fromValue = 0, toValue = 0;
    Engine::Color fromColor, toColor;
    std::function<void(Node&)> OnAnimationFinished;

    void Play();
    void Stop() { isPlaying = false; }  // a start that is still delayed comes all the same
    bool IsPlaying() const { return isPlaying; }
    void DestroyAnimation();

    static void PlayAllById(const Node& node, const std::string& id);
    static void StopAllById(const Node& node, const std::string& id);
    static std::vector<UIAnimation*> GetAnimationsById(const Node& node, const std::string& id);
    static UIAnimation* GetAnimation(const Node& node, Type type);
    static void DestroyAllAnimations(const Node& node);

    // From the current value, or from a given one. Not yet started.
    static UIAnimation& CreateAnimation(Type type, Node& node, float to, float duration);
    static UIAnimation& CreateAnimation(Type type, Node& node, float from, float to, float duration);

#define ANIMATION_OF(Property)                                                       \
    static UIAnimation& Property(Node& node, float to, float duration) {             \
        return CreateAnimation(Type::Property, node, to, duration);                  \
    }                                                                                \
    static UIAnimation& Property(Node& node, float from, float to, float duration) { \
        return CreateAnimation(Type::Property, node, from, to, duration);            \
    }
    ANIMATION_OF(PositionX)
    ANIMATION_OF(PositionY)
    ANIMATION_OF(ScaleX)
    ANIMATION_OF(ScaleY)
    ANIMATION_OF(RotationZ)
    ANIMATION_OF(Width)
    ANIMATION_OF(Height)
    ANIMATION_OF(Alpha)
#undef ANIMATION_OF
    static UIAnimation& Color(Graphic& graphic, Engine::Color to, float duration);
    static UIAnimation& Color(Graphic& graphic, Engine::Color from, Engine::Color to, float duration);

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    static UIAnimation& CreateUIAnimation(Node& node, Type type, float duration, bool useCurrentFrom);
    static Routine PlayAnimationAfterDelay(Handle<UIAnimation> animation, float delay);
    bool FindTarget();
    void SetFromValue();
    void PlayAnimation();
    void UpdateAnimation(float time);
    float GetLerpT(float time) const;
    float GetValue() const;
    void SetValue(float value);
    void EndRun();

    bool isPlaying = false, destroyOnFinish = false;
    float elapsedTime = 0;
    Handle<Graphic> graphic;
    Handle<CanvasGroup> canvasGroup;
    TEMPLATE_FIELDS(UIAnimation, BaseBehaviour, id, type, loopType, style, duration, startDelay,
                    startOnFirstFrame, useCurrentFrom, playOnStart, animationCurve, fromValue, toValue,
                    fromColor, toColor)
};

}  // namespace Pellam

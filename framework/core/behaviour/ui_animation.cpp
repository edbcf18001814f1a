/*
 * Moves one property of a node from a start to an end value, frame by frame. Play finds the
 * component to write to, settles the start value and begins the run, at once or after a delay;
 * OnFrame then adds up game time, turns it into a progress by the style and writes the blended
 * value. EndRun either closes the run or calls Play for the next lap. The static functions find
 * animations on a node or set them up, and those they set up wait for Play.
 */
#include "framework/core/behaviour/ui_animation.h"

#include <algorithm>

#include "engine/basics/console.h"
#include "engine/scene/game_time.h"

namespace Pellam {

COMPONENT(UIAnimation)

void UIAnimation::Play() {
    // This comes first because the lines below reach through the handles that FindTarget fills.
    if (!FindTarget()) return;
    // The start value is read now, not after the delay. If something else moves the node during
    // the delay, the run still begins at the value read here.
    if (useCurrentFrom) SetFromValue();
    // With a duration of 0 this already shows the end value, as GetLerpT then returns 1.
    if (startOnFirstFrame) UpdateAnimation(0);
    if (startDelay > 0)
        StartCoroutine(PlayAnimationAfterDelay(this, startDelay));
    else
        PlayAnimation();
}

// A colour needs a graphic that is already there, so its absence stops Play. A missing canvas
// group is added instead, and the other types work on the node itself.
bool UIAnimation::FindTarget() {
    if (type == Type::Color) {
        graphic = GetNode().Get<Graphic>();
        if (!graphic) Console::Error(Fmt("[UIAnimation] {0}: {1} has no graphic", type, GetNode().name));
        return static_cast<bool>(graphic);
    }
    if (type == Type::Alpha) {
        canvasGroup = GetNode().Get<CanvasGroup>();
        if (!canvasGroup) {
            canvasGroup = GetNode().Add<CanvasGroup>();
            // Only a group added here lets touches through; one that was there keeps its setting.
            canvasGroup->blocksRaycasts = false;
        }
    }
    return true;
}

void UIAnimation::SetFromValue() {
    if (type == Type::Color)
        fromColor = graphic->GetColor();
    else
        fromValue = GetValue();
}

Routine UIAnimation::PlayAnimationAfterDelay(Handle<UIAnimation> animation, float delay) {
    co_await Seconds(delay);
    animation->PlayAnimation();
}

// Only this sets `isPlaying`, so during a first delay IsPlaying still says no. Code that waits for
// the end by IsPlaying needs a `startDelay` of 0.
void UIAnimation::PlayAnimation() {
    elapsedTime = 0;
    isPlaying = true;
}

void UIAnimation::OnStart() {
    if (playOnStart) Play();
}

void UIAnimation::OnFrame() {
    if (!isPlaying) return;
    elapsedTime += GameTime::Frame();
    // Written before the end is checked, so that the last frame, whose time may lie past
    // `duration`, still shows the end of the run.
    UpdateAnimation(elapsedTime);
    if (elapsedTime >= duration) EndRun();
}

void UIAnimation::EndRun() {
    isPlaying = false;
    if (loopType == LoopType::None) {
        // The callback and the node are fetched first because this component may be gone after
        // DestroyAnimation. Nothing after that call may touch a member.
        const auto finished = OnAnimationFinished;
        Node& node = GetNode();
        if (destroyOnFinish) DestroyAnimation();
        if (finished) finished(node);
        return;
    }
    if (loopType == LoopType::Reverse) {
        // A run from 0 to 10 is followed by one from 10 to 0. Left on, `useCurrentFrom` would let
        // Play replace the swapped start value.
        useCurrentFrom = false;
        std::swap(fromValue, toValue);
        std::swap(fromColor, toColor);
    }
    // Each lap passes through Play as a whole, so `startDelay` is waited for again before it.
    Play();
}

void UIAnimation::DestroyAnimation() {
    GetNode().Remove(*this);
}

// ---- values

void UIAnimation::UpdateAnimation(float time) {
    const float t = GetLerpT(time);
    // A custom curve may leave the range from 0 to 1. Colours are held between their two ends,
    // while numbers get the curve's value as it is.
    if (type == Type::Color)
        graphic->SetColor(Lerp(fromColor, toColor, std::clamp(t, 0.f, 1.f)));
    else
        SetValue(Lerp(fromValue, toValue, t));
}

float UIAnimation::GetLerpT(float time) const {
    // Caps the progress at 1 and keeps a duration of 0 out of the division.
    const float t = time < duration ? time / duration : 1;
    switch (style) {
        case Style::EaseIn:
            // Half way, at 0.5, this gives 0.125 and EaseOut gives 0.875.
            return t * t * t;
        case Style::EaseOut:
            return 1 - (1 - t) * (1 - t) * (1 - t);
        case Style::Custom:
            return animationCurve.Evaluate(t);
        default:
            return t;
    }
}

float UIAnimation::GetValue() const {
    const Node& node = GetNode();
    switch (type) {
        case Type::PositionX:
            return node.AnchoredPosition().x;
        case Type::PositionY:
            return node.AnchoredPosition().y;
        case Type::ScaleX:
            return node.LocalScale().x;
        case Type::ScaleY:
            return node.LocalScale().y;
        case Type::RotationZ:
            return node.LocalEuler().z;
        case Type::Width:
            return node.SizeDelta().x;
        case Type::Height:
            return node.SizeDelta().y;
        case Type::Alpha:
            return canvasGroup->alpha;
        default:
            return 0;
    }
}

void UIAnimation::SetValue(float value) {
    Node& node = GetNode();
    // The setters take whole vectors, so the other axes are read first and handed back unchanged.
    const Vec2 position = node.AnchoredPosition(), size = node.SizeDelta();
    const Vec3 scale = node.LocalScale(), euler = node.LocalEuler();
    switch (type) {
        case Type::PositionX:
            return node.SetAnchoredPosition({value, position.y});
        case Type::PositionY:
            return node.SetAnchoredPosition({position.x, value});
        case Type::ScaleX:
            return node.SetLocalScale({value, scale.y, scale.z});
        case Type::ScaleY:
            return node.SetLocalScale({scale.x, value, scale.z});
        case Type::RotationZ:
            return node.SetLocalEuler({euler.x, euler.y, value});
        case Type::Width:
            return node.SetSizeDelta({value, size.y});
        case Type::Height:
            return node.SetSizeDelta({size.x, value});
        case Type::Alpha:
            canvasGroup->alpha = value;
            return;
        default:
            return;
    }
}

// ---- on a node

std::vector<UIAnimation*> UIAnimation::GetAnimationsById(const Node& node, const std::string& id) {
    auto animations = node.GetAll<UIAnimation>();
    std::erase_if(animations, [&](const UIAnimation* animation) { return animation->id != id; });
    return animations;
}

void UIAnimation::PlayAllById(const Node& node, const std::string& id) {
    for (UIAnimation* animation : GetAnimationsById(node, id)) animation->Play();
}

void UIAnimation::StopAllById(const Node& node, const std::string& id) {
    for (UIAnimation* animation : GetAnimationsById(node, id)) animation->Stop();
}

UIAnimation* UIAnimation::GetAnimation(const Node& node, Type type) {
    for (UIAnimation* animation : node.GetAll<UIAnimation>())
        if (animation->type == type) return animation;
    return nullptr;
}

void UIAnimation::DestroyAllAnimations(const Node& node) {
    for (UIAnimation* animation : node.GetAll<UIAnimation>()) animation->DestroyAnimation();
}

// Reuses the node's animation of this type and sets only these four fields. The elapsed time of
// one under way runs on until Play resets it, and one that came with a template also removes
// itself at its end from now on.
UIAnimation& UIAnimation::CreateUIAnimation(Node& node, Type type, float duration, bool useCurrentFrom) {
    UIAnimation* found = GetAnimation(node, type);
    UIAnimation& animation = found ? *found : node.Add<UIAnimation>();
    animation.type = type;
    animation.duration = duration;
    animation.useCurrentFrom = useCurrentFrom;
    animation.destroyOnFinish = true;
    return animation;
}

// The start value is read in Play, so a move of the node between this call and Play still counts.
UIAnimation& UIAnimation::CreateAnimation(Type type, Node& node, float to, float duration) {
    UIAnimation& animation = CreateUIAnimation(node, type, duration, true);
    animation.toValue = to;
    return animation;
}

UIAnimation& UIAnimation::CreateAnimation(Type type, Node& node, float from, float to, float duration) {
    UIAnimation& animation = CreateUIAnimation(node, type, duration, false);
    animation.fromValue = from;
    animation.toValue = to;
    return animation;
}

UIAnimation& UIAnimation::Color(Graphic& graphic, Engine::Color to, float duration) {
    // Only the graphic's node is used here; FindTarget looks the graphic up on it again in Play.
    UIAnimation& animation = CreateUIAnimation(graphic.GetNode(), Type::Color, duration, true);
    animation.toColor = to;
    return animation;
}

UIAnimation& UIAnimation::Color(Graphic& graphic, Engine::Color from, Engine::Color to, float duration) {
    UIAnimation& animation = CreateUIAnimation(graphic.GetNode(), Type::Color, duration, false);
    animation.fromColor = from;
    animation.toColor = to;
    return animation;
}

}  // namespace Pellam

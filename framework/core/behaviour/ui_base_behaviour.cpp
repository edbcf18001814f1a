/*
 * Builds shakes, pulses, twists and rolling numbers as coroutines. Each movement is a row of
 * target values, and for each value a UIAnimation is played and waited for before the next begins.
 * The component keeps a handle to its own shake, pulse and twist, so that a new one stops the one
 * before.
 */
#include "framework/core/behaviour/ui_base_behaviour.h"

#include <cstdlib>

#include "framework/core/behaviour/ui_animation.h"
#include "framework/core/extension_helper.h"

namespace Pellam {

COMPONENT(UIBaseBehaviour)

namespace {

// There is no frame between two steps in which the node could be taken for being at rest.
Wait StepEnd(UIAnimation& animation) {
    animation.Play();
    // An animation made by code removes itself at its end, so an empty handle counts as finished
    // too.
    return Wait([step = Handle<UIAnimation>(animation)] { return !step || !step->IsPlaying(); });
}

Routine GoThrough(Handle<Node> node, UIAnimation::Type property, std::vector<float> values, float seconds) {
    for (const float value : values)
        co_await StepEnd(UIAnimation::CreateAnimation(property, *node, value, seconds));
}

// `swings` times to one side and the other, then back to rest.
std::vector<float> Swings(float rest, float force, int swings) {
    // Rest 0, force 10 and 3 swings give 10, -10, 10, 0. A negative force starts on the other
    // side.
    std::vector<float> values;
    for (int i = 0; i < swings; ++i) values.push_back(rest + (i % 2 == 0 ? force : -force));
    values.push_back(rest);
    return values;
}

Routine Pulsing(Handle<Node> node, Vec2 rest, int count, float force, float seconds) {
    for (int i = 0; i < count * 2; ++i) {
        const Vec2 to = i % 2 == 0 ? rest * force : rest;
        UIAnimation::ScaleX(*node, to.x, seconds).Play();
        // Both axes start together and take equally long, so waiting for one is enough.
        co_await StepEnd(UIAnimation::ScaleY(*node, to.y, seconds));
    }
}

}  // namespace

Routine RollNumber(Handle<Text> text, int from, int to) {
    const int64_t way = int64_t{to} - from;
    // Ways shorter than 7 go by ones, longer ones in five whole steps: 0 to 23 shows 4, 8, 12, 16,
    // 20, and the last line sets 23. A way of 0 has no steps, so the division is not reached.
    const int64_t steps = std::abs(way) < 7 ? std::abs(way) : 5;
    for (int64_t i = 1; i <= steps; ++i) {
        text->SetText(std::to_string(from + way / steps * i));
        co_await Seconds(0.2f);
    }
    text->SetText(std::to_string(to));
}

void UIBaseBehaviour::ShakeContainer(Node& node, int numShakes) {
    constexpr float force = 10, seconds = 0.05f;
    // The present x is taken as rest below; during another shake it would be a displaced one.
    if (UIAnimation::GetAnimation(node, UIAnimation::Type::PositionX)) return;
    StartCoroutine(GoThrough(node, UIAnimation::Type::PositionX,
                             Swings(node.AnchoredPosition().x, force, numShakes - 1), seconds));
}

void UIBaseBehaviour::Shake(float origX, int shakeAmount, float shakeForce, float shakeAnimDuration) {
    // The old routine must not go on setting targets beside the new one. The caller gives the rest
    // position, so a swing cut short does not shift it.
    shakeRoutine.Stop();
    shakeRoutine = StartCoroutine(GoThrough(GetNode(), UIAnimation::Type::PositionX,
                                            Swings(origX, -shakeForce, shakeAmount), shakeAnimDuration));
}

void UIBaseBehaviour::Pulse(Vec2 origScale, int pulseAmount, float pulseForce, float pulseAnimDuration) {
    pulseRoutine.Stop();
    pulseRoutine =
        StartCoroutine(Pulsing(GetNode(), origScale, pulseAmount, pulseForce, pulseAnimDuration / 2));
}

void UIBaseBehaviour::Twist(int twistAmount, float twistForce, float twistAnimDuration) {
    twistRoutine.Stop();
    twistRoutine = StartCoroutine(GoThrough(GetNode(), UIAnimation::Type::RotationZ,
                                            Swings(0, -twistForce, twistAmount + 1), twistAnimDuration));
}

void UIBaseBehaviour::NumberChangeAnimation(Text& text, int currentNum) {
    const int shown = ExtensionHelper::ToInt(text.GetText());
    if (shown != currentNum) StartCoroutine(RollNumber(text, shown, currentNum));
}

}  // namespace Pellam

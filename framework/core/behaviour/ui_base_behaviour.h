#pragma once

#include "engine/scene/canvas_group.h"
#include "engine/widgets/text.h"
#include "framework/core/behaviour/base_behaviour.h"

namespace Pellam {

// Counts the number in a text up or down, in large steps when the way is long.
Routine RollNumber(Handle<Text> text, int from, int to);

// Base of every component of the user interface: pages, rows, widgets.
class UIBaseBehaviour : public BaseBehaviour {
public:
    Node& RectT() const { return GetNode(); }
    // Added when the node has none.
    Engine::CanvasGroup& CanvasGroup() const { return GetNode().GetOrAdd<Engine::CanvasGroup>(); }

    // Says no: shakes a node sideways, unless it already moves that way.
    void ShakeContainer(Node& node, int numShakes = 5);

    // Of this component itself. Asked again, each starts anew. The counts are swings there, the times are one
    // swing's.
    void Shake(float origX, int shakeAmount, float shakeForce, float shakeAnimDuration);
    void Pulse(Vec2 origScale, int pulseAmount, float pulseForce, float pulseAnimDuration);
    void Twist(int twistAmount, float twistForce, float twistAnimDuration);

    // Rolls the number in a text to another one, over about a second.
    void NumberChangeAnimation(Text& text, int currentNum);

private:
    RoutineHandle shakeRoutine, pulseRoutine, twistRoutine;
    TEMPLATE_FIELDS(UIBaseBehaviour, BaseBehaviour)
};

}  // namespace Pellam

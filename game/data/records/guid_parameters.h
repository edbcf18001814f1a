#pragma once

#include <functional>
#include <vector>

#include "engine/scene/node.h"

namespace Game {

enum class GuideType : int;

NAMED_ENUM(GuideShapeType, Rect, Circle)

// Asks for a guide: the overlay darkens the screen but for a hole around the target.
struct GuidParameters {
    Game::GuideType GuideType{};
    GuideShapeType ShapeType = GuideShapeType::Rect;
    Engine::Handle<Engine::Node> GuideTarget;
    Engine::Handle<Engine::Node> AlsoLit{};                // what the target has to do with
    std::vector<Engine::Handle<Engine::Node>> LeftFree{};  // stay dark, but have to be seen
    bool ShowBtn = false;    // only read: it is answered with a button of its own
    bool MayRefuse = false;  // a tap beside the target ends it, too
    float Scale = 3;       // size of the hole at first, in target sizes
    float AnimTime = 0.5;  // seconds in which it closes in
    std::function<void()> ContinueAction{};
    bool AfterClickDestionExecute = true;  // false: already when the finger goes down
    bool ShowArrow = false;
    bool FingerFade = false;
    bool FingerDrag = false;
    float Delay = 0;  // seconds; touches are blocked meanwhile
    float ExtraX = 0, ExtraY = 0, ExtraR = 0;
};

}  // namespace Game

#pragma once

#include <vector>

#include "engine/scene/fields.h"

namespace Engine {

// Progress 0..1 to eased progress, drawn by hand: a smooth line through points of rising x. Without points
// the progress stays as it is.
struct AnimationCurve {
    std::vector<Vec2> points;

    float Evaluate(float t) const;
    void BindFields(FieldBinder& binder) { binder.All("points", points); }
};

}  // namespace Engine

#pragma once

#include "framework/core/behaviour/ui_base_behaviour.h"

namespace Pellam {

// A bar whose fill is as long as its value, from 0 to `maxValue`. With a maximum above 1 the smallest value
// already shows the fill's round ends.
class Slider final : public UIBaseBehaviour {
public:
    float MaxValue() const { return maxValue; }
    float Value() const { return value; }
    void SetValue(float newValue);

private:
    Handle<Node> fill;
    float maxValue = 1, value = 0;
    TEMPLATE_FIELDS(Slider, UIBaseBehaviour, fill, maxValue)
};

}  // namespace Pellam

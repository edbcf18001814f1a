/*
 * Clamps the value and puts the fill's right anchor at its share of the maximum.
 */
#include "framework/ui/controls/slider.h"

namespace Pellam {

COMPONENT(Slider)

void Slider::SetValue(float newValue) {
    value = std::clamp(newValue, 0.f, maxValue);
    fill->SetAnchors(fill->AnchorMin(), {value / maxValue, fill->AnchorMax().y});
}

}  // namespace Pellam

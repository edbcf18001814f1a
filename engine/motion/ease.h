#pragma once

#include "engine/basics/named_enum.h"

namespace Engine {

// The numbers are stored in templates. Default is the out-quadratic curve everywhere.
// clang-format off
NAMED_ENUM(Ease,
    Default, Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InElastic, OutElastic, InOutElastic,
    InBack, OutBack, InOutBack,
    InBounce, OutBounce, InOutBounce,
    Flash, InFlash, OutFlash, InOutFlash)
// clang-format on

inline constexpr float DefaultOvershoot = 1.70158f;

// Progress 0..1 to eased progress. Overshoot bends the Back curves; for the Flash curves it is the number of
// times the value goes there and back.
float Eased(Ease ease, float t, float overshoot = DefaultOvershoot);

}  // namespace Engine

/*
 * Computes eased progress from one formula per family. Eased splits the enum value into a family
 * and a variant, then mirrors or halves the in-curve for the out and in-out variants. The Flash
 * curves go their own way as a triangle wave. The arithmetic depends on the order of the enum:
 * triples of In, Out and InOut from InSine on, the Flash values last.
 */
#include "engine/motion/ease.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

constexpr float Pi = 3.14159265358979f;

// Every family is given by its in-curve; the out-curve is its mirror, the in-out-curve one half of each.
float In(Ease family, float t, float overshoot) {
    switch (family) {
        case Ease::InSine:
            return 1 - std::cos(t * Pi / 2);
        case Ease::InQuad:
            return t * t;
        case Ease::InCubic:
            return t * t * t;
        case Ease::InQuart:
            return t * t * t * t;
        case Ease::InQuint:
            return t * t * t * t * t;
        case Ease::InExpo:
            // At 0 the power would still be about 0.001, so the start is pinned.
            return t <= 0 ? 0 : std::pow(2.f, 10 * (t - 1));
        case Ease::InCirc:
            return 1 - std::sqrt(std::max(0.f, 1 - t * t));
        case Ease::InElastic:
            return t <= 0 || t >= 1 ? t
                                    : -std::pow(2.f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
        case Ease::InBack:
            return t * t * ((overshoot + 1) * t - overshoot);
        default: {
            float u = 1 - t;  // InBounce: a ball dropped backwards
            constexpr float n = 7.5625f, d = 2.75f;
            // Each arc is a parabola that touches 0 at its edges; this one does at u = 1 / 2.75,
            // where n * u * u is 1.
            if (u < 1 / d) return 1 - n * u * u;
            if (u < 2 / d) return u -= 1.5f / d, 1 - (n * u * u + 0.75f);
            if (u < 2.5f / d) return u -= 2.25f / d, 1 - (n * u * u + 0.9375f);
            return u -= 2.625f / d, 1 - (n * u * u + 0.984375f);
        }
    }
}

float Flash(Ease ease, float t, float beats) {
    // Each beat is one way, up or down: with 4 beats, t = 0.375 gives phase 1.5 and wave 0.5. An
    // even whole number ends at 0, an odd one at 1.
    const float phase = std::fmod(t * std::max(1.f, beats), 2.f);
    const float wave = phase <= 1 ? phase : 2 - phase;
    switch (ease) {
        case Ease::InFlash:
            return wave * t;
        case Ease::OutFlash:
            return wave * (1 - t);
        case Ease::InOutFlash:
            return wave * (t < 0.5f ? 2 * t : 2 - 2 * t);
        default:
            return wave;
    }
}

}  // namespace

float Eased(Ease ease, float t, float overshoot) {
    if (ease == Ease::Linear) return t;
    if (ease == Ease::Default) ease = Ease::OutQuad;
    if (ease >= Ease::Flash) return Flash(ease, t, overshoot);
    // InOutQuad lies 5 after InSine: 5 % 3 = 2 is the variant, and 2 back from it is InQuad.
    const int variant = (static_cast<int>(ease) - static_cast<int>(Ease::InSine)) % 3;
    const Ease family = static_cast<Ease>(static_cast<int>(ease) - variant);
    switch (variant) {
        case 0:
            return In(family, t, overshoot);
        case 1:
            return 1 - In(family, 1 - t, overshoot);
        default:
            // Both halves are drawn at half height. The default overshoot grows to about 2.595,
            // whose dip of 0.2 is halved to the 0.1 of InBack.
            if (family == Ease::InBack) overshoot *= 1.525f;
            return t < 0.5f ? In(family, 2 * t, overshoot) / 2 : 1 - In(family, 2 - 2 * t, overshoot) / 2;
    }
}

}  // namespace Engine

/*
 * Two small filters that take one sample and return one, keeping their memory in themselves, so a
 * signal needs an object of its own. Biquad has fixed coefficients, worked out once by its makers
 * and scaled by the constructor. MovingBand can be tuned again between samples, and must be tuned
 * before it lets anything through.
 */
#pragma once

#include <cmath>
#include <numbers>

#include "tools/sounds/audio.h"

namespace Sounds {

// Second-order filter after the usual bilinear designs.
class Biquad {
public:
    static Biquad LowPass(double frequency, double q = 0.7071) {
        const auto [cosine, alpha] = Angles(frequency, q);
        return {(1 - cosine) / 2, 1 - cosine, (1 - cosine) / 2, 1 + alpha, -2 * cosine, 1 - alpha};
    }
    static Biquad HighPass(double frequency, double q = 0.7071) {
        const auto [cosine, alpha] = Angles(frequency, q);
        return {(1 + cosine) / 2, -1 - cosine, (1 + cosine) / 2, 1 + alpha, -2 * cosine, 1 - alpha};
    }
    static Biquad HighShelf(double frequency, double decibels) {
        // The shelf's height is root squared: 4 decibels make root 1.26 and lift the highest
        // sounds by 1.58, while the lowest keep their level.
        const double root = std::pow(10, decibels / 40), cosine = Angles(frequency, 0.7071).cosine;
        const double slope = 2 * std::sqrt(root) * Angles(frequency, 0.7071).alpha;
        return {root * (root + 1 + (root - 1) * cosine + slope),
                -2 * root * (root - 1 + (root + 1) * cosine),
                root * (root + 1 + (root - 1) * cosine - slope),
                root + 1 - (root - 1) * cosine + slope,
                2 * (root - 1 - (root + 1) * cosine),
                root + 1 - (root - 1) * cosine - slope};
    }

    double operator()(double in) {
        const double out = b0 * in + z1;
        // This needs the old z2, so it goes before the line that replaces it.
        z1 = b1 * in - a1 * out + z2;
        z2 = b2 * in - a2 * out;
        return out;
    }

private:
    struct Design {
        double cosine, alpha;
    };
    static Design Angles(double frequency, double q) {
        const double angle = 2 * std::numbers::pi * frequency / SampleRate;
        return {std::cos(angle), std::sin(angle) / (2 * q)};
    }
    Biquad(double b0, double b1, double b2, double a0, double a1, double a2)
        : b0(b0 / a0), b1(b1 / a0), b2(b2 / a0), a1(a1 / a0), a2(a2 / a0) {}

    double b0, b1, b2, a1, a2, z1 = 0, z2 = 0;
};

// Band-pass whose middle may move while it runs; its loudest point always passes unchanged.
class MovingBand {
public:
    void Tune(double frequency, double q) {
        // The tangent runs off to infinity at half the sample rate, so the middle is held at 19845
        // Hz at most.
        slope = std::tan(std::numbers::pi * std::min(frequency, 0.45 * SampleRate) / SampleRate);
        damping = 1 / q;
    }
    double operator()(double in) {
        // Solved for the present sample, so the feedback does not lag; band and low carry over
        // when the tuning changes.
        const double high = (in - (damping + slope) * band - low) / (1 + slope * (slope + damping));
        const double middle = slope * high + band;
        band = slope * high + middle;
        const double bottom = slope * middle + low;
        low = slope * middle + bottom;
        return damping * middle;
    }

private:
    double slope = 0, damping = 1, band = 0, low = 0;
};

}  // namespace Sounds

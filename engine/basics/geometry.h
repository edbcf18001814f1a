/*
 * Small value types for positions, rectangles and colors, with arithmetic that works on each
 * component by itself. Vec2, Vec3, Color and plain floats all offer the sum, difference and
 * scaling that Lerp needs, so one template blends them all. Equality is exact, without any
 * tolerance for rounding.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <optional>
#include <string_view>

namespace Engine {

struct Vec2 {
    float x = 0, y = 0;

    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
    // Scales each axis by its own factor; this is no dot product.
    friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend bool operator==(Vec2 a, Vec2 b) = default;
    Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    // Has to be asked for, since the constructors below would otherwise suppress it.
    Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Implicit, so that a Vec2 can stand wherever a Vec3 is wanted, with z = 0.
    constexpr Vec3(Vec2 v) : x(v.x), y(v.y) {}
    Vec2 Flat() const { return {x, y}; }

    friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend bool operator==(Vec3 a, Vec3 b) = default;
};

// `t` is not limited: from 10 to 20, 0.25 gives 12.5 and 1.5 overshoots to 25.
template <class T>
T Lerp(const T& from, const T& to, float t) {
    return from + (to - from) * t;
}

// x and y are the lower left corner; y grows upwards.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vec2 Min() const { return {x, y}; }
    Vec2 Max() const { return {Right(), Top()}; }
    Vec2 Size() const { return {width, height}; }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    // All four edges count as inside, so a point on the border between two neighbours lies in
    // both, although their Overlap is 0.
    bool Contains(Vec2 p) const { return p.x >= x && p.x <= Right() && p.y >= y && p.y <= Top(); }
    friend bool operator==(const Rect&, const Rect&) = default;
};

// The area that both cover.
float Overlap(const Rect& a, const Rect& b);
// Around both.
Rect Union(const Rect& a, const Rect& b);

// Opaque white by default, which as a factor changes nothing. Channels run from 0 to 1 but are not
// clamped, so sums may leave that range.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    friend Color operator+(Color a, Color b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }
    friend Color operator-(Color a, Color b) { return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a}; }
    friend Color operator*(Color a, float f) { return {a.r * f, a.g * f, a.b * f, a.a * f}; }
    friend Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
    friend bool operator==(const Color&, const Color&) = default;
};

// "#RRGGBB" or "#RRGGBBAA".
std::optional<Color> ParseColor(std::string_view text);

}  // namespace Engine

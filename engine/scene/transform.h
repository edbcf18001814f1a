#pragma once

#include "engine/basics/geometry.h"

namespace Engine {

inline constexpr float DegreesToRadians = 0.017453292519943295f;

// Of length 1; 0 degrees point right, 90 up.
inline Vec2 Ray(float degrees) {
    return {std::cos(degrees * DegreesToRadians), std::sin(degrees * DegreesToRadians)};
}

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    // Degrees; turned about z first, then x, then y.
    static Quaternion FromEuler(Vec3 degrees);
    // The turn that takes the coordinate axes to these.
    static Quaternion FromAxes(Vec3 x, Vec3 y, Vec3 z);
    static Quaternion Slerp(const Quaternion& from, Quaternion to, float t);
    Vec3 ToEuler() const;
    friend Quaternion operator*(const Quaternion& a, const Quaternion& b);
    friend bool operator==(const Quaternion&, const Quaternion&) = default;
};

// Place, turn and scale as three axes and an origin.
struct Affine {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin{0, 0, 0};

    static Affine From(Vec3 position, const Quaternion& rotation, Vec3 scale);
    Vec3 Apply(Vec3 point) const { return x * point.x + y * point.y + z * point.z + origin; }
    Vec2 Project(Vec2 point) const {
        return {x.x * point.x + y.x * point.y + origin.x, x.y * point.x + y.y * point.y + origin.y};
    }
    Affine Inverse() const;
    // The point of the own plane that is seen at `screen`; nothing sensible when the plane is seen edge-on.
    Vec2 Unproject(Vec2 screen) const;
    friend Affine operator*(const Affine& outer, const Affine& inner);
};

}  // namespace Engine

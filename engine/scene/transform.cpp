/*
 * Does the arithmetic of turns and placements. Euler angles or three axes become a quaternion,
 * quaternions are combined or blended, and an Affine bakes one together with position and scale
 * into three axes and an origin. In products of either type the right-hand operand acts first.
 * Planes seen edge-on and scales of nothing get fallback values instead of errors.
 */
#include "engine/scene/transform.h"

namespace Engine {
namespace {

Vec3 Cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
float Dot(Vec3 a, Vec3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}

}  // namespace

Quaternion operator*(const Quaternion& a, const Quaternion& b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
            a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Quaternion Quaternion::FromEuler(Vec3 degrees) {
    // A quaternion holds the sine and cosine of half the angle: 90 degrees about z gives z = w =
    // 0.707.
    const Vec3 half = degrees * (DegreesToRadians / 2);
    const Quaternion aboutX{std::sin(half.x), 0, 0, std::cos(half.x)};
    const Quaternion aboutY{0, std::sin(half.y), 0, std::cos(half.y)};
    const Quaternion aboutZ{0, 0, std::sin(half.z), std::cos(half.z)};
    return aboutY * aboutX * aboutZ;
}

Vec3 Quaternion::ToEuler() const {
    // Rounding can push the sine just past 1, where asin would return NaN.
    const float sinX = std::clamp(2 * (w * x - y * z), -1.f, 1.f);
    if (std::abs(sinX) > 0.99999f) {  // looking straight up or down: y and z turn about the same axis
        // Only the sum or difference of the two turns is left, so y takes all of it and z becomes
        // 0: (90, 0, 30) comes back as (90, -30, 0).
        const float about = 2 * std::atan2(y, w);
        return Vec3{std::copysign(90.f, sinX) * DegreesToRadians, about, 0} * (1 / DegreesToRadians);
    }
    return Vec3{std::asin(sinX), std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)),
                std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z))} *
           (1 / DegreesToRadians);
}

// Expects right-handed axes of length 1 at right angles to each other.
Quaternion Quaternion::FromAxes(Vec3 x, Vec3 y, Vec3 z) {
    // Take the largest of the four as the divisor: the others may be near zero.
    const float four[] = {1 + x.x + y.y + z.z, 1 + x.x - y.y - z.z, 1 - x.x + y.y - z.z, 1 - x.x - y.y + z.z};
    const auto largest = std::max_element(four, four + 4);
    // The four add up to 4, so the largest is at least 1 and s, four times the matching component,
    // at least 2. A half turn about x gives 0, 4, 0, 0: s is 4 and case 1 returns x = 1.
    const float s = std::sqrt(std::max(*largest, 0.f)) * 2;
    switch (largest - four) {
        case 0:
            return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
        case 1:
            return {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
        case 2:
            return {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
        default:
            return {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
    }
}

Quaternion Quaternion::Slerp(const Quaternion& from, Quaternion to, float t) {
    float dot = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w;
    // q and -q are the same turn; flipping one makes the blend take the shorter way round.
    if (dot < 0) {
        to = {-to.x, -to.y, -to.z, -to.w};
        dot = -dot;
    }
    // Plain linear weights serve nearly equal turns, where sin(angle) would be a divisor close to
    // 0; the division by the length below makes up for the shortening.
    float a = 1 - t, b = t;
    if (dot < 0.9995f) {
        const float angle = std::acos(dot);
        a = std::sin((1 - t) * angle) / std::sin(angle);
        b = std::sin(t * angle) / std::sin(angle);
    }
    const Quaternion q{a * from.x + b * to.x, a * from.y + b * to.y, a * from.z + b * to.z,
                       a * from.w + b * to.w};
    const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}

Affine Affine::From(Vec3 position, const Quaternion& q, Vec3 scale) {
    Affine result;
    result.origin = position;
    if (q == Quaternion{}) {
        result.x.x = scale.x;
        result.y.y = scale.y;
        result.z.z = scale.z;
        return result;
    }
    const float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z;
    result.x = Vec3{1 - 2 * (yy + zz), 2 * (q.x * q.y + q.z * q.w), 2 * (q.x * q.z - q.y * q.w)} * scale.x;
    result.y = Vec3{2 * (q.x * q.y - q.z * q.w), 1 - 2 * (xx + zz), 2 * (q.y * q.z + q.x * q.w)} * scale.y;
    result.z = Vec3{2 * (q.x * q.z + q.y * q.w), 2 * (q.y * q.z - q.x * q.w), 1 - 2 * (xx + yy)} * scale.z;
    return result;
}

Affine operator*(const Affine& outer, const Affine& inner) {
    // Axes are directions, so they are turned and scaled but not moved; only the origin goes
    // through Apply.
    const auto turn = [&](Vec3 v) { return outer.x * v.x + outer.y * v.y + outer.z * v.z; };
    return {turn(inner.x), turn(inner.y), turn(inner.z), outer.Apply(inner.origin)};
}

Affine Affine::Inverse() const {
    const float determinant = Dot(x, Cross(y, z));
    if (std::abs(determinant) < 1e-12f) return {};  // scaled to nothing: any place will do
    const Vec3 a = Cross(y, z) * (1 / determinant), b = Cross(z, x) * (1 / determinant),
               c = Cross(x, y) * (1 / determinant);
    // The cross products are the rows of the inverse, and are laid out here across the three axes.
    Affine result{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
    // The origin of the result is still zero here, so Apply only turns and scales.
    result.origin = result.Apply(origin) * -1;
    return result;
}

Vec2 Affine::Unproject(Vec2 screen) const {
    const float determinant = x.x * y.y - x.y * y.x;
    if (std::abs(determinant) < 1e-6f) return {1e9f, 1e9f};
    // Solves Project for its input. With axes (2, 0) and (0, 4) the determinant is 8, and an
    // offset of (6, 8) gives (3, 2).
    const Vec2 p = screen - origin.Flat();
    return {(p.x * y.y - p.y * y.x) / determinant, (p.y * x.x - p.x * x.y) / determinant};
}

}  // namespace Engine

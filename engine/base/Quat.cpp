/*
 * Builds, joins and blends rotations as quaternions, and makes and inverts affine transforms. A
 * product applies its right factor first. Turning a vector, ToEuler and Slerp expect quaternions
 * of unit length, which Look and Nlerp ensure by normalising their results.
 */
#include "engine/base/Quat.h"

#include <algorithm>

namespace engine {

Quat Quat::AxisAngle(Vec3 axis, float degrees) {
  const Vec3 n = axis.Normalised();
  const float half = degrees * kDegrees / 2, s = std::sin(half);
  return {n.x * s, n.y * s, n.z * s, std::cos(half)};
}

Quat Quat::Euler(Vec3 degrees) {
  // Turns about z first, then x, then y; ToEuler takes the angles apart in the same order.
  return AxisAngle({0, 1, 0}, degrees.y) * AxisAngle({1, 0, 0}, degrees.x) * AxisAngle({0, 0, 1}, degrees.z);
}

Quat Quat::Look(Vec3 forward, Vec3 up) {
  const Vec3 f = forward.Normalised();
  if (f.SquaredLength() < 0.5f) return {};
  Vec3 r = up.Cross(f);
  if (r.SquaredLength() < 1e-10f) r = std::fabs(f.y) > 0.9f ? Vec3{1, 0, 0} : Vec3{0, 1, 0}.Cross(f);
  r = r.Normalised();
  const Vec3 u = f.Cross(r);
  // The rotation whose matrix has the columns r, u, f.
  const float trace = r.x + u.y + f.z;
  Quat q;
  // Each case divides by a component that is surely not small, since a small one would magnify
  // rounding errors. A half turn about y has trace -1 and w 0; the third case then gives s 4 and y
  // 1.
  if (trace > 0) {
    const float s = std::sqrt(trace + 1) * 2;
    q = {(u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, s / 4};
  } else if (r.x > u.y && r.x > f.z) {
    const float s = std::sqrt(1 + r.x - u.y - f.z) * 2;
    q = {s / 4, (u.x + r.y) / s, (f.x + r.z) / s, (u.z - f.y) / s};
  } else if (u.y > f.z) {
    const float s = std::sqrt(1 + u.y - r.x - f.z) * 2;
    q = {(u.x + r.y) / s, s / 4, (f.y + u.z) / s, (f.x - r.z) / s};
  } else {
    const float s = std::sqrt(1 + f.z - r.x - u.y) * 2;
    q = {(f.x + r.z) / s, (f.y + u.z) / s, s / 4, (r.y - u.x) / s};
  }
  return q.Normalised();
}

Quat Quat::operator*(Quat o) const {
  return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
          w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
}

Vec3 Quat::operator*(Vec3 v) const {
  const Vec3 u{x, y, z};
  const Vec3 t = u.Cross(v) * 2;
  return v + t * w + u.Cross(t);
}

Quat Quat::Normalised() const {
  const float length = std::sqrt(Dot(*this));
  return length > 1e-8f ? Quat{x / length, y / length, z / length, w / length} : Quat{};
}

Vec3 Quat::ToEuler() const {
  const Vec3 f = *this * Vec3{0, 0, 1};
  // Rounding can push f.y just past 1, where asin gives NaN.
  const float pitch = std::asin(std::clamp(-f.y, -1.f, 1.f));
  float yaw, roll;
  if (std::fabs(f.y) < 0.99999f) {
    const Vec3 u = *this * Vec3{0, 1, 0}, r = *this * Vec3{1, 0, 0};
    yaw = std::atan2(f.x, f.z);
    roll = std::atan2(r.y, u.y);
  } else {
    const Vec3 r = *this * Vec3{1, 0, 0};
    // Looking straight up or down, yaw and roll turn about the same axis, so yaw takes the whole
    // turn.
    yaw = std::atan2(-r.z, r.x);
    roll = 0;
  }
  const auto degrees = [](float radians) {
    const float d = radians / kDegrees;
    // Negative angles wrap, so -90 becomes 270, but a tiny negative from rounding becomes 0 and
    // not nearly 360.
    return d < -1e-4f ? d + 360 : std::max(d, 0.f);
  };
  return {degrees(pitch), degrees(yaw), degrees(roll)};
}

Quat Nlerp(Quat a, Quat b, float t) {
  // A quaternion and its negative are the same rotation; the flipped sign takes the shorter way.
  const float s = a.Dot(b) < 0 ? -t : t;
  return Quat{a.x * (1 - t) + b.x * s, a.y * (1 - t) + b.y * s, a.z * (1 - t) + b.z * s, a.w * (1 - t) + b.w * s}
      .Normalised();
}

Quat Slerp(Quat a, Quat b, float t) {
  float cosine = a.Dot(b);
  if (cosine < 0) {
    b = {-b.x, -b.y, -b.z, -b.w};
    cosine = -cosine;
  }
  // For nearly equal rotations the sine comes close to 0 and can't be divided by; the straight
  // blend hardly differs there.
  if (cosine > 0.9995f) return Nlerp(a, b, t);
  const float angle = std::acos(cosine), whole = std::sin(angle);
  const float p = std::sin((1 - t) * angle) / whole, q = std::sin(t * angle) / whole;
  return {a.x * p + b.x * q, a.y * p + b.y * q, a.z * p + b.z * q, a.w * p + b.w * q};
}

Affine Affine::Make(Vec3 position, Quat rotation, Vec3 scale) {
  return {rotation * Vec3{scale.x, 0, 0}, rotation * Vec3{0, scale.y, 0}, rotation * Vec3{0, 0, scale.z}, position};
}

Affine Affine::Inverse() const {
  const Vec3 a = y.Cross(z), b = z.Cross(x), c = x.Cross(y);
  const float determinant = x.Dot(a);
  // A scale of 0 on an axis has no inverse; the factor 0 then gives zero axes instead of
  // infinities.
  const float f = std::fabs(determinant) > 1e-20f ? 1 / determinant : 0;
  Affine inverse{{a.x * f, b.x * f, c.x * f}, {a.y * f, b.y * f, c.y * f}, {a.z * f, b.z * f, c.z * f}, {}};
  inverse.t = -inverse.Direction(t);
  return inverse;
}

}  // namespace engine

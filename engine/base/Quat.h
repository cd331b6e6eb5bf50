// Rotations and affine transforms. Left-handed: x right, y up, z forward.
#pragma once

#include "engine/base/Vec.h"

namespace engine {

constexpr float kPi = 3.14159265358979f;
constexpr float kDegrees = kPi / 180;

struct Quat {
  float x = 0, y = 0, z = 0, w = 1;

  static Quat AxisAngle(Vec3 axis, float degrees);
  // Turns about z, then x, then y, in degrees.
  static Quat Euler(Vec3 degrees);
  // z looks along forward, y as near to up as possible. The identity for a zero direction.
  static Quat Look(Vec3 forward, Vec3 up = {0, 1, 0});

  Quat operator*(Quat o) const;
  Vec3 operator*(Vec3 v) const;
  Quat Inverse() const { return {-x, -y, -z, w}; }
  Quat Normalised() const;
  // In degrees from 0 to 360, such that Euler(ToEuler()) is the same rotation.
  Vec3 ToEuler() const;
  float Dot(Quat o) const { return x * o.x + y * o.y + z * o.z + w * o.w; }
};

// The short way round, linear and then normalised.
Quat Nlerp(Quat a, Quat b, float t);
// The short way round at constant speed.
Quat Slerp(Quat a, Quat b, float t);

// A 3 x 4 transform: the columns x, y, z are the axes (with scale), t the origin.
struct Affine {
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, t;

  static Affine Make(Vec3 position, Quat rotation, Vec3 scale);
  Vec3 Point(Vec3 p) const { return x * p.x + y * p.y + z * p.z + t; }
  Vec3 Direction(Vec3 d) const { return x * d.x + y * d.y + z * d.z; }
  Affine operator*(const Affine& inner) const {
    return {Direction(inner.x), Direction(inner.y), Direction(inner.z), Point(inner.t)};
  }
  // Axes of length zero give a transform that maps everything to zero along them.
  Affine Inverse() const;
};

}  // namespace engine

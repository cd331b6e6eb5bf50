// Points, directions and sizes in 32-bit floats: their results are part of the rules.
#pragma once

#include <cmath>

namespace engine {

struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
  // Component by component, as for scaling; Dot gives the scalar product.
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  constexpr Vec2& operator*=(float f) { return *this = *this * f; }
  constexpr float Dot(Vec2 o) const { return x * o.x + y * o.y; }
  constexpr float SquaredLength() const { return Dot(*this); }
  float Length() const { return std::sqrt(SquaredLength()); }
  // The zero vector stays zero.
  Vec2 Normalised() const {
    const float length = Length();
    // Vectors of length up to 1e-5 give zero, which avoids dividing by nothing or blowing up
    // rounding noise. Callers must expect a result that is not of length 1.
    return length > 1e-5f ? *this / length : Vec2{};
  }
};

// Follows Vec2 in its arithmetic and in the limit for Normalised.
struct Vec3 {
  float x = 0, y = 0, z = 0;

  constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vec3 operator-() const { return {-x, -y, -z}; }
  constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
  constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
  constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
  constexpr Vec3& operator*=(float f) { return *this = *this * f; }
  // Seen from above.
  constexpr Vec2 Ground() const { return {x, z}; }
  constexpr float Dot(Vec3 o) const { return x * o.x + y * o.y + z * o.z; }
  // The order matters, as swapping the operands turns the sign. x cross y is z: (1, 0, 0) and (0,
  // 1, 0) give (0, 0, 1).
  constexpr Vec3 Cross(Vec3 o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
  constexpr float SquaredLength() const { return Dot(*this); }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vec3 Normalised() const {
    const float length = Length();
    return length > 1e-5f ? *this / length : Vec3{};
  }
};

struct Vec4 {
  float x = 0, y = 0, z = 0, w = 0;
};

// Vectors count as equal below a squared distance of 1e-10.
constexpr bool operator==(Vec2 a, Vec2 b) {
  // Equality here does not carry over: with x at 0, 0.8e-5 and 1.6e-5, neighbours are equal but
  // the outer two are not. That makes it unfit for hashing or sorted keys.
  return (a - b).SquaredLength() < 1e-10f;
}
constexpr bool operator==(Vec3 a, Vec3 b) {
  return (a - b).SquaredLength() < 1e-10f;
}

inline float Distance(Vec2 a, Vec2 b) {
  return (a - b).Length();
}
inline float Distance(Vec3 a, Vec3 b) {
  return (a - b).Length();
}

constexpr float Clamp01(float t) {
  // NaN fails both comparisons and comes back unchanged.
  return t < 0 ? 0 : t > 1 ? 1 : t;
}
constexpr float Lerp(float a, float b, float t) {
  // t is not clamped: from 10 to 20, a t of 1.5 gives 25. Rounding can miss b at t = 1 when the
  // two differ greatly in size.
  return a + (b - a) * t;
}
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) {
  return a + (b - a) * t;
}
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) {
  return a + (b - a) * t;
}

// An axis-aligned rectangle by its lower left corner (y grows upwards).
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  // Exact in all four numbers, unlike the tolerant comparison of vectors.
  bool operator==(const Rect&) const = default;

  constexpr Vec2 Min() const { return {x, y}; }
  constexpr Vec2 Max() const { return {x + width, y + height}; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr Vec2 Centre() const { return {x + width / 2, y + height / 2}; }
  // The left and lower edges belong to the rectangle, the right and upper ones don't, so Max()
  // lies outside. With x 0 and width 10, 0 is inside and 10 is not. A width or height of zero
  // contains nothing.
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
};

}  // namespace engine

#pragma once

#include "engine/base/Vec.h"

namespace engine {

// A flat affine transform: the columns x and y are the axes, t the origin.
struct Transform2 {
  Vec2 x{1, 0}, y{0, 1}, t;

  static Transform2 Move(Vec2 by) { return {{1, 0}, {0, 1}, by}; }
  static Transform2 Scale(Vec2 by) { return {{by.x, 0}, {0, by.y}, {}}; }
  static Transform2 Turn(float degrees) {
    const float a = degrees * 0.0174532925f, c = std::cos(a), s = std::sin(a);
    return {{c, s}, {-s, c}, {}};
  }

  constexpr Vec2 Point(Vec2 p) const { return x * p.x + y * p.y + t; }
  constexpr Vec2 Direction(Vec2 d) const { return x * d.x + y * d.y; }
  constexpr Transform2 operator*(const Transform2& inner) const {
    return {Direction(inner.x), Direction(inner.y), Point(inner.t)};
  }
  constexpr bool operator==(const Transform2&) const = default;
  // Upright things stay upright.
  constexpr bool Straight() const { return x.y == 0 && y.x == 0; }
};

}  // namespace engine

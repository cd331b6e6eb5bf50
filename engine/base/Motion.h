// Movement that follows a goal or a drawn curve.
#pragma once

#include <initializer_list>
#include <limits>
#include <vector>

#include "engine/base/Vec.h"

namespace engine {

// Moves towards the target like a critically damped spring: quick at first, without overshooting, after roughly
// `time` seconds there. The velocity belongs to the caller and is kept from frame to frame.
float SmoothDamp(float current, float target, float& velocity, float time, float delta,
                 float topSpeed = std::numeric_limits<float>::infinity());
Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float time, float delta,
                float topSpeed = std::numeric_limits<float>::infinity());
Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float time, float delta,
                float topSpeed = std::numeric_limits<float>::infinity());

// A value over time, drawn through keys. Before the first and behind the last key their values hold.
class Curve {
 public:
  struct Key {
    float time = 0, value = 0;
    // Slopes on the left and on the right of the key; flat unless given.
    float in = 0, out = 0;
  };

  Curve() = default;
  // Sorted by time.
  Curve(std::initializer_list<Key> keys) : keys_(keys) {}
  explicit Curve(std::vector<Key> keys) : keys_(std::move(keys)) {}

  // 0 without keys.
  float At(float time) const;
  const std::vector<Key>& Keys() const { return keys_; }
  float Duration() const { return keys_.empty() ? 0 : keys_.back().time; }

 private:
  std::vector<Key> keys_;
};

}  // namespace engine

/*
 * Moves a value towards a goal over frames, and reads a value off a curve of keys. The SmoothDamp
 * overloads share Damp, which also updates the caller's velocity, so the same variable has to come
 * back in the next frame. Curve::At finds the two keys around a time and blends between them.
 */
#include "engine/base/Motion.h"

namespace engine {

namespace {

template <class V>
V Limited(V v, float length) {
  // With an infinite length the comparison fails and the vector passes unchanged.
  const float squared = v.SquaredLength();
  return squared > length * length ? v * (length / std::sqrt(squared)) : v;
}

// The spring is solved exactly but for the exponential, whose series is close enough for every usual frame time and
// never overshoots for long ones.
template <class V>
V Damp(V current, V target, V& velocity, float time, float delta, float topSpeed) {
  if (delta <= 0) return current;
  const float stiffness = 2 / std::max(time, 0.0001f);
  const float x = stiffness * delta;
  const float fade = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  const V distance = Limited(current - target, topSpeed * time);
  // A target out of reach is replaced by a nearer goal, so the pull stays bounded by topSpeed.
  const V goal = current - distance;
  const V pull = (velocity + distance * stiffness) * delta;
  velocity = (velocity - pull * stiffness) * fade;
  const V next = goal + (distance + pull) * fade;
  // A step past the target lands on it and stops, or the leftover velocity would carry on beyond.
  if ((target - current).Dot(next - target) <= 0) return next;
  velocity = V();
  return target;
}

}  // namespace

float SmoothDamp(float current, float target, float& velocity, float time, float delta, float topSpeed) {
  Vec2 speed{velocity, 0};
  const Vec2 next = Damp(Vec2{current, 0}, Vec2{target, 0}, speed, time, delta, topSpeed);
  velocity = speed.x;
  return next.x;
}

Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float time, float delta, float topSpeed) {
  return Damp(current, target, velocity, time, delta, topSpeed);
}

Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float time, float delta, float topSpeed) {
  return Damp(current, target, velocity, time, delta, topSpeed);
}

float Curve::At(float time) const {
  if (keys_.empty()) return 0;
  if (time <= keys_.front().time) return keys_.front().value;
  // Keys at the same time are passed together, so b lies after the time asked for and length is
  // above zero.
  std::size_t i = 1;
  while (i < keys_.size() && keys_[i].time <= time) ++i;
  if (i == keys_.size()) return keys_.back().value;
  const Key &a = keys_[i - 1], &b = keys_[i];
  const float length = b.time - a.time, t = (time - a.time) / length, u = 1 - t;
  // The cubic with the keys' values and slopes at its ends.
  return u * u * (1 + 2 * t) * a.value + t * t * (1 + 2 * u) * b.value + u * t * length * (u * a.out - t * b.in);
}

}  // namespace engine

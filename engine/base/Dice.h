#pragma once

#include <array>
#include <cstdint>

#include "engine/base/Vec.h"

namespace engine {

// The one shared random generator of the rules. With the same seed the same calls give the same results on every
// machine.
class Dice {
 public:
  explicit Dice(std::uint64_t seed) { Seed(seed); }

  // The shared one.
  static Dice& Shared();
  // For what is only seen or heard: how often it rolls changes nothing that counts.
  static Dice& Seen();

  void Seed(std::uint64_t seed);
  // What it will roll: to go on from here another time.
  using State = std::array<std::uint64_t, 4>;
  const State& GetState() const { return state_; }
  void SetState(const State& state) { state_ = state; }
  std::uint64_t Bits();

  // From a up to but not b; a when the range is empty.
  int Range(int a, int b);
  // From a to b, both included.
  int RangeInclusive(int a, int b);
  // From a to b, both included.
  float Range(float a, float b);
  // From 0 to 1, both included.
  float Value() { return Range(0.f, 1.f); }
  Vec2 InsideUnitDisc();

 private:
  State state_;
};

}  // namespace engine

/*
 * Rolls pseudo-random numbers from four 64-bit words of state. Seed fills them, Bits advances them
 * one step, and the ranges and the disc draw on Bits, so a result depends on how many rolls came
 * before it.
 */
#include "engine/base/Dice.h"

#include <bit>
#include <random>

namespace engine {

Dice& Dice::Shared() {
  static Dice dice{std::random_device{}() | static_cast<std::uint64_t>(std::random_device{}()) << 32};
  return dice;
}

Dice& Dice::Seen() {
  static Dice dice{0};
  return dice;
}

// splitmix64 spreads the seed over the state.
void Dice::Seed(std::uint64_t seed) {
  for (auto& word : state_) {
    seed += 0x9e3779b97f4a7c15u;
    std::uint64_t z = seed;
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
    word = z ^ (z >> 31);
  }
}

// xoshiro256**
std::uint64_t Dice::Bits() {
  const std::uint64_t result = std::rotl(state_[1] * 5, 7) * 9;
  const std::uint64_t t = state_[1] << 17;
  state_[2] ^= state_[0];
  state_[3] ^= state_[1];
  state_[1] ^= state_[2];
  state_[0] ^= state_[3];
  state_[2] ^= t;
  state_[3] = std::rotl(state_[3], 45);
  return result;
}

int Dice::Range(int a, int b) {
  // Returns before Bits, so an empty range uses up no roll.
  if (b <= a) return a;
  const auto width = static_cast<std::uint64_t>(static_cast<std::int64_t>(b) - a);
  // Scales the upper 32 bits to 0 up to width - 1: for Range(10, 16) a roll of 2^31 gives 2^31 * 6
  // >> 32 = 3, hence 13.
  return static_cast<int>(a + static_cast<std::int64_t>((Bits() >> 32) * width >> 32));
}

int Dice::RangeInclusive(int a, int b) {
  if (b <= a) return a;
  const auto width = static_cast<std::uint64_t>(static_cast<std::int64_t>(b) - a) + 1;
  return static_cast<int>(a + static_cast<std::int64_t>((Bits() >> 32) * width >> 32));
}

float Dice::Range(float a, float b) {
  // 24 bits, both ends included.
  const float t = static_cast<float>(Bits() >> 40) / 16777215.f;
  return a + (b - a) * t;
}

Vec2 Dice::InsideUnitDisc() {
  // Points outside the circle are rolled again, which keeps the density even but makes the number
  // of rolls vary.
  for (;;) {
    const Vec2 p{Range(-1.f, 1.f), Range(-1.f, 1.f)};
    if (p.SquaredLength() <= 1) return p;
  }
}

}  // namespace engine

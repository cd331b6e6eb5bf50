#pragma once

#include "engine/base/Clock.h"

namespace GameModule {

// The time by which things move that only pass it: waves, signs that breathe, soldiers who wait. It stands still while
// nobody has touched the screen for a while, since what does not move is not drawn. Game time elsewhere.
class IdleTime {
 public:
  static double Now() { return rests_ ? restedAt_ : engine::Clock::GameTime() - stood_; }
  // Once a frame, by a world that may come to rest; it wakes the time before it goes.
  static void Pass();
  static void Wake();
  static bool Rests() { return rests_; }

 private:
  static inline double stood_ = 0, restedAt_ = 0;
  static inline float untouched_ = 0;
  static inline bool rests_ = false;
};

}  // namespace GameModule

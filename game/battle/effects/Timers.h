#pragma once

#include <algorithm>

namespace GameModule {

// When an effect that comes round again is due, by its owner's own ticks. What was due and found nobody is tried again
// after a second; while a cast runs, time stands still.
struct PeriodicCast {
  float elapsed = 0, retry = 0;
  bool prepared = false, pending = false, inFlight = false;

  // Legendary effects come for the first time after two seconds, others after a whole interval.
  bool Due(float deltaTime, float interval, bool isGold) {
    if (inFlight) return false;
    if (pending) return (retry -= deltaTime) <= 0;
    if (!prepared) {
      prepared = true;
      if (isGold) elapsed = std::max(interval - 2, 0.f);
    }
    elapsed += deltaTime;
    if (elapsed < interval) return false;
    elapsed = 0;
    return true;
  }
  void Done(bool acted) {
    pending = !acted;
    retry = acted ? 0.f : 1.f;
  }
};

}  // namespace GameModule

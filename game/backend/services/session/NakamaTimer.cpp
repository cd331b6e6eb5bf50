/*
 * Keeps a list of pending callbacks and runs the due ones at each tick; one-shot entries then
 * leave the list, periodic ones stay.
 */
#include "game/backend/services/session/NakamaTimer.h"

#include "engine/base/Clock.h"

namespace Zandor::Nakama::Utils {

double NakamaTimer::DueIn(double seconds) {
  return engine::Clock::RealTime() + seconds;
}

// The reference points into the vector, so it must be used before the list changes again.
engine::Callbacks<>& NakamaTimer::Add(double time, bool periodic) {
  return callbacks_.emplace_back(NakamaDelayedCallback{time, periodic, {}, ++lastId_}).Callback;
}

void NakamaTimer::OnTick() {
  // Callbacks may add and cancel others.
  std::vector<NakamaDelayedCallback> due;
  for (const NakamaDelayedCallback& each : callbacks_) {
    if (each.CallbackTime <= engine::Clock::RealTime()) due.push_back(each);
  }
  for (const NakamaDelayedCallback& each : due) {
    if (!each.Periodic) {
      // Found by id, because earlier callbacks may have moved the entries.
      std::erase_if(callbacks_, [&](const NakamaDelayedCallback& other) { return other.id == each.id; });
    }
    each.Callback();
  }
}

}  // namespace Zandor::Nakama::Utils

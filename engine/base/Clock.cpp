#include "engine/base/Clock.h"

#include <algorithm>
#include <chrono>
#include <optional>

namespace engine {
namespace {

// What to add to the frames' real time to get the fixed calendar time.
std::optional<double> fixedOffset;

}  // namespace

Clock::State Clock::now_;

void Clock::Advance(double seconds) {
  now_.realDelta = static_cast<float>(seconds);
  now_.realTime += seconds;
  const double step = std::min(seconds, 1.0 / 3) * now_.scale;
  now_.delta = static_cast<float>(step);
  now_.gameTime += step;
  ++now_.frame;
}

void Clock::Reset() {
  now_ = {};
  fixedOffset.reset();
}

double Clock::UnixTime() {
  if (fixedOffset) return now_.realTime + *fixedOffset;
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

void Clock::FixUnixTime(double seconds) {
  fixedOffset = seconds - now_.realTime;
}
void Clock::ReleaseUnixTime() {
  fixedOffset.reset();
}

}  // namespace engine

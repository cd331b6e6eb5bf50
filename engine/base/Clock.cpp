#include "engine/base/Clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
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
  // In parts that doubles add up exactly: the time between two moments must not depend on when they are.
  constexpr double kParts = 1 << 30;
  const double step = std::round(std::min(seconds, 1.0 / 3) * now_.scale * kParts) / kParts;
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

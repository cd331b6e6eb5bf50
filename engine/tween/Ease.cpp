/*
 * Maps linear progress to eased progress with one closed formula per curve and no state kept
 * between calls. Each curve starts at 0 and ends at 1, but the Back and Elastic ones leave that
 * range in between, so callers must cope with values outside it.
 */
#include "engine/tween/Ease.h"

#include <cmath>

#include "engine/base/Quat.h"

namespace engine {
namespace {

constexpr float kOvershoot = 1.70158f;

// Four pieces of one parabola, shifted so that neighbours meet at 1: at t = 1/2.75 the first gives
// 1, and the second gives 0.25 + 0.75.
float OutBounce(float t) {
  if (t < 1 / 2.75f) return 7.5625f * t * t;
  if (t < 2 / 2.75f) {
    t -= 1.5f / 2.75f;
    return 7.5625f * t * t + 0.75f;
  }
  if (t < 2.5f / 2.75f) {
    t -= 2.25f / 2.75f;
    return 7.5625f * t * t + 0.9375f;
  }
  t -= 2.625f / 2.75f;
  return 7.5625f * t * t + 0.984375f;
}

float OutElastic(float t, float amplitude, float period) {
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  if (period == 0) period = 0.3f;
  float shift = period / 4;
  if (amplitude < 1) {
    amplitude = 1;
  } else {
    // Makes the curve start at 0: amplitude 2 gives a shift of period/12, so the sine is -0.5 and
    // 2 * -0.5 + 1 = 0. Below 1 the arcsine would have no value.
    shift = period / (2 * kPi) * std::asin(1 / amplitude);
  }
  return amplitude * std::exp2(-10 * t) * std::sin((t - shift) * 2 * kPi / period) + 1;
}

}  // namespace

float Evaluate(Ease ease, float t, float amplitude, float period) {
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::InQuad:
      return t * t;
    case Ease::OutQuad:
      return t * (2 - t);
    case Ease::InOutQuad:
      return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case Ease::OutCubic:
      return 1 - (1 - t) * (1 - t) * (1 - t);
    case Ease::InSine:
      return 1 - std::cos(t * kPi / 2);
    case Ease::OutSine:
      return std::sin(t * kPi / 2);
    case Ease::InOutSine:
      return 0.5f - 0.5f * std::cos(t * kPi);
    case Ease::InExpo:
      // The power alone would still be about 0.001 at t = 0.
      return t <= 0 ? 0 : std::exp2(10 * (t - 1));
    case Ease::OutCirc:
      return std::sqrt(1 - (t - 1) * (t - 1));
    case Ease::InBack:
      return t * t * ((kOvershoot + 1) * t - kOvershoot);
    case Ease::OutBack:
      return 1 + (t - 1) * (t - 1) * ((kOvershoot + 1) * (t - 1) + kOvershoot);
    case Ease::OutElastic:
      return OutElastic(t, amplitude, period);
    case Ease::InBounce:
      return 1 - OutBounce(1 - t);
    case Ease::OutBounce:
      return OutBounce(t);
    case Ease::InOutBounce:
      return t < 0.5f ? 0.5f - 0.5f * OutBounce(1 - 2 * t) : 0.5f + 0.5f * OutBounce(2 * t - 1);
  }
  return t;
}

}  // namespace engine

/*
 * Computes poses from time alone: seconds become a part t of the clip, and each motion adds up
 * ramps and arcs over stretches of t. Nothing is remembered between calls, so a pose can be asked
 * for at any moment. Blend and the sum combine the results.
 */
#include "engine/render/Clip.h"

namespace engine {

namespace {

// From 0 to 1 while t goes from `from` to `to`, gently at both ends.
float Ramp(float t, float from, float to) {
  const float x = Clamp01((t - from) / (to - from));
  return x * x * (3 - 2 * x);
}

// Up from 0 and back to it while t goes from `from` to `to`, as something thrown.
float Arc(float t, float from, float to) {
  // The peak is 1, halfway: 4 * 0.5 * 0.5.
  const float x = Clamp01((t - from) / (to - from));
  return 4 * x * (1 - x);
}

}  // namespace

Pose PoseOf(const Clip& clip, float seconds) {
  if (clip.length <= 0) return {};
  float t = std::max(0.f, seconds / clip.length);
  // At 2.5 seconds a clip of 2 seconds stands at 0.25 when it loops and at 1 when it does not.
  t = clip.loop ? t - std::floor(t) : std::min(t, 1.f);
  const float s = clip.strength;
  Pose pose;
  switch (clip.motion) {
    case Clip::Motion::Stand:
      pose.rise = (Arc(t, 0, 0.1f) * 0.05f + Arc(t, 0.1f, 0.16f) * 0.02f) * s;
      break;
    case Clip::Motion::Walk:
      pose.rise = (t < 0.5f ? Arc(t, 0, 0.5f) : Arc(t, 0.5f, 1)) * 0.16f * s;
      // The two halves of the round lean to opposite sides, up to 7 degrees at strength 1.
      pose.lean = (Arc(t, 0, 0.5f) - Arc(t, 0.5f, 1)) * 7 * s;
      break;
    case Clip::Motion::Strike: {
      const float back = Ramp(t, 0, 0.28f), hit = Ramp(t, 0.28f, 0.4f), home = Ramp(t, 0.5f, 0.95f);
      // The weights add up to 0 (-11 + 33 - 22), and so do those of the advance, so the figure
      // ends where it began.
      pose.lean = (-11 * back + 33 * hit - 22 * home) * s;
      pose.advance = (-0.08f * back + 0.34f * hit - 0.26f * home) * s;
      pose.rise = Arc(t, 0.22f, 0.42f) * 0.14f * s;
      break;
    }
    case Clip::Motion::Fall: {
      // Tips ever faster, and bounces once.
      const float x = Clamp01((t - 0.12f) / 0.38f);
      // Strength is left out of the lean: a weak figure must lie as flat as a strong one.
      pose.lean = -84 * x * x + Arc(t, 0.5f, 0.64f) * 12;
      pose.rise = Arc(t, 0, 0.3f) * 0.12f * s;
      pose.alpha = 1 - Ramp(t, 0.75f, 1);
      break;
    }
    case Clip::Motion::Rise:
      // Begins at -84 degrees and unseen, just as Fall ends, so the two can follow each other
      // without a jump.
      pose.lean = -84 * (1 - Ramp(t, 0.1f, 0.6f)) + Arc(t, 0.6f, 0.85f) * 8;
      pose.rise = Arc(t, 0.3f, 0.8f) * 0.25f * s;
      pose.alpha = Ramp(t, 0, 0.25f);
      break;
    case Clip::Motion::Cast:
      pose.rise = Arc(t, 0.12f, 0.6f) * 0.55f * s + Arc(t, 0.62f, 0.76f) * 0.06f;
      pose.lean = (-9 * Ramp(t, 0, 0.15f) + 21 * Ramp(t, 0.35f, 0.58f) - 12 * Ramp(t, 0.7f, 0.95f)) * s;
      break;
  }
  return pose;
}

Pose Blend(const Pose& a, const Pose& b, float t) {
  return {Lerp(a.rise, b.rise, t), Lerp(a.advance, b.advance, t), Lerp(a.lean, b.lean, t), Lerp(a.alpha, b.alpha, t)};
}

Pose operator+(const Pose& a, const Pose& b) {
  // Alphas multiply, so a figure that one pose hides stays hidden.
  return {a.rise + b.rise, a.advance + b.advance, a.lean + b.lean, a.alpha * b.alpha};
}

}  // namespace engine

#pragma once

#include <cstdint>

namespace engine {

// The program's one source of frame time. The main loop advances it once per frame; a test steps it by hand.
class Clock {
 public:
  // Scaled: stands still while the time scale is 0.
  static double GameTime() { return now_.gameTime; }
  static float DeltaTime() { return now_.delta; }
  // Not scaled.
  static double RealTime() { return now_.realTime; }
  static float RealDeltaTime() { return now_.realDelta; }
  static std::int64_t Frame() { return now_.frame; }

  static float TimeScale() { return now_.scale; }
  static void SetTimeScale(float scale) { now_.scale = scale < 0 ? 0 : scale; }

  // Begins the next frame, this many real seconds after the last. The game's step is capped at a third of a second, so
  // that a long hitch does not make everything jump.
  static void Advance(double seconds);
  // Back to frame 0 and time 0.
  static void Reset();

  // The device's calendar clock, in seconds since 1970, UTC. A test may fix it; it then moves with the frames.
  static double UnixTime();
  static void FixUnixTime(double seconds);
  static void ReleaseUnixTime();

 private:
  struct State {
    double gameTime = 0, realTime = 0;
    float delta = 0, realDelta = 0, scale = 1;
    std::int64_t frame = 0;
  };
  static State now_;
};

}  // namespace engine

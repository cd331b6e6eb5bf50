/*
 * Adds up the seconds without a touch and, from twelve on, holds the time still; Wake moves the
 * offset so that it goes on without a jump.
 */
#include "game/presentation/IdleTime.h"

#include "engine/input/Input.h"

namespace GameModule {

void IdleTime::Pass() {
  using engine::Clock;
  using engine::Input;
  // As long as the lobby's pictures move.
  constexpr float kPatience = 12;
  const bool touched = Input::PointerPressed() || Input::PointerHeld() || Input::Wheel() != engine::Vec2{};
  if (touched) return Wake();
  untouched_ += Clock::DeltaTime();
  if (rests_ || untouched_ < kPatience) return;
  // Read before rests_ is set, or Now would give back the old restedAt_.
  restedAt_ = Now();
  rests_ = true;
}

void IdleTime::Wake() {
  untouched_ = 0;
  // At rest since 100 and woken at game time 130, stood_ becomes 30, so Now goes on from 100.
  if (std::exchange(rests_, false)) stood_ = engine::Clock::GameTime() - restedAt_;
}

}  // namespace GameModule

/*
 * Moves its object a little on each tick towards a random point near its first place, and draws
 * another point when it has come close or the timer has run out. OnStarted must note the place
 * first, since targets and bounds are measured from it.
 */
#include "game/ui/battle/CloudBoundedMovement.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Motion.h"
#include "engine/base/Number.h"
#include "engine/scene/SceneObject.h"

namespace UIModule {

using engine::Vec2;

void CloudBoundedMovement::OnStarted() {
  directionChangeInterval = engine::Dice::Seen().Range(1.f, 3.f);
  initialPosition = Object().RectPosition();
  SetRandomTarget();
}

void CloudBoundedMovement::SetRandomTarget() {
  engine::Dice& dice = engine::Dice::Seen();
  targetPosition = initialPosition + Vec2{dice.Range(horizontalBounds.x, horizontalBounds.y),
                                          dice.Range(verticalBounds.x, verticalBounds.y)};
  directionChangeTimer = directionChangeInterval;
}

void CloudBoundedMovement::OnTick() {
  constexpr float kThere = 0.5f;
  const float delta = engine::Clock::DeltaTime();
  // The velocity is carried from tick to tick, so a new target bends the path without a jerk. The
  // top speed is midway between the two limits, 3.5 by default.
  const Vec2 place = engine::SmoothDamp(Object().RectPosition(), targetPosition, currentVelocity, smoothness, delta,
                                        engine::Lerp(minSpeed, maxSpeed, 0.5f));
  if (Distance(place, targetPosition) < kThere || directionChangeTimer <= 0) SetRandomTarget();
  directionChangeTimer -= delta;
  const Vec2 aside = place - initialPosition;
  // Targets lie within the bounds, but the speed left from an earlier one could carry the cloud
  // past them.
  Object().SetRectPosition(initialPosition + Vec2{std::clamp(aside.x, horizontalBounds.x, horizontalBounds.y),
                                                  std::clamp(aside.y, verticalBounds.x, verticalBounds.y)});
}

}  // namespace UIModule

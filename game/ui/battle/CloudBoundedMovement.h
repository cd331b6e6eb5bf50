#pragma once

#include "engine/base/Vec.h"
#include "engine/scene/Component.h"

namespace UIModule {

// Lets a cloud drift about the place where its layout has put it, and never out of its bounds.
class CloudBoundedMovement : public engine::Component {
 public:
  // From the first place, to the left and right, and down and up.
  engine::Vec2 horizontalBounds{-50, 50}, verticalBounds{-30, 30};
  // Units a second.
  float minSpeed = 2, maxSpeed = 5;
  // Seconds after which it seeks another way; drawn at the start.
  float directionChangeInterval = 1.5f;
  // Seconds that a turn takes.
  float smoothness = 0.5f;

  void OnStarted() override;
  void OnTick() override;

 private:
  void SetRandomTarget();

  engine::Vec2 initialPosition, targetPosition, currentVelocity;
  float directionChangeTimer = 0;
};

}  // namespace UIModule

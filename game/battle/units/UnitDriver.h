#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Vec.h"

namespace engine {
class SceneObject;
}

namespace GameModule {

class RoleBehaviour;
class StoneWallBehaviour;

// How units of one side keep their distance. Standing is for those who stop to strike; see BattleModes::UnitCollision.
enum class Avoidance : std::uint8_t { Off, On, Standing };

// What moves a unit: the hex mover, or without the test flag PerformanceImproveV1 the follower of the grid's paths. The
// only place that knows which.
class UnitDriver {
 public:
  static std::unique_ptr<UnitDriver> For(RoleBehaviour& unit);
  virtual ~UnitDriver() = default;

  virtual void SetEnabled(bool enabled) = 0;
  virtual void SetCanMove(bool can) = 0;
  virtual void SetSpeed(float speed) = 0;
  virtual void SetLocalAvoidance(Avoidance avoidance) = 0;
  // One logic step on the way to a target, until it is this near.
  virtual void Walk(engine::SceneObject& target, float reach, float speed, float radius) = 0;
  // The unit was put elsewhere.
  virtual void Sync(bool clearPath) = 0;
  virtual void Forget() = 0;
  // Told at each step towards a building, also when there is none.
  virtual void Watch() {}
  // How far it has to walk to a target.
  virtual float WayTo(engine::SceneObject& target) = 0;
  // The wall of the other side that ends its way to the target, once it is in reach. None otherwise.
  virtual StoneWallBehaviour* WallInTheWay(engine::SceneObject& target, float reach) = 0;
};

}  // namespace GameModule

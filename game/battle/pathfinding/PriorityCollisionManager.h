#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

class EntityBase;

// Sends a unit of the older movement round another one that stands in its way: for a second it walks to a point beside
// it. Units on the hex paths go their way. Nothing drives it by itself; a caller updates units and grid, ages the
// redirections, then asks for each unit.
class PriorityCollisionManager final : public ToolModule::ManagerBase<PriorityCollisionManager> {
 public:
  engine::Task<> Init() override;

  // Who lives and where, as ProcessForwardAvoidance sees it until the next update.
  void UpdateSpatialGrid();
  // Ends redirections whose second is over: the units go on to their targets.
  void UpdateAvoidanceTargets();
  void ProcessForwardAvoidance(EntityBase& role);

  EntityBase* CheckForwardObstacle(const EntityBase& role, engine::Vec2 position, engine::Vec2 direction,
                                   float checkDistance);
  // To the left or the right of the way; the side away from the obstacle when both are free or neither is.
  engine::Vec2 CalculateAvoidanceDirection(const EntityBase& role, const EntityBase& obstacle, engine::Vec2 position,
                                           engine::Vec2 direction);

 private:
  using Cell = std::pair<int, int>;
  struct Placed {
    Cell cell;
    engine::Ref<EntityBase> role;
  };
  struct Redirection {
    engine::Ref<EntityBase> role;
    engine::Ref<engine::SceneObject> marker;
    engine::Vec2 point;
    float secondsLeft;
    // Goes on to its marker until the time is over, but is tested for obstacles again.
    bool arrived;
  };

  // Calls visit for each living unit of the cells round a point but this one.
  template <class F>
  void ForEachNeighbour(const EntityBase& role, engine::Vec2 position, F&& visit);
  bool IsPositionSafe(const EntityBase& role, engine::Vec2 position);

  std::vector<Placed> placed_;
  std::vector<Redirection> redirections_;
};

}  // namespace GameModule

#pragma once

#include <limits>
#include <unordered_map>
#include <vector>

#include "engine/base/Vec.h"
#include "engine/scene/Component.h"

namespace GameModule {

class EntityBase;

// Knows the battle's units by coarse cells and answers which opposing ones are the fewest steps away. Serves scenes
// that carry it; battles look for targets by other means.
class DynamicTargetFinder final : public engine::Component {
 public:
  using Cell = std::pair<int, int>;

  float gridCellSize = 5;
  // A unit keeps its cell and its distance until it has moved farther than this.
  float positionUpdateThreshold = 0.5f;

  // At the most so many units opposing this side, the fewest steps first; those without a way come last.
  std::vector<EntityBase*> GetClosestDynamicTargets(const EntityBase& requester, bool isEnemy, float range,
                                                    int roleNum);
  // The units of this side in the cells that cover the radius, cell by cell.
  std::vector<EntityBase*> GetCandidatesInRange(engine::Vec3 center, float radius, bool isEnemy) const;
  std::vector<Cell> GetNearbyGridCells(engine::Vec3 center, float radius) const;
  Cell GetGridCell(engine::Vec3 position) const;

  // Follows who joins, leaves and moves.
  void OnTick() override;

 private:
  static constexpr float kUnknown = std::numeric_limits<float>::infinity();

  struct RoleCacheData {
    engine::Vec3 lastPosition;
    float lastDistance = kUnknown;
    Cell gridCell;
    int lastSeen = 0;
  };

  // In steps; infinite beyond the range or without a way.
  static float CalculateHexDistance(const EntityBase& requester, const EntityBase& target, float maxStraightDistance);

  std::unordered_map<const EntityBase*, RoleCacheData> roleCache_;
  int tick_ = 0;
};

}  // namespace GameModule

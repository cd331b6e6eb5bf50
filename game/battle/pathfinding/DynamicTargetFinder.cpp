/*
 * Sorts the units of both sides into square ground cells and answers two kinds of search. OnTick
 * keeps roleCache_ in step with the registry; both searches walk the registry again but skip units
 * the cache does not hold, so a unit counts from the first tick that sees it. One search measures
 * hex steps afresh, the other relies on the cached cells.
 */
#include "game/battle/pathfinding/DynamicTargetFinder.h"

#include <algorithm>

#include "game/battle/board/HexSearch.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"

namespace GameModule {
namespace {

BattleEntities& UnitsOf(bool isEnemy) {
  return BattleSpatialQueryService::Instance().Registry().Roles(isEnemy);
}

}  // namespace

void DynamicTargetFinder::OnTick() {
  ++tick_;
  for (const bool isEnemy : {false, true}) {
    BattleEntities& units = UnitsOf(isEnemy);
    for (int index = 0; index < units.Count(); ++index) {
      const EntityBase* unit = units.Get(index);
      if (!unit) continue;
      const engine::Vec3 position = unit->Object().Position();
      const auto [entry, joined] = roleCache_.try_emplace(unit);
      RoleCacheData& data = entry->second;
      data.lastSeen = tick_;
      // lastPosition stays put below the threshold, so small moves add up: at 0.3 a tick in one
      // direction, the first move changes nothing and the second, at 0.6, renews the cell.
      if (joined || Distance(position, data.lastPosition) > positionUpdateThreshold) {
        data.lastPosition = position;
        data.lastDistance = kUnknown;
        data.gridCell = GetGridCell(position);
      }
    }
  }
  // Whatever this tick did not stamp is in neither list any more. The key is not followed here,
  // only the stamp is read.
  std::erase_if(roleCache_, [this](const auto& entry) { return entry.second.lastSeen != tick_; });
}

std::vector<EntityBase*> DynamicTargetFinder::GetClosestDynamicTargets(const EntityBase& requester, bool isEnemy,
                                                                       float range, int roleNum) {
  std::vector<std::pair<float, EntityBase*>> found;
  // isEnemy names the requester's side, hence the negation.
  BattleEntities& units = UnitsOf(!isEnemy);
  for (int index = 0; index < units.Count(); ++index) {
    EntityBase* unit = units.Get(index);
    const auto known = unit ? roleCache_.find(unit) : roleCache_.end();
    if (known == roleCache_.end()) continue;
    known->second.lastDistance = CalculateHexDistance(requester, *unit, range);
    found.emplace_back(known->second.lastDistance, unit);
  }
  // Infinite distances sort last and ties keep the registry's order: steps 4, infinite, 2, 4 with
  // a roleNum of 3 give 2, 4, 4.
  std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  if (static_cast<int>(found.size()) > roleNum) found.resize(std::max(roleNum, 0));
  std::vector<EntityBase*> closest;
  for (const auto& [distance, unit] : found) closest.push_back(unit);
  return closest;
}

float DynamicTargetFinder::CalculateHexDistance(const EntityBase& requester, const EntityBase& target,
                                                float maxStraightDistance) {
  engine::SceneObject* const targets[] = {&target.Object()};
  const int steps = HexSearch::FindNearestWithinDistance(&requester.Object(), targets, maxStraightDistance).way.length;
  return steps < 0 ? kUnknown : static_cast<float>(steps);
}

std::vector<EntityBase*> DynamicTargetFinder::GetCandidatesInRange(engine::Vec3 center, float radius,
                                                                   bool isEnemy) const {
  std::vector<EntityBase*> candidates;
  BattleEntities& units = UnitsOf(isEnemy);
  for (const Cell& cell : GetNearbyGridCells(center, radius)) {
    for (int index = 0; index < units.Count(); ++index) {
      EntityBase* unit = units.Get(index);
      const auto known = unit ? roleCache_.find(unit) : roleCache_.end();
      // Only the cell decides, so units somewhat beyond the radius come along. The cells differ
      // from each other and a unit has one, so no cell repeats a unit.
      if (known != roleCache_.end() && known->second.gridCell == cell) candidates.push_back(unit);
    }
  }
  return candidates;
}

std::vector<DynamicTargetFinder::Cell> DynamicTargetFinder::GetNearbyGridCells(engine::Vec3 center,
                                                                               float radius) const {
  std::vector<Cell> cells;
  const Cell middle = GetGridCell(center);
  // Rounded up because the centre may lie at the very edge of its cell: radius 7 with size 5 gives
  // a reach of 2, thus 5 by 5 cells.
  const int reach = static_cast<int>(std::ceil(radius / gridCellSize));
  for (int x = -reach; x <= reach; ++x) {
    for (int z = -reach; z <= reach; ++z) cells.emplace_back(middle.first + x, middle.second + z);
  }
  return cells;
}

DynamicTargetFinder::Cell DynamicTargetFinder::GetGridCell(engine::Vec3 position) const {
  // Floor instead of a plain cast, which would merge the cells on both sides of zero: with size 5,
  // x = -0.5 belongs to cell -1.
  return {static_cast<int>(std::floor(position.x / gridCellSize)),
          static_cast<int>(std::floor(position.z / gridCellSize))};
}

}  // namespace GameModule

/*
 * Answers which entities stand within a radius and which ones a moving projectile touches. The
 * query service gathers candidates from the registry's lists through BattleEntities::Near, then
 * tests life, side, activity and exact distance itself. The collision resolver builds on it: it
 * asks for a circle round the whole sweep and keeps what lies close enough to the line. Results go
 * into the caller's list, which is emptied first even when the query is refused.
 */
#include "game/battle/pathfinding/BattleSpatialQueryService.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"

namespace GameModule {
namespace {

using engine::Vec3;

std::string Text(Vec3 point) {
  return engine::Format("({0:F2}, {1:F2}, {2:F2})", point.x, point.y, point.z);
}

// The point of the way nearest to a target, on the ground.
Vec3 ClosestPointOnSegmentXZ(Vec3 start, Vec3 end, Vec3 target) {
  const engine::Vec2 way = (end - start).Ground();
  const float length = way.SquaredLength();
  // The length is squared, so this catches ways shorter than 0.01 and avoids dividing by zero; the
  // start then stands for the whole way.
  if (length <= 0.0001f) return {start.x, 0, start.z};
  // Example: from (0, 0, 0) to (10, 0, 0) with the target at (3, 5, 4), t is 30 / 100 = 0.3 and
  // the point is (3, 0, 0). Clamping keeps targets beyond the ends at the nearer end.
  const float t = engine::Clamp01((target - start).Ground().Dot(way) / length);
  return {start.x + way.x * t, 0, start.z + way.y * t};
}

}  // namespace

BattleSpatialQueryService& BattleSpatialQueryService::Instance() {
  static BattleSpatialQueryService instance;
  return instance;
}

bool BattleSpatialQueryService::IsEnabled() {
  return HexPathRuntimeService::IsEnabled();
}

int BattleSpatialQueryService::QueryEntitiesInRadiusNonAlloc(Vec3 center, float radius, bool ownerIsEnemy,
                                                             bool queryEnemy, BattleSpatialTargetMask targetMask,
                                                             Results& results) {
  results.clear();
  const auto refuse = [&](const char* why) {
    engine::Log::Error(engine::Format(why, Text(center), radius, ownerIsEnemy, queryEnemy));
    return 0;
  };
  if (!IsEnabled()) {
    return refuse("[BattleSpatialQueryService] A 组或未开启 PerformanceImproveV1 时调用了 B 组空间查询。");
  }
  // Written as a negation so that NaN is refused too.
  if (!(radius >= 0)) {
    return refuse(
        "[BattleSpatialQueryService] 半径不能为负数，center={0}, radius={1}, ownerIsEnemy={2}, queryEnemy={3}");
  }
  if (targetMask == BattleSpatialTargetMask::None) {
    return refuse(
        "[BattleSpatialQueryService] 查询目标类型不能为空。center={0}, radius={1}, ownerIsEnemy={2}, "
        "queryEnemy={3}");
  }

  // True means the enemy's side. A player's unit looking for enemies gives true, an enemy's unit
  // looking for enemies gives false, and with queryEnemy false the result is the owner's own side.
  const bool side = queryEnemy != ownerIsEnemy;
  const auto collect = [&](BattleEntities& entities, float reach) {
    for (EntityBase* entity : entities.Near(center, reach)) {
      // Alive comes first, because Near may still return entities destroyed in this frame. The
      // side matters for walls, which share one list.
      if (!entity->Alive() || entity->isDead || entity->isEnemy != side) continue;
      const engine::SceneObject& object = entity->Object();
      // Near allows some slack, so the distance is measured again against the exact reach.
      if (!object.ActiveInTree() || (object.Position() - center).SquaredLength() > reach * reach) continue;
      results.push_back(entity);
    }
  };
  const auto wanted = [&](BattleSpatialTargetMask kind) {
    return (static_cast<int>(targetMask) & static_cast<int>(kind)) != 0;
  };
  if (wanted(BattleSpatialTargetMask::Roles)) collect(registry_->Roles(side), radius);
  if (queryEnemy && wanted(BattleSpatialTargetMask::Architectures)) collect(registry_->Architectures(side), radius);
  if (queryEnemy && wanted(BattleSpatialTargetMask::Walls)) {
    // Walls are found a little further out: a radius of 5 reaches 5.25 for them.
    collect(registry_->walls, radius + BattleSpatialQueryConfig::DefaultWallRangeQueryPadding);
  }
  return static_cast<int>(results.size());
}

int BattleSpatialQueryService::QueryEnemyTargetsInRadiusNonAlloc(Vec3 center, float radius, bool attackerIsEnemy,
                                                                 BattleSpatialTargetMask targetMask, Results& results,
                                                                 bool allowFullMapWallFallback) {
  QueryEntitiesInRadiusNonAlloc(center, radius, attackerIsEnemy, true, targetMask, results);
  if (!allowFullMapWallFallback && !HexManager::TryGetOccupancyHexAt(center, true)) {
    // A building that is no architecture is a wall; units and architectures stay in the list.
    std::erase_if(results, [](EntityBase* entity) { return entity->IsBuilding() && !entity->AsArchitecture(); });
  }
  return static_cast<int>(results.size());
}

BattleProjectileCollisionResolver& BattleProjectileCollisionResolver::Instance() {
  static BattleProjectileCollisionResolver instance;
  return instance;
}

int BattleProjectileCollisionResolver::Sweep(Vec3 start, Vec3 end, bool attackerIsEnemy, float sweepRadius,
                                             BattleSpatialTargetMask targetMask,
                                             BattleSpatialQueryService::Results& results) {
  results.clear();
  // Tested here because the query could not notice it: a sweep of length 6 with a radius of -1
  // would ask for 2, which looks valid.
  if (!(sweepRadius >= 0)) {
    engine::Log::Error(engine::Format(
        "[BattleProjectileCollisionResolver] 实体线段扫掠半径不能为负数。start={0}, end={1}, sweepRadius={2}",
        Text(start), Text(end), sweepRadius));
    return 0;
  }
  // All in the circle round the sweep, then those that it touches.
  const float radius = (end - start).Ground().Length() * 0.5f + sweepRadius;
  BattleSpatialQueryService::Instance().QueryEntitiesInRadiusNonAlloc((start + end) * 0.5f, radius, attackerIsEnemy,
                                                                      true, targetMask, results);
  // Example: a sweep from (0, 0, 0) to (6, 0, 0) with radius 0.8 asks for 3.8 round (3, 0, 0). An
  // entity at (3, 0, 2) is in that circle but 2 away from the line, so it is dropped. Walls must
  // meet the same limit, without the query's padding.
  std::erase_if(results, [&](const EntityBase* entity) {
    const Vec3 position = entity->Object().Position();
    return (position - ClosestPointOnSegmentXZ(start, end, position)).Ground().SquaredLength() >
           sweepRadius * sweepRadius;
  });
  return static_cast<int>(results.size());
}

EntityBase* BattleProjectileCollisionResolver::TryGetFirstEnemyWallOnSegment(Vec3 start, Vec3 end, bool attackerIsEnemy,
                                                                             float sweepRadius) {
  Sweep(start, end, attackerIsEnemy, sweepRadius, BattleSpatialTargetMask::Walls, walls_);
  // Orders walls by how far along the way their nearest point lies, not by their distance from the
  // start. Walls level with or behind the start all give 0, and among equals the one listed first
  // wins.
  const auto met = [&](const EntityBase* wall) {
    return (ClosestPointOnSegmentXZ(start, end, wall->Object().Position()) - start).Ground().SquaredLength();
  };
  const auto first = std::min_element(walls_.begin(), walls_.end(),
                                      [&](const EntityBase* a, const EntityBase* b) { return met(a) < met(b); });
  return first == walls_.end() ? nullptr : *first;
}

}  // namespace GameModule

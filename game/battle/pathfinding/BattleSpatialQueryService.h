#pragma once

#include "game/battle/flow/PerBattle.h"
#include "game/battle/pathfinding/BattleEntityList.h"

namespace GameModule {

class ArchitectureBehaviour;
class RoleBehaviour;
class StoneWallBehaviour;

enum class BattleSpatialTargetMask { None = 0, Roles = 1, Architectures = 2, Walls = 4, AllEnemyEntities = 7 };

// Radii and times that units, projectiles and artifacts ask with.
namespace BattleSpatialQueryConfig {
constexpr int DefaultEntityResultCapacity = 128;
constexpr float DefaultWallRangeQueryPadding = 0.25f;
constexpr float DefaultAreaRefreshInterval = 0.15f;
constexpr float DefaultShockStaffInitialRadius = 5;
constexpr float DefaultYggdSeedRadius = 10;
constexpr float DefaultHealToItemRadius = 5;
constexpr float DefaultArrowWallSweepRadius = 0.8f;
constexpr float DefaultRangerProjectileSweepRadius = 0.6f;
constexpr float DefaultCavalrySprintSweepRadius = 1;
constexpr int DefaultProjectileHitIdCapacity = 32;
}  // namespace BattleSpatialQueryConfig

// Who stands on the board. Whoever creates an entity adds it, whoever ends it removes it.
struct BattleSpatialEntityRegistry {
  BattleEntityList<RoleBehaviour> playerRoles, enemyRoles;
  BattleEntityList<ArchitectureBehaviour> playerArchitectures, enemyArchitectures;
  // Of both sides; hidden ones may stay in the list.
  BattleEntityList<StoneWallBehaviour> walls;

  BattleEntityList<RoleBehaviour>& Roles(bool isEnemy) { return isEnemy ? enemyRoles : playerRoles; }
  BattleEntityList<ArchitectureBehaviour>& Architectures(bool isEnemy) {
    return isEnemy ? enemyArchitectures : playerArchitectures;
  }
};

// What an area that lasts knows of its surroundings.
struct BattleSpatialAreaQueryState {
  std::vector<RoleBehaviour*> ActiveRoles;
  std::vector<EntityBase*> QueryResults;

  void Clear() {
    ActiveRoles.clear();
    QueryResults.clear();
  }
};

// Answers who is near a point, without physics. Each query empties the caller's list, fills it with living, active
// entities (units first, then buildings, then walls; never by distance) and returns their number. The pointers are good
// for the running frame. Distances are measured in space.
class BattleSpatialQueryService {
 public:
  using Results = std::vector<EntityBase*>;

  static BattleSpatialQueryService& Instance();

  // With the paths' own flag. Switched off, every query logs an error and finds nobody.
  static bool IsEnabled();
  BattleSpatialEntityRegistry& Registry() { return *registry_; }

  // Of the side opposing the owner, or with queryEnemy false of its own, where only units are ever found.
  int QueryEntitiesInRadiusNonAlloc(engine::Vec3 center, float radius, bool ownerIsEnemy, bool queryEnemy,
                                    BattleSpatialTargetMask targetMask, Results& results);
  int QueryEnemyEntitiesInRadiusNonAlloc(engine::Vec3 center, float radius, bool attackerIsEnemy, Results& results) {
    return QueryEntitiesInRadiusNonAlloc(center, radius, attackerIsEnemy, true,
                                         BattleSpatialTargetMask::AllEnemyEntities, results);
  }
  // Of some kinds. Without the fallback, no walls from a point off the board.
  int QueryEnemyTargetsInRadiusNonAlloc(engine::Vec3 center, float radius, bool attackerIsEnemy,
                                        BattleSpatialTargetMask targetMask, Results& results,
                                        bool allowFullMapWallFallback = true);
  int QueryEnemyRolesInRadiusNonAlloc(engine::Vec3 center, float radius, bool attackerIsEnemy, Results& results) {
    return QueryEntitiesInRadiusNonAlloc(center, radius, attackerIsEnemy, true, BattleSpatialTargetMask::Roles,
                                         results);
  }
  int QueryAllyRolesInRadiusNonAlloc(engine::Vec3 center, float radius, bool ownerIsEnemy, Results& results) {
    return QueryEntitiesInRadiusNonAlloc(center, radius, ownerIsEnemy, false, BattleSpatialTargetMask::Roles, results);
  }

 private:
  PerBattle<BattleSpatialEntityRegistry> registry_;
};

// Finds what a projectile or a charging unit swept over in a frame. The sweep is measured on the ground.
class BattleProjectileCollisionResolver {
 public:
  static BattleProjectileCollisionResolver& Instance();

  int QueryEnemyEntitiesOnSegmentNonAlloc(engine::Vec3 start, engine::Vec3 end, bool attackerIsEnemy, float sweepRadius,
                                          BattleSpatialQueryService::Results& results) {
    return Sweep(start, end, attackerIsEnemy, sweepRadius, BattleSpatialTargetMask::AllEnemyEntities, results);
  }
  // The wall that is met first; none when the way is free.
  EntityBase* TryGetFirstEnemyWallOnSegment(engine::Vec3 start, engine::Vec3 end, bool attackerIsEnemy,
                                            float sweepRadius);

 private:
  int Sweep(engine::Vec3 start, engine::Vec3 end, bool attackerIsEnemy, float sweepRadius,
            BattleSpatialTargetMask targetMask, BattleSpatialQueryService::Results& results);

  BattleSpatialQueryService::Results walls_;
};

}  // namespace GameModule

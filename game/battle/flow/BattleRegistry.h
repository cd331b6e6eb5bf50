#pragma once

#include "game/battle/flow/SpawnLimits.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"

namespace GameModule {

// Who is on the board: the units of both sides in the order in which they came, and their numbers, which begin with 1
// in each battle. UnitSpawner brings them in.
class BattleRegistry {
 public:
  static BattleRegistry& Instance();

  // For a unit that is about to come: its tile, its shadow and its talents know it by this number from the beginning.
  int NextNumber() { return ++lastNumber_; }
  void Add(RoleBehaviour& unit, const BattleSpawnOptions& options);
  // With triggerTrySpawn its place is free for another; a unit that will be back keeps it.
  void Remove(RoleBehaviour& unit, bool triggerTrySpawn);
  // It keeps its number and its place.
  void ChangeSide(RoleBehaviour& unit);

  BattleEntityList<RoleBehaviour>& Roles(bool isEnemy) {
    return BattleSpatialQueryService::Instance().Registry().Roles(isEnemy);
  }
  BattleEntityList<ArchitectureBehaviour>& Architectures(bool isEnemy) {
    return BattleSpatialQueryService::Instance().Registry().Architectures(isEnemy);
  }
  // Rises whenever the units of a side change.
  int Version(bool isEnemy) const { return versions_[isEnemy]; }

 private:
  int lastNumber_ = 0;
  int versions_[2] = {};
};

}  // namespace GameModule

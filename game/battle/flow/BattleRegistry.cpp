/*
 * Enters units in the list of their side, takes them off and moves them across, raising that
 * side's version with each change. Add also ties a newcomer to its shadow, its parent and its
 * place in SpawnLimits before others hear of it. The lists belong to the spatial queries, so a
 * change made here is seen there at once.
 */
#include "game/battle/flow/BattleRegistry.h"

#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/RoleShadowManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"

namespace GameModule {
namespace {

PerBattle<BattleRegistry> registry;

void TellOfNewcomer(RoleBehaviour& unit) {
  using StrConstants::Events;
  EventModule::EventManager::Instance().TriggerEvent(
      unit.isEnemy ? Events::HasEnemyRoleCreat : Events::HasPlayerRoleCreat, &unit);
}

}  // namespace

BattleRegistry& BattleRegistry::Instance() {
  return *registry;
}

void BattleRegistry::Add(RoleBehaviour& unit, const BattleSpawnOptions& options) {
  Roles(unit.isEnemy).Add(unit);
  ++versions_[unit.isEnemy];
  unit.originalCampIsEnemy = unit.isEnemy;
  RoleShadowManager::Instance().Bind(&unit);
  unit.Object().SetParent(&BattleGameSceneManager::Instance().RoleRoot(unit.isEnemy));
  SpawnLimits::Instance().Take(unit, options);
  if (SpawnLimits::ignored) SpawnLimits::Instance().NotifyRoleCountChanged(unit.isEnemy);
  TellOfNewcomer(unit);
  BattleGameManager::Instance().TryApplyPauseToNewRole(unit);
}

void BattleRegistry::Remove(RoleBehaviour& unit, bool triggerTrySpawn) {
  // A unit that isn't on the list, say one already removed, changes nothing, so its place isn't
  // given back twice.
  if (!Roles(unit.isEnemy).Remove(unit)) return;
  ++versions_[unit.isEnemy];
  if (SpawnLimits::ignored) SpawnLimits::Instance().NotifyRoleCountChanged(unit.isEnemy);
  if (triggerTrySpawn) SpawnLimits::Instance().GiveBack(unit);
}

void BattleRegistry::ChangeSide(RoleBehaviour& unit) {
  // Must come before the flip, because Remove looks in the list of the unit's present side.
  Remove(unit, false);
  unit.isEnemy = !unit.isEnemy;
  Roles(unit.isEnemy).Add(unit);
  ++versions_[unit.isEnemy];
  TellOfNewcomer(unit);
}

}  // namespace GameModule

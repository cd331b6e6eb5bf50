/*
 * Adds the faction bonuses on top of the common unit behaviour. InitFaction sets a unit's starting
 * figures from its side's synergy effects, and later events do the rest: a health change switches
 * an orc's rage, and a death may send an undead unit into Rise instead of the usual end.
 */
#include "game/battle/units/FactionBehaviours.h"

#include "engine/base/Dice.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/SynergyEffectManager.h"
#include "game/battle/units/RoleShadowManager.h"
#include "game/battle/units/UnitDriver.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using DataModule::CardFettersType;

namespace {

constexpr float kRage = 1.5f;

}  // namespace

// --- Orcs

void OrcsBehaviour::Init(const SpawnOrder& order) {
  // Before its talents, which may change its health.
  raging_ = false;
  RoleBehaviour::Init(order);
}

void OrcsBehaviour::InitFaction() {
  auto& figures = *PropertyTemp;
  if (fetterType == CardFettersType::Orcs) {
    // Worked out from bornSpeed, not from the current speed, so that the bonus can't pile up.
    SetOwnSpeed(SynergyEffectManager::OrcsFetter2_MoveSpeed(bornSpeed, isEnemy));
  }
  figures.attack = RoleInfo->StrikesWith(figures.attack);
}

int OrcsBehaviour::DamageOf(int attackNum) {
  return SynergyEffectManager::OrcsFetter6_BuildingDamage(attackNum, isEnemy,
                                                          TargetType == GameModule::TargetType::Architecture);
}

void OrcsBehaviour::OnHealthChangeTalentTrigger() {
  RoleBehaviour::OnHealthChangeTalentTrigger();
  if (fetterType != CardFettersType::Orcs) return;
  const bool rages = SynergyEffectManager::OrcsFetter4_AttackSpeed(PropertyTemp->hp, PropertyTemp->maxHp, isEnemy);
  // Stores the new state and compares the old one, so only a change gets past. Without this, each
  // further wound would lend the speed again.
  if (std::exchange(raging_, rages) == rages) return;
  if (rages) return Lend(Stat::AttackSpeed, kRage, &raging_);
  // The address of raging_ marks the loan, so it must be the same one that was given to Lend.
  TakeBack(Stat::AttackSpeed, &raging_);
}

// --- Undead

void UndeadBehaviour::InitFaction() {
  CanRevival = SynergyEffectManager::UndeadFetter4_Revive(isEnemy);
}

void UndeadBehaviour::Dead(DeadType deadType) {
  if (!CanRevival) return RoleBehaviour::Dead(deadType);
  // A further death while the unit is down must not start a second Rise.
  if (isDead) return;
  FallForAWhile();
  Rise().Forget();
}

engine::Task<> UndeadBehaviour::Rise() {
  SetAnimation(Clip::Revival, true);
  co_await engine::Seconds(ClipLength(Clip::Revival));
  // The battle may have ended while the clip played; the unit is then recycled instead of rising.
  if (!CoreGameManager::Gaming) co_return UnitSpawner::Recycle(*this);
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/ToonBodySlam", Place());
  RiseAgain();
  // From here on chance decides, not the synergy: only a roll below 10 allows another rise.
  CanRevival = engine::Dice::Shared().Range(0, 100) < 10;
}

// --- Machines

void MachineBehaviour::InitFaction() {
  auto& figures = *PropertyTemp;
  figures.attack = SynergyEffectManager::MachineFetter4(figures.attack, isEnemy);
  figures.atkRange = bornAtkRange = SynergyEffectManager::MachineFetter2_Range(figures.atkRange, isEnemy);
}

}  // namespace GameModule

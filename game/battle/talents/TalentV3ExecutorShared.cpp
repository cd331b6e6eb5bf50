/*
 * Gives talent effects their common steps: rolling, turning attack into whole damage, finding
 * targets, wounding, healing, spawning and playing clips. Amounts usually start in ResolveValue
 * and then go to the damage methods. Both range searches share FindInRange, which chooses by the
 * kind of owner. Spawning answers false and logs a warning when it cannot serve a request; the
 * texts already logged are the state kept here between calls.
 */
#include "game/battle/talents/TalentV3ExecutorShared.h"

#include <algorithm>
#include <set>

#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/talents/TalentV3RuntimeController.h"
#include "game/battle/units/SkillHold.h"
#include "game/battle/units/UnitSpawner.h"

namespace GameModule {

using StrConstants::Cards;
using StrConstants::Units;

namespace {

using Mask = BattleSpatialTargetMask;
constexpr Mask kUnitsAndBuildings =
    static_cast<Mask>(static_cast<int>(Mask::Roles) | static_cast<int>(Mask::Architectures));

// Of the side that opposes this one. Walls know nobody.
Targets FindInRange(EntityBase& owner, float radius, bool opposing) {
  // The side passed on is the one that the wanted targets oppose. A player's unit passes false to
  // find enemies and true to find its own allies.
  const bool side = owner.isEnemy == opposing;
  if (!owner.AsRole() && !owner.AsArchitecture()) return Targets::Around(owner.Place(), 0, side, Mask::None);
  // Units look for units alone, while a building below looks for units and buildings.
  if (owner.AsRole()) return Targets::Around(owner.Place(), radius, side, Mask::Roles);
  return Targets::Around(owner.Place(), radius, side, kUnitsAndBuildings).Seen().Nearest(owner.Place(), -1);
}

template <class... A>
bool Refuse(std::string_view why, EntityBase& owner, const A&... args) {
  // Remembers whole texts with their arguments filled in, so a talent that fails over and over
  // warns once, while another id or count warns anew. The false result lets callers return the
  // call itself.
  static std::set<std::string> said;
  const auto [text, isNew] =
      said.insert("[TalentV3] 暂不支持 " + engine::Format(why, owner.AsRole() ? "Role" : "Architecture", args...));
  if (isNew) engine::Log::Warning(*text);
  return false;
}

engine::Task<> Stand(RoleBehaviour& unit, float seconds) {
  // The hold lives in the coroutine and so lasts until the wait is over.
  const SkillHold hold(unit);
  co_await engine::Seconds(seconds, unit.Living());
}

}  // namespace

bool TalentV3ExecutorShared::RollChance(float probability) {
  return engine::Dice::Shared().Value() < probability;
}

int TalentV3ExecutorShared::Scale(int damage, float factor) {
  // Rounds where the older talents cut: 10 at 0.26 gives 3. Damage below 1 and negative factors
  // give 0, so no result is negative.
  return damage < 1 ? 0 : std::max(engine::RoundToInt(static_cast<float>(damage) * factor), 0);
}

int TalentV3ExecutorShared::ResolveValue(const EntityBase& owner, float share) {
  // The fallen know their strength too: some talents act at the end.
  auto& entity = const_cast<EntityBase&>(owner);
  const RoleBehaviour* unit = entity.AsRole();
  const ArchitectureBehaviour* tower = entity.AsArchitecture();
  if (unit && unit->PropertyTemp) return Scale(unit->PropertyTemp->attack, share);
  return tower && tower->PropertyTemp ? Scale(tower->PropertyTemp->attack, share) : 0;
}

float TalentV3ExecutorShared::GetHpRatio(const EntityBase& entity) {
  // An owner without a maximum counts as empty, which also avoids dividing by zero.
  return entity.MaxHp() < 1 ? 0 : static_cast<float>(entity.Hp()) / static_cast<float>(entity.MaxHp());
}

Targets TalentV3ExecutorShared::FindEnemiesInRange(EntityBase& owner, float radius) {
  return FindInRange(owner, radius, true).Seen();
}

Targets TalentV3ExecutorShared::FindAlliesInRange(EntityBase& owner, float radius) {
  // The owner is on its own side and within its own range, so it has to be taken out.
  return FindInRange(owner, radius, false).Without(&owner);
}

EntityBase* TalentV3ExecutorShared::LivingTarget(const EntityBase& owner) {
  EntityBase* target = owner.CurrentTarget();
  return target && target->Stands() ? target : nullptr;
}

EntityBase* TalentV3ExecutorShared::TargetOrNearest(const EntityBase& owner) {
  // A standing target is kept even if somebody else is nearer. Callers must expect null when
  // neither search finds anyone.
  if (EntityBase* target = LivingTarget(owner)) return target;
  EntityBase* nearest = BattleSearch::GetNearObj(owner.isEnemy, owner.Place(), true, false, -1);
  return nearest && nearest->Stands() ? nearest : nullptr;
}

void TalentV3ExecutorShared::DealDirectDamage(EntityBase& owner, EntityBase& target, int damage) {
  // An amount of 0, as ResolveValue gives for an owner without figures, makes no blow at all.
  if (damage > 0 && !target.isDead) target.Wound(owner.BlowOf(damage));
}

void TalentV3ExecutorShared::HealPercent(EntityBase& entity, float percent) {
  if (entity.Hp() == entity.MaxHp()) return;
  if (RoleBehaviour* unit = entity.AsRole()) return unit->PercentRestoreHp(percent);
  // The share is of the maximum and not of what is missing: 500 at 0.1 adds 50.
  entity.AddHp(Scale(entity.MaxHp(), percent));
}

void TalentV3ExecutorShared::DealAreaDamage(EntityBase& owner, engine::Vec3 center, float radius, int damage) {
  Hit hit = owner.BlowOf(damage);
  hit.isBuild = false;
  BattleSearch::DamageEnemyEntitiesInRadius(center, radius, owner.isEnemy, hit);
}

bool TalentV3ExecutorShared::SpawnSummon(EntityBase& owner, std::string_view unitId, int count) {
  const RoleBehaviour* unit = owner.AsRole();
  const bool isSkeleton =
      StrConstants::UnitName(unitId) == Units::Skeleton || StrConstants::CardName(unitId) == Cards::Skeleton;
  if (!unit || !unit->IsActing() || !isSkeleton) {
    return Refuse("{0} 召唤：unitId={1}，count={2}", owner, unitId, count);
  }
  SpawnOrder skeleton = SpawnOrder::OfConvertedSkeleton(owner.isEnemy, owner.Place(), owner.cardLevel);
  skeleton.cardId.clear();
  UnitSpawner::SpawnLater(std::move(skeleton)).Forget();
  // True means that the order was placed; the skeleton comes through a task that nobody waits for.
  return true;
}

bool TalentV3ExecutorShared::SpawnZoneEffect(EntityBase& owner, std::string_view zoneEffectId, float radius,
                                             float seconds) {
  const RoleBehaviour* unit = owner.AsRole();
  TalentV3RuntimeController* talents = TalentV3RuntimeController::Of(owner);
  if (!unit || !unit->IsActing() || !talents || zoneEffectId.empty()) {
    return Refuse("{0} 区域效果生成：zoneEffectId={1}", owner, zoneEffectId);
  }
  // The picture is not drawn below scale 1, but the zone keeps its real radius: 0.5 works within
  // 0.5 and is shown at 1.
  talents->Zones().CreateZone({.center = owner.Place(),
                               .radius = radius,
                               .duration = seconds,
                               .effectPath = std::string(zoneEffectId),
                               .effectScale = std::max(radius, 1.f)});
  return true;
}

float TalentV3ExecutorShared::PlayAction(RoleBehaviour& unit, Clip preferred, Clip fallback) {
  const auto* figure = unit.Figure();
  if (!figure) return 0;
  const Clip clip = figure->HasAnimationClip(preferred) ? preferred : fallback;
  // Tested again because the fallback may be missing too. The 0 tells the caller that nothing was
  // played.
  if (!figure->HasAnimationClip(clip)) return 0;
  unit.SetAnimation(clip, Clip::Idle, true);
  return unit.ClipLength(clip);
}

void TalentV3ExecutorShared::PlayActionAndStand(RoleBehaviour& unit, Clip preferred, Clip fallback) {
  // Without a clip there is no length to wait for, so the unit is not held.
  if (const float seconds = PlayAction(unit, preferred, fallback); seconds > 0) Stand(unit, seconds).Forget();
}

float TalentV3ExecutorShared::SecondsToHit(const RoleBehaviour& unit, float otherwise) {
  const HitDelays& delays = unit.attackDamageDelay;
  // Takes the first delay alone; when there is none, or it is 0, the caller's own number serves.
  return delays.count > 0 && delays.seconds[0] > 0 ? delays.seconds[0] : otherwise;
}

}  // namespace GameModule

// Talents that change the ground for a while: thunder, fire, potions.
#include <algorithm>

#include "engine/base/Dice.h"
#include "game/battle/effects/AlchemistPotion.h"
#include "game/battle/effects/HellfireBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/battle/talents/TalentV3RuntimeController.h"
#include "game/battle/units/SkillHold.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;
using engine::Vec3;

namespace {

// Callers use AsRole() on the result without a check, which rests on the Roles mask. It reads the
// centre from the zone, so a zone that moves must be moved before this is called.
Targets UnitsIn(const TalentV3Zone& zone, const EntityBase& owner) {
  return Targets::Around(zone.center, zone.radius, owner.isEnemy, BattleSpatialTargetMask::Roles).Seen();
}

// Goes with its owner.
struct PeriodicThunderField : Arguments::PeriodicThunderField {
  bool Act(EntityBase& owner) const {
    auto* runtime = TalentV3RuntimeController::Of(owner);
    // Without a runtime there is nobody to keep the zone, so the cast fails before anything is
    // made.
    if (!runtime) return false;
    // A figure above 0 in the talent wins; otherwise the level decides. At level 3 with both
    // figures at 0, the slow is 0.3 and the share 0.5.
    const float slow = moveSlow > 0 ? moveSlow : level >= 2 ? 0.3f : 0.2f;
    const float byLevel = level == 3 ? 0.5f : level == 2 ? 0.4f : 0.3f;
    const float share = damageScale > 0 ? damageScale : byLevel;
    // The tick holds the owner by reference, so the zone must not tick once the owner is gone.
    runtime->Zones().CreateZone({.center = owner.Place(),
                                 .radius = radius,
                                 .duration = seconds,
                                 .onTick =
                                     [&owner, slow, share](TalentV3Zone& zone) {
                                       // Moved before the search, so the strike falls around where
                                       // the owner stands now and not where it cast.
                                       zone.center = owner.Place();
                                       for (EntityBase* enemy : UnitsIn(zone, owner)) {
                                         // Filed under the zone's id, by which onDispose takes
                                         // back whatever this zone has handed out.
                                         TalentV3ZoneDebuffRegistry::Apply(*enemy->AsRole(), zone.id, slow, 0);
                                         // Worked out at each strike, so a change in the owner's
                                         // figures counts while the field lasts.
                                         DealDirectDamage(owner, *enemy, ResolveValue(owner, share));
                                       }
                                     },
                                 .onDispose = [](TalentV3Zone& zone) { TalentV3ZoneDebuffRegistry::Remove(zone.id); },
                                 .effectPath = "EffectsBundle/Effects/SeerShaman_Skills",
                                 .attachEffectToTransform = true});
    return true;
  }
};

// Whoever burns to death comes back as a skeleton.
struct PeriodicAreaZoneDamage : Arguments::PeriodicAreaZoneDamage {
  bool Act(RoleBehaviour& owner) const {
    const RoleBehaviour* target = FindTarget(owner);
    if (!target) return false;
    // Place and damage are fixed here. A target that walks off during the windup is not followed;
    // the fire comes where it stood.
    Call(owner, target->Place(), ResolveValue(owner, share), seconds).Forget();
    return true;
  }

 private:
  // Its own target comes first, if that is a role. Otherwise it is the first standing one in the
  // order of the registry, which need not be the nearest.
  static const RoleBehaviour* FindTarget(const RoleBehaviour& owner) {
    EntityBase* target = LivingTarget(owner);
    if (target && target->AsRole()) return target->AsRole();
    auto& units = BattleRegistry::Instance().Roles(!owner.isEnemy);
    for (int i = 0; i < units.Count(); ++i) {
      if (EntityBase* unit = units.Get(i); unit && unit->Stands()) return unit->AsRole();
    }
    return nullptr;
  }
  static engine::Task<> Call(RoleBehaviour& unit, Vec3 place, int damage, float seconds) {
    // Held until this task ends, which is shortly after the windup and not when the fire goes out.
    const SkillHold hold(unit);
    PlayAction(unit, Clip::Attack);
    co_await engine::Seconds(0.3, unit.Living());
    // Built after the wait, so the blow carries the unit's state at that moment, though the damage
    // was settled in Act.
    Hit hit = unit.BlowOf(damage);
    hit.burnsToSkeleton = true;
    hit.skeletonLevel = unit.cardLevel;
    // Not awaited: the fire burns on by itself while the unit is free again.
    HellfireBehaviour::Call(hit, unit.isEnemy, place, seconds).Forget();
  }
};

// One of three, by chance.
struct PeriodicRandomPotionArea : Arguments::PeriodicRandomPotionArea {
  bool Act(RoleBehaviour& owner) const {
    // The cast from 0, 1 or 2 relies on PotionType counting from 0.
    const auto type = static_cast<PotionType>(engine::Dice::Shared().Range(0, 3));
    // The kind is rolled before the search. If healing comes up and there is no other friend, the
    // cast fails without trying another kind.
    const EntityBase* target = FindTarget(owner, type == PotionType::HealAllies);
    if (!target) return false;
    // The throw, and later the zone, read their figures through this pointer, so the talent has to
    // outlive both.
    Throw(owner, this, type, target->Place()).Forget();
    return true;
  }

 private:
  // The nearest; of friends first a wounded one.
  static EntityBase* FindTarget(const RoleBehaviour& owner, bool isFriend) {
    EntityBase* best = nullptr;
    const auto rank = [&](const EntityBase& unit) {
      // Pairs compare by their first part, and false comes before true: a wounded friend at
      // distance 3 beats a whole one at 1. For enemies the first part is false throughout, so
      // distance alone decides.
      return std::pair(isFriend && unit.Hp() >= unit.MaxHp(), (unit.Place() - owner.Place()).SquaredLength());
    };
    // For an owner with isEnemy false, a friend gives Roles(false) and a foe Roles(true); for the
    // other side it is the reverse.
    auto& units = BattleRegistry::Instance().Roles(isFriend == owner.isEnemy);
    for (int i = 0; i < units.Count(); ++i) {
      EntityBase* unit = units.Get(i);
      if (unit && unit->Stands() && unit != &owner && (!best || rank(*unit) < rank(*best))) best = unit;
    }
    return best;
  }
  static engine::Task<> Throw(RoleBehaviour& unit, const PeriodicRandomPotionArea* talent, PotionType type,
                              Vec3 place) {
    const SkillHold hold(unit);
    PlayAction(unit, Clip::Skill);
    co_await engine::Seconds(SecondsToHit(unit, 0.35f), unit.Living());
    const auto flask = co_await AlchemistPotionProjectileBehaviour::LoadBottle(unit.isEnemy);
    auto* bottle = BulletBehaviour::LaunchAs<AlchemistPotionProjectileBehaviour>(flask, unit.Place() + Vec3{0, 0.5f, 0},
                                                                                 {.point = place});
    // If no bottle flies, the potion is poured at once, so the cast is not lost.
    if (!bottle) co_return talent->Pour(unit, type, place);
    // The bottle may land after this task has ended, so the thrower is kept as a Life and asked
    // again. One who has died by then pours nothing.
    bottle->AddCallBack([thrower = engine::Life<RoleBehaviour>(&unit), talent, type, place] {
      if (thrower && !thrower->isDead) talent->Pour(*thrower, type, place);
    });
  }
  void Pour(RoleBehaviour& owner, PotionType type, Vec3 place) const {
    auto* runtime = TalentV3RuntimeController::Of(owner);
    if (!runtime) return;
    // Made only once the runtime is known, because it is the zone's onDispose that removes it.
    const engine::Ref<engine::SceneObject> look = AlchemistPotionAreaBehaviour::SpawnVisualOnly(place, type, seconds);
    runtime->Zones().CreateZone({.center = place,
                                 .radius = radius,
                                 .duration = seconds,
                                 .onTick = [this, &owner, type](TalentV3Zone& zone) { Work(owner, type, zone); },
                                 .onDispose =
                                     [look](TalentV3Zone& zone) {
                                       // The look is given the same seconds as the zone and may
                                       // have gone already.
                                       if (look) engine::Destroy(look.Get());
                                       TalentV3ZoneDebuffRegistry::Remove(zone.id);
                                     }});
  }
  void Work(RoleBehaviour& owner, PotionType type, const TalentV3Zone& zone) const {
    if (type == PotionType::HealAllies) {
      // Never less than 1, so a small share still heals a little at each tick.
      const int healed = std::max(1, ResolveValue(owner, healScale));
      for (EntityBase* ally : Targets::Allies(zone.center, zone.radius, owner.isEnemy)) {
        ally->AsRole()->AddImmediateHp(healed);
      }
      return;
    }
    for (EntityBase* enemy : UnitsIn(zone, owner)) {
      if (type == PotionType::SlowEnemies) {
        // Given anew at each tick to whoever is inside, always under the same zone id, so that one
        // Remove ends it.
        TalentV3ZoneDebuffRegistry::Apply(*enemy->AsRole(), zone.id, moveSlow, attackSlow);
      } else {
        DealDirectDamage(owner, *enemy, std::max(1, ResolveValue(owner, damageScale)));
      }
    }
  }
};

const TalentV3Effects<PeriodicThunderField, PeriodicAreaZoneDamage, PeriodicRandomPotionArea> effects;

}  // namespace
}  // namespace GameModule

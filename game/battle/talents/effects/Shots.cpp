// Talents that shoot more, or something else, than their owner does.
#include <algorithm>

#include "engine/scene/SceneTemplate.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/effects/CatapultsBulletBehaviour.h"
#include "game/battle/effects/DragonKnightBulletBahaviour.h"
#include "game/battle/effects/HelicopterBulletBehaviour.h"
#include "game/battle/effects/IceDragonBulletBehaviour.h"
#include "game/battle/effects/MeteoriteBehaviour.h"
#include "game/battle/effects/RangerBulletBehaviour.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/battle/units/Skills.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;
using AssetsModule::EffectManager;
using engine::Vec3;
using StrConstants::Cards;
using StrConstants::Units;

namespace {

// For use after a wait: the handle may have become empty by then, so it is tested before the
// entity behind it is asked.
bool IsStanding(const engine::Life<EntityBase>& entity) {
  return entity && entity->Stands();
}

// Anybody or anything of the other side, anywhere.
EntityBase* AnyEnemy(const RoleBehaviour& unit) {
  EntityBase* enemy = BattleSearch::GetNearObj(unit.isEnemy, {}, false, true, -1);
  // A find that no longer stands counts as none, so callers need to test for null alone.
  return enemy && enemy->Stands() ? enemy : nullptr;
}

// False means that no ball came into being. Callers then deal the damage themselves, so that the
// talent is not lost with the missile.
bool ThrowStone(RoleBehaviour& unit, const AssetsModule::Template& stone, EntityBase* target, int damage,
                float radius = CatapultsBulletBehaviour::kRange) {
  auto* ball = Skills::Shoot<CatapultsBulletBehaviour>(unit, stone, target, damage);
  if (ball) ball->exploseRange = radius;
  return ball != nullptr;
}

struct PeriodicStructureProjectile : Arguments::PeriodicStructureProjectile {
  // Target and damage are both settled before anything starts, so a false return has no visible
  // effect.
  bool Act(RoleBehaviour& owner) const {
    EntityBase* target = BattleSearch::GetArchitectureTarget(owner.Place(), owner.isEnemy);
    const int damage = ResolveValue(owner, share);
    if (!target || damage < 1) return false;
    Throw(owner, target, damage).Forget();
    return true;
  }
  // The target comes as a handle, not as a bare pointer, because it may fall or vanish during the
  // waits.
  static engine::Task<> Throw(RoleBehaviour& unit, engine::Life<EntityBase> target, int damage) {
    // Lives in the frame of the coroutine and is therefore let go however the throw ends, also
    // when a wait is broken off.
    const SkillHold hold(unit);
    PlayAction(unit, Clip::Attack);
    // Waits for the moment in the swing at which the blow lands. The wait is bound to the life of
    // the unit, so one that falls before it throws nothing.
    co_await engine::Seconds(Skills::LastHit(unit), unit.Living());
    const auto stone = co_await Skills::LoadMissile("StoneBall");
    // If the target fell in the meantime, the throw comes to nothing. If it stands but there is no
    // stone, it takes the damage directly.
    if (IsStanding(target) && !ThrowStone(unit, stone, target.Get(), damage)) DealDirectDamage(unit, *target, damage);
  }
};

// Archers first.
struct PeriodicSelectRemoteTargetDamage : Arguments::PeriodicSelectRemoteTargetDamage {
  bool Act(RoleBehaviour& owner) const {
    // Used where the row gives no radius: an attack range of 3 reaches 6, and a unit without a
    // range reaches 10.
    const float reach = owner.PropertyTemp->atkRange > 0 ? 2 * owner.PropertyTemp->atkRange : 10;
    EntityBase* target = nullptr;
    // The first enemy found is kept until a shooter turns up, which replaces it and ends the
    // search. Of fighter, fighter, archer the archer is taken; of two fighters, the first.
    for (EntityBase* enemy : FindEnemiesInRange(owner, radius > 0 ? radius : reach)) {
      const bool shoots = enemy->atkWayType == DataModule::AtkWayType::Remote;
      if (!target || shoots) target = enemy;
      if (shoots) break;
    }
    const int damage = ResolveValue(owner, share);
    if (!target || damage < 1) return false;
    PlayAction(owner, Clip::Attack);
    Fire(owner, target, damage).Forget();
    return true;
  }
  // The damage was reckoned before the load, the target is tested after it.
  static engine::Task<> Fire(RoleBehaviour& unit, engine::Life<EntityBase> target, int damage) {
    const auto bullet = co_await Skills::LoadMissile("BulletPro");
    if (IsStanding(target)) Skills::Shoot(unit, bullet, target.Get(), damage);
  }
};

// At everybody in reach, as often as it usually shoots, and it walks on.
struct PeriodicSuppressiveFire : Arguments::PeriodicSuppressiveFire {
  // Starts without looking for enemies, since Fire looks for them anew at each volley.
  bool Act(RoleBehaviour& owner) const {
    Fire(owner, seconds).Forget();
    return true;
  }
  static engine::Task<> Fire(RoleBehaviour& unit, float seconds) {
    constexpr float kFurther = 2;
    const auto missile =
        co_await Skills::LoadMissile(unit.isEnemy ? "Helicopter_Bullet_Red_Skill" : "Helicopter_Bullet_Blue_Skill");
    // The lower bound keeps the loop below moving; with a step of zero it would not end.
    const float interval = std::max(unit.PropertyTemp->atkOffset, 0.1f);
    // The first volley comes after one interval. With 3 seconds and an interval of 1 there are
    // three, at 1, 2 and 3; if the interval is longer than the time, there is none.
    for (float passed = interval; passed <= seconds; passed += interval) {
      co_await engine::Seconds(interval, unit.Living());
      // Searched after each wait from where the unit then stands, as it walks meanwhile. The
      // attack is read per shot too, so a change of strength counts from the next volley on.
      for (EntityBase* enemy : FindEnemiesInRange(unit, unit.PropertyTemp->atkRange + kFurther)) {
        Skills::Shoot<HelicopterBulletBehaviour>(unit, missile, enemy, unit.PropertyTemp->attack);
      }
    }
  }
};

// --- Whoever falls while it draws still shoots.

struct PeriodicMultiProjectileFreeze : Arguments::PeriodicMultiProjectileFreeze {
  bool Act(RoleBehaviour& owner) const {
    Fire(owner, enemies, seconds).Forget();
    return enemies > 0;
  }
  static engine::Task<> Fire(RoleBehaviour& unit, int count, float seconds) {
    const SkillHold hold(unit);
    PlayAction(unit, Clip::Attack);
    // Not bound to the life of the unit, unlike most waits in the talents around it.
    co_await engine::Seconds(0.2);
    const auto ice =
        co_await Skills::LoadMissile(unit.isEnemy ? "IceDragonBullet_Red_Skill" : "IceDragonBullet_Blue_Skill");
    // Chosen after the draw and the load, so no target has to be kept over a wait.
    for (EntityBase* enemy : BattleSearch::GetRandomNumberRole(unit.isEnemy, count, true)) {
      auto* ball = Skills::Shoot<IceDragonBulletBehaviour>(unit, ice, enemy, unit.PropertyTemp->attack);
      if (ball) ball->IsFreezeIceBall(seconds);
    }
  }
};

// The shooter may be thrown back.
engine::Task<> Pierce(RoleBehaviour& unit, int damage, int mostHits, float recoil) {
  // The second argument is set where the coroutine itself moves the unit: here with a recoil, in
  // SpitFire from the start.
  const SkillHold hold(unit, recoil > 0);
  const engine::Life<EntityBase> target = AnyEnemy(unit);
  if (!target) co_return;
  // Kept by value, as the target may be gone when the arrow is ready.
  const Vec3 aim = target->Place();
  unit.TurnTo(aim);
  PlayAction(unit, Clip::Attack);
  co_await engine::Seconds(Skills::LastHit(unit));
  const auto arrow = co_await Skills::LoadMissile("ArrowPro");
  Shot shot = UnitSpawner::ShotOf(unit, target.Get(), damage);
  // With the target gone, the arrow flies to where it stood when the draw began.
  if (!target) shot.point = aim;
  auto* shaft = BulletBehaviour::LaunchAs<RangerBulletBehaviour>(arrow, unit.Place(), shot);
  if (!shaft) co_return;
  shaft->critObb = unit.PropertyTemp->critObb;
  shaft->maxHitCount = mostHits;
  // A fallen shooter still gets its arrow off but is not thrown back.
  if (recoil <= 0 || unit.isDead) co_return;
  // Straight away from the aim, on the level. If the aim lies where the unit stands there is no
  // such direction, and it goes against its own facing.
  const Vec3 way = unit.GetXZDirection(aim), back = way.SquaredLength() > 0 ? -way : -unit.Object().Forward();
  // Clamped, so that a shooter at the edge is not pushed off the board.
  const Vec3 end = HexManager::ClampToBoard(unit.Place(), unit.Place() + back * recoil);
  co_await engine::MoveTo(&unit.Object(), end, 0.15f);
}

struct PeriodicPiercingProjectile : Arguments::PeriodicPiercingProjectile {
  // A recoil of 0 leaves the shooter where it is; for the rest this is the same shot as the one
  // with recoil below.
  bool Act(RoleBehaviour& owner) const {
    const int damage = ResolveValue(owner, share);
    if (damage > 0) Pierce(owner, damage, enemies, 0).Forget();
    return damage > 0;
  }
};

struct PeriodicPiercingProjectileWithRecoil : Arguments::PeriodicPiercingProjectileWithRecoil {
  bool Act(RoleBehaviour& owner) const {
    const int damage = ResolveValue(owner, share);
    if (damage > 0) Pierce(owner, damage, enemies, recoil).Forget();
    return damage > 0;
  }
};

// --- Heroes of the air and of stone

// On what stands nearest to the main tower of the other side.
engine::Task<> CallMeteor(RoleBehaviour& unit, float radius, int damage) {
  const SkillHold hold(unit);
  PlayAction(unit, Clip::Attack);
  co_await engine::Seconds(0.6, unit.Living());
  // The flash is mere show: if it cannot be loaded, the meteor comes all the same.
  if (const auto flash = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
          "EffectsBundle/Effects/FireballMissileFire")) {
    constexpr float kHeight = 30;
    engine::SceneObject* light = flash->Instantiate(unit.Place());
    engine::MoveTo(light, {unit.Place().x, kHeight, unit.Place().z}, 0.5f);
    // A little later than the 0.5 seconds of the climb, so that the light is not destroyed while
    // it is still being moved.
    engine::Destroy(light, 0.6f);
  }
  co_await engine::Seconds(0.6, unit.Living());
  // Looked for again, although Act has found one already: 1.2 seconds have passed, and that
  // building may have fallen.
  const EntityBase* target = BattleSearch::GetMainTowerNearArchitecture(unit.isEnemy);
  if (!target) co_return;
  EffectManager::Instance().ShowEffect(
      unit.isEnemy ? "EffectsBundle/Effects/MagicCircleRed" : "EffectsBundle/Effects/MagicCircleYellow",
      target->Place(), {5, 5, 5});
  // Given a place and not a target, so it comes down there whatever becomes of the building. It
  // runs on by itself while the caster is held for another half second.
  MeteoriteBehaviour::Drop(unit.BlowOf(damage), unit.isEnemy, target->Place(), radius, unit.PropertyTemp->critObb)
      .Forget();
  co_await engine::Seconds(0.5, unit.Living());
}

// Rises, rolls, spits fire at anybody, and comes down again whatever happens up there.
engine::Task<> SpitFire(RoleBehaviour& unit, float radius, int damage) {
  const SkillHold hold(unit, true);
  // Loaded before the rise, so that the dragon does not hang in the air waiting for it.
  const auto fire = co_await Skills::LoadMissile("DragonKnightFireBall");
  // Has to be taken before the rise, as the way down ends here.
  const Vec3 begin = unit.Place();
  engine::MoveTo(&unit.Object(), begin + Vec3{0, 6, 0}, 1);
  // Starts at 0.2 and takes 0.6 seconds, so the roll is over at 0.8, before the climb ends at 1
  // and the dragon turns to its target.
  engine::TurnAboutOwnAxes(&unit.Object(), {0, 0, 360}, 0.6f).SetDelay(0.2f);
  co_await engine::Seconds(1, unit.Living());
  // Without an enemy it goes straight on to the landing.
  if (const engine::Life<EntityBase> target = AnyEnemy(unit)) {
    engine::LookAtTo(&unit.Object(), target->Place(), 0.2f);
    co_await engine::Seconds(0.2, unit.Living());
    // The target may fall during the turn. Then there is no shot, but the pause and the landing
    // follow as usual.
    if (IsStanding(target)) {
      PlayAction(unit, Clip::Attack);
      auto* ball = Skills::Shoot<DragonKnightBulletBahaviour>(unit, fire, target.Get(), damage);
      if (ball) {
        ball->critObb = unit.PropertyTemp->critObb;
        ball->explosionRange = radius;
      } else {
        // Without a ball the same damage and radius are dealt at once where the target stands.
        DealAreaDamage(unit, target->Place(), radius, damage);
      }
    }
    co_await engine::Seconds(0.5, unit.Living());
  }
  // Takes out the tilt left from looking down at the target and keeps the heading.
  unit.Object().SetLocalEuler({0, unit.Object().LocalEuler().y, 0});
  co_await engine::MoveTo(&unit.Object(), begin, 0.5f);
}

// The target must exist at the call, since its place is read before any test. Act passes on only
// what FindTarget gave it.
engine::Task<> ThrowBigStone(RoleBehaviour& unit, engine::Life<EntityBase> target, float radius, int damage) {
  const SkillHold hold(unit);
  unit.TurnTo(target->Place());
  PlayAction(unit, Clip::Attack);
  co_await engine::Seconds(Skills::LastHit(unit), unit.Living());
  // A stone already swung is not wasted: if the first target fell, any enemy on the field will do.
  if (!IsStanding(target)) target = AnyEnemy(unit);
  const auto stone = co_await Skills::LoadMissile("StoneBall");
  if (target && !ThrowStone(unit, stone, target.Get(), damage, radius)) {
    DealAreaDamage(unit, target->Place(), radius, damage);
  }
}

struct PeriodicTargetAreaDamage : Arguments::PeriodicTargetAreaDamage {
  // Takes any entity, not just units. For an owner that is no unit, the shows with a missile fall
  // through to plain area damage.
  bool Act(EntityBase& owner) const {
    const int damage = ResolveValue(owner, share);
    if (damage < 1) return false;
    RoleBehaviour* unit = owner.AsRole();
    // What the row names goes before what the card of the owner suggests.
    const std::string_view show = !projectile.empty() ? projectile : ProjectileOf(owner.Card());
    if (show == "Meteor") {
      // Just asks whether there is a building at all; CallMeteor picks the one to hit when the
      // time comes.
      if (!BattleSearch::GetMainTowerNearArchitecture(owner.isEnemy)) return false;
      if (unit && unit->Kind() == Units::Mage) CallMeteor(*unit, radius, damage).Forget();
      return true;
    }
    EntityBase* target = FindTarget(owner);
    if (!target) return false;
    if (show == "Fireball" && unit && unit->Kind() == Units::DragonKnight) {
      SpitFire(*unit, radius, damage).Forget();
    } else if (show == "StoneBall" && unit && unit->Kind() == Units::SkeletonGiant) {
      ThrowBigStone(*unit, target, radius, damage).Forget();
    } else {
      DealAreaDamage(owner, target->Place(), radius, damage);
    }
    return true;
  }

 private:
  // Other cards get an empty name, which matches none of the shows and so ends in plain area
  // damage.
  static std::string_view ProjectileOf(StrConstants::CardName card) {
    return card == Cards::Mage            ? "Meteor"
           : card == Cards::DragonKnight  ? "Fireball"
           : card == Cards::SkeletonGiant ? "StoneBall"
                                          : "";
  }
  // Tries three ways in turn: the search of the card, then the target the owner has, then the
  // first enemy in range. Null if all of them fail.
  static EntityBase* FindTarget(EntityBase& owner) {
    // Twice the attack range, so 5 gives 10. An owner without that stat gets 0, which the last
    // search below lifts to 1.
    const float reach = 2 * owner.GetStat(Stat::AttackRange).value_or(0);
    EntityBase* target = nullptr;
    const StrConstants::CardName card = owner.Card();
    if (card == Cards::DragonKnight) target = BattleSearch::GetNearObj(owner.isEnemy, owner.Place(), false, true, -1);
    if (card == Cards::SkeletonGiant)
      target = BattleSearch::GetNearObj(owner.isEnemy, owner.Place(), true, false, reach);
    if (!target || !target->Stands()) target = LivingTarget(owner);
    if (target) return target;
    // Returns from the first round, so the loop merely takes the first enemy, if there is one.
    for (EntityBase* enemy : FindEnemiesInRange(owner, std::max(reach, 1.f))) return enemy;
    return nullptr;
  }
};

// Links the local structs above to the rest of the program; each new talent here has to be added.
const TalentV3Effects<PeriodicStructureProjectile, PeriodicSelectRemoteTargetDamage, PeriodicSuppressiveFire,
                      PeriodicMultiProjectileFreeze, PeriodicPiercingProjectile, PeriodicPiercingProjectileWithRecoil,
                      PeriodicTargetAreaDamage>
    effects;

}  // namespace
}  // namespace GameModule

// Talents that follow a hit, dealt or taken.
#include <algorithm>

#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/talents/TalentV3CurrencyService.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;
using AssetsModule::EffectManager;
using engine::Vec3;

namespace {

// Null for no entity as well as for one that isn't a unit, so callers need a single test.
RoleBehaviour* UnitOf(EntityBase* entity) {
  return entity ? entity->AsRole() : nullptr;
}

struct ChanceApplyStun : Arguments::ChanceApplyStun {
  void AfterAttack(EntityBase& owner, CombatEvent& hit) const {
    if (RoleBehaviour* unit = UnitOf(hit.target); unit && RollChance(chance)) unit->TryApplyStatus("stun", seconds);
  }
};

struct ChanceReflectIncomingDamage : Arguments::ChanceReflectIncomingDamage {
  void AfterHurt(EntityBase& owner, CombatEvent& hit) const {
    // Reckoned from originalDamage, not from damage: a share of 0.3 of 20 sends back 6.
    if (hit.target && RollChance(chance)) DealDirectDamage(owner, *hit.target, Scale(hit.originalDamage, share));
  }
};

// Friends beside the target feel it too.
struct ChainSplashDamage : Arguments::ChainSplashDamage {
  void AfterAttack(EntityBase& owner, CombatEvent& hit) const {
    constexpr float kBeside = 1;
    // A share of this hit, not of the owner's attack: 0.25 of 20 gives 5 to each one beside. Hits
    // too small to leave 1 do nothing.
    const int damage = Scale(hit.damage, share);
    if (!hit.target || damage < 1) return;
    int count = 0;
    // Searched from the target, so these are its friends, and the target itself isn't struck
    // again.
    for (EntityBase* other : FindAlliesInRange(*hit.target, kBeside)) {
      DealDirectDamage(owner, *other, damage);
      if (++count >= maxTargets) break;
    }
  }
};

// Bursts where the missile hits, or else where the target stands.
struct OnHitSplashDamage : Arguments::OnHitSplashDamage {
  void AfterAttack(EntityBase& owner, CombatEvent& hit) const {
    // Taken from the owner's attack; the hit's own damage only has to be at least 1.
    const int damage = ResolveValue(owner, share);
    if (!hit.target || hit.damage < 1 || damage < 1) return;
    RoleBehaviour* unit = owner.AsRole();
    // Only this kind of unit waits for its missile. The others, and this one when it has none,
    // burst at once at the target's place.
    BulletBehaviour* missile = unit && unit->Kind() == StrConstants::Units::FlyDragon ? unit->Bb.Get() : nullptr;
    if (!missile) return Burst(owner, hit.target->Place(), radius, damage);
    // The missile may arrive after the owner is gone, so the unit is held as a Life and tested
    // then. Radius and damage are copied, which fixes them at the time of the attack.
    missile->AddCallBack([unit = engine::Life<RoleBehaviour>(unit), missile, radius = radius, damage] {
      if (unit) Burst(*unit, missile->Object().Position(), radius, damage);
    });
  }
  static void Burst(EntityBase& owner, Vec3 place, float radius, int damage) {
    EffectManager::Instance().ShowEffect("EffectsBundle/Effects/ExplosionFireballSharpFire", place, {1, 1, 1});
    DealAreaDamage(owner, place, radius, damage);
  }
};

struct EveryNAttacksKnockback : Arguments::EveryNAttacksKnockback {
  struct State {
    int count = 0;
  };
  void AfterAttack(EntityBase& owner, State& state, CombatEvent& hit) const {
    RoleBehaviour* victim = UnitOf(hit.target);
    if (!victim && useCurrentTarget) victim = UnitOf(LivingTarget(owner));
    // Attacks without a unit to push don't count. With hits at 3, the first two only raise the
    // count, and the third pushes and starts again from 0.
    if (!victim || ++state.count < hits) return;
    state.count = 0;
    victim->Shock(0, owner.Place(), distance);
  }
};

// Each unit once, until the owner falls.
struct OnAttackApplyMoveSpeedSlow : Arguments::OnAttackApplyMoveSpeedSlow {
  struct State {
    std::vector<engine::Life<RoleBehaviour>> slowed;
  };
  void AfterAttack(EntityBase& owner, State& state, CombatEvent& hit) const {
    RoleBehaviour* unit = UnitOf(hit.target);
    if (!unit || !unit->IsActing()) return;
    // A unit already on the list isn't slowed again, so repeated hits don't add up.
    if (std::ranges::any_of(state.slowed, [&](const auto& each) { return each == unit; })) return;
    // Forgets units that are gone, which keeps the list from growing through a long battle.
    std::erase_if(state.slowed, [](const auto& each) { return !each; });
    // The state's address names the lender, so slows from different owners stay apart and each is
    // taken back by its own. A slow of 0.3 lends a factor of 0.7.
    unit->Lend(Stat::MoveSpeed, 1 - slow, &state);
    state.slowed.emplace_back(unit);
  }
  void OnDeathStart(EntityBase& owner, State& state, CombatEvent&) const { OnDetach(owner, state); }
  void OnDetach(EntityBase& owner, State& state) const {
    // The list is emptied as it is read, so the detaching that follows a death finds nothing left
    // to take back.
    for (const auto& unit : std::exchange(state.slowed, {})) {
      if (unit) unit->TakeBack(Stat::MoveSpeed, &state);
    }
  }
};

struct OnAttackChanceSpawnCurrency : Arguments::OnAttackChanceSpawnCurrency {
  void AfterAttack(EntityBase& owner, CombatEvent& hit) const {
    // One roll decides both the show and the coins; if it fails, nothing is seen either.
    if (!RollChance(chance)) return;
    // The miner's pick strikes the ground.
    if (owner.Card() == StrConstants::Cards::DwarfMiner) {
      const Vec3 place = owner.Place() + owner.Object().Forward() * 0.5f + Vec3{0, 0.5f, 0};
      EffectManager::Instance().ShowEffect("EffectsBundle/Effects/DwarfMiner_Skills", place);
      BattleGameSceneManager::Instance().PlayNearestHexShock(place);
    }
    TalentV3CurrencyService::GrantCurrency(owner, coins);
  }
};

struct OnAttackChanceStealCurrency : Arguments::OnAttackChanceStealCurrency {
  void AfterAttack(EntityBase& owner, CombatEvent& hit) const {
    if (RollChance(chance)) TalentV3CurrencyService::StealCurrency(owner, coins);
  }
};

// Some swings send more than one missile, each as strong as the first.
struct ProjectileSplitEveryNAttacks : Arguments::ProjectileSplitEveryNAttacks {
  struct State {
    int count = 0;
  };
  void AfterAttack(EntityBase& owner, State& state, CombatEvent& hit) const {
    // Hits without a target or damage don't count towards the split. With attacks at 3 and shots
    // at 2, each third counted hit sends two more missiles.
    if (!hit.target || hit.damage < 1 || ++state.count < attacks) return;
    state.count = 0;
    RoleBehaviour* unit = owner.AsRole();
    for (int i = 0; i < shots; ++i) {
      if (unit && unit->BulletRes) {
        // Not awaited, so all the extra shots wait side by side and leave together. A unit without
        // a missile, or a tower, deals the damage at once instead.
        ShootAgain(*unit, hit.target, hit.damage).Forget();
      } else {
        DealDirectDamage(owner, *hit.target, hit.damage);
      }
    }
  }
  static engine::Task<> ShootAgain(RoleBehaviour& unit, engine::Life<EntityBase> target, int damage) {
    // The unit is used by reference after the wait, so the wait is bound to its life. The target
    // is held as a Life, since it may fall meanwhile.
    co_await engine::Seconds(0.2, unit.Living());
    // The first target is kept only if it still stands and is still on the other side. Otherwise
    // the shot goes to the unit's current target, then to the nearest unit within reach, and last
    // to a building.
    EntityBase* aim = target && target->Stands() && target->isEnemy != unit.isEnemy ? target.Get() : LivingTarget(unit);
    const float reach = unit.PropertyTemp->atkRange;
    if (!aim) aim = BattleSearch::GetNearestRoleTarget(unit.Place(), unit.isEnemy, reach);
    if (!aim) {
      aim = BattleSearch::GetArchitectureTarget(unit.Place(), unit.isEnemy);
      // The search for buildings takes no range, so the distance is checked here. If nothing is
      // left to aim at, the shot is dropped.
      if (aim && Distance(aim->Place(), unit.Place()) > reach) aim = nullptr;
    }
    if (aim) UnitSpawner::Shoot(unit, unit.BulletRes, aim, damage);
  }
};

// The structs above are used only through this list, so a new talent here has to be added to it.
const TalentV3Effects<ChanceApplyStun, ChanceReflectIncomingDamage, ChainSplashDamage, OnHitSplashDamage,
                      EveryNAttacksKnockback, OnAttackApplyMoveSpeedSlow, OnAttackChanceSpawnCurrency,
                      OnAttackChanceStealCurrency, ProjectileSplitEveryNAttacks>
    effects;

}  // namespace
}  // namespace GameModule

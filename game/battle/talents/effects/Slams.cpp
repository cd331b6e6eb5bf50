// Talents with which units strike the ground round them.
#include <cmath>

#include "engine/base/Dice.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/battle/units/SkillHold.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;
using AssetsModule::EffectManager;
using engine::Vec3;

namespace {

constexpr float kSecondsToHit = 0.3f;

// Finds roles alone and no buildings. The callers rely on this when they use AsRole without
// testing it.
Targets UnitsAround(const RoleBehaviour& unit, Vec3 place, float radius) {
  return Targets::Around(place, radius, unit.isEnemy, BattleSpatialTargetMask::Roles).Seen();
}

void ShowSlam(const RoleBehaviour& unit, float wave, float stones) {
  EffectManager::Instance().ShowEffect("EffectsBundle/Effects/ToonBodySlam", unit.Place(), {wave, wave, wave});
  EffectManager::Instance().ShowEffect("EffectsBundle/Effects/GibletExplodeStone", unit.Place() + Vec3{0, 0.5f, 0},
                                       {stones, stones, stones});
}

// With less than 1 damage the stun is left out as well.
void Slam(RoleBehaviour& unit, float radius, int damage, float stun) {
  if (damage < 1) return;
  for (EntityBase* enemy : UnitsAround(unit, unit.Place(), radius)) {
    DealDirectDamage(unit, *enemy, damage);
    enemy->AsRole()->TryApplyStatus("stun", stun);
  }
}

struct PeriodicAreaDamageAndStun : Arguments::PeriodicAreaDamageAndStun {
  // With nobody in reach it returns before Cast, so the period is not taken up for a blow into the
  // air.
  bool Act(RoleBehaviour& owner, TalentPeriod& period) const {
    if (UnitsAround(owner, owner.Place(), radius).Count() == 0) return false;
    Strike(owner, this, period.Cast()).Forget();
    return true;
  }
  // The unnamed hold is a parameter of the coroutine and so lasts until the strike is over. The
  // talent is a bare pointer read after the wait, so it must outlive the strike.
  static engine::Task<> Strike(RoleBehaviour& unit, const PeriodicAreaDamageAndStun* talent, TalentPeriod::Hold) {
    PlayActionAndStand(unit, Clip::Attack);
    co_await engine::Seconds(SecondsToHit(unit, kSecondsToHit), unit.Living());
    ShowSlam(unit, 2, 1.5f);
    // By the level, where the row is silent.
    constexpr float kStuns[] = {1, 1.5f, 2, 3};
    // Level 1 gives 1.5 seconds, level 2 gives 2 and level 3 gives 3. Level 0 and those from 4 on
    // get the first entry, 1 second.
    const float stun = talent->seconds > 0 ? talent->seconds : kStuns[talent->level < 4 ? talent->level : 0];
    // The damage is reckoned after the wait, with the strength the unit has when the blow lands.
    Slam(unit, talent->radius, ResolveValue(unit, talent->share), stun);
  }
};

struct PeriodicAreaDamageAndFollowUpStun : Arguments::PeriodicAreaDamageAndFollowUpStun {
  bool Act(RoleBehaviour& owner, TalentPeriod& period) const {
    if (UnitsAround(owner, owner.Place(), radius).Count() == 0) return false;
    Strike(owner, this, period.Cast()).Forget();
    return true;
  }
  static engine::Task<> Strike(RoleBehaviour& unit, const PeriodicAreaDamageAndFollowUpStun* talent,
                               TalentPeriod::Hold) {
    PlayActionAndStand(unit, Clip::Attack);
    co_await engine::Seconds(SecondsToHit(unit, kSecondsToHit), unit.Living());
    ShowSlam(unit, 2, 1.5f);
    Slam(unit, talent->radius, ResolveValue(unit, talent->share), talent->seconds);
    // Bound to the life of the unit: if it falls between the two, the second wave does not come.
    co_await engine::Seconds(talent->followUpDelay, unit.Living());
    ShowSlam(unit, 4, 1.8f);
    const float stun = talent->followUpStunDuration > 0 ? talent->followUpStunDuration : talent->seconds;
    // The second wave is never narrower than the first: radius 2 with scale 1.5 reaches 3, with
    // scale 0 it still reaches 2.
    const float radius = talent->radius * std::max(talent->followUpRadiusScale, 1.f);
    // Stuns without damage, and looks for enemies anew, so it can catch some that the first blow
    // missed.
    for (EntityBase* enemy : UnitsAround(unit, unit.Place(), radius)) enemy->AsRole()->TryApplyStatus("stun", stun);
  }
};

// One blow after the other, each into another direction.
struct PeriodicMultiSlamAreaDamage : Arguments::PeriodicMultiSlamAreaDamage {
  bool Act(RoleBehaviour& owner, TalentPeriod& period) const {
    // Each blow lands half a step ahead in a direction not yet known, so together they can reach
    // radius + 0.5: for a radius of 2, that is 2.5.
    if (UnitsAround(owner, owner.Place(), std::max(radius + 0.5f, 1.f)).Count() == 0) return false;
    Strike(owner, this, period.Cast()).Forget();
    return true;
  }
  static engine::Task<> Strike(RoleBehaviour& unit, const PeriodicMultiSlamAreaDamage* talent, TalentPeriod::Hold) {
    constexpr float kAhead = 0.5f;
    const SkillHold hold(unit);
    const float byLevel = talent->level == 3 ? 0.6f : talent->level == 2 ? 0.5f : 0.4f;
    // Reckoned once, so all blows of one strike are equally strong. The share by level counts only
    // where the row gives none.
    const int damage = ResolveValue(unit, talent->share > 0 ? talent->share : byLevel);
    for (int i = 0; i < talent->slams && damage > 0; ++i) {
      unit.Object().SetEuler({0, engine::Dice::Shared().Range(0.f, 360.f), 0});
      PlayAction(unit, Clip::Skill);
      // A function and not a value, because it is asked again after the wait, when the unit may
      // have been moved.
      const auto ahead = [&unit] { return unit.Place() + unit.Object().Forward() * kAhead; };
      EffectManager::Instance().ShowEffect("EffectsBundle/Effects/ArmoredOrc_Skills", ahead() + Vec3{0, 0.5f, 0});
      co_await engine::Seconds(0.25, unit.Living());
      // Nobody is remembered from blow to blow, so an enemy where the circles overlap is hit
      // several times.
      for (EntityBase* enemy : UnitsAround(unit, ahead(), talent->radius)) DealDirectDamage(unit, *enemy, damage);
    }
  }
};

// A new slam must be named here too, since nothing outside can see the structs above.
const TalentV3Effects<PeriodicAreaDamageAndStun, PeriodicAreaDamageAndFollowUpStun, PeriodicMultiSlamAreaDamage>
    effects;

}  // namespace
}  // namespace GameModule

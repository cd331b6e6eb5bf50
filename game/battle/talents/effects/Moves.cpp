// Talents that throw their owner at its enemies: blinks, dashes, leaps and charges.
#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/battle/units/PandaFireDragonSplitHelper.h"
#include "game/battle/units/Skills.h"
#include "game/battle/units/SpeedLoan.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;
using AssetsModule::EffectManager;
using engine::Clock;
using engine::SceneObject;
using engine::Vec3;

namespace {

// An effect that a unit wears as long as this lives.
class Worn {
 public:
  Worn(const RoleBehaviour& unit, const char* effect, Vec3 place = {}, Vec3 euler = {}, float scale = 0)
      : anchor_(SceneObject::Create("TalentV3Fx", &unit.Object())) {
    // The effect hangs on an anchor of its own, so destroying that anchor takes away this effect
    // and leaves the unit's others alone.
    anchor_->SetLocalPosition(place);
    anchor_->SetLocalEuler(euler);
    EffectManager::Instance().ShowLoopEffect(effect, anchor_.Get(), 0, {scale, scale, scale});
  }
  ~Worn() {
    // The anchor is a child of the unit and may already have gone with it.
    if (anchor_) engine::Destroy(anchor_.Get());
  }
  // A copy would destroy the same anchor, and the effect would end with whichever went first.
  Worn(const Worn&) = delete;
  Worn& operator=(const Worn&) = delete;

 private:
  engine::Ref<SceneObject> anchor_;
};

// Straight towards a point, and as far past it as the distance goes; not off the board.
Vec3 DashEnd(const RoleBehaviour& unit, Vec3 towards, float distance) {
  // The distance counts from the unit and not from the target. With distance 5, a target 2 away is
  // passed by 3, while one 7 away is not reached.
  return HexManager::ClampToBoard(unit.Place(), unit.Place() + unit.GetXZDirection(towards) * distance);
}

// --- One move

struct PeriodicDashPathDamage : Arguments::PeriodicDashPathDamage {
  bool Act(RoleBehaviour& owner) const {
    // Even a unit with no range to speak of gets a little reach.
    const float reach = std::max(owner.PropertyTemp->atkRange, 0.1f);
    EntityBase* target = LivingTarget(owner);
    if (!target || Distance(target->Place(), owner.Place()) > reach) {
      // Its own target is kept while it is within reach; otherwise the nearest within reach takes
      // its place.
      target = BattleSearch::GetNearObj(owner.isEnemy, owner.Place(), true, false, reach);
    }
    if (!target || !target->Stands()) return false;
    // The time grows with the distance but not below 0.2 seconds: 5 takes 0.4, while 2 would take
    // 0.16 and gets 0.2.
    Dash(owner, DashEnd(owner, target->Place(), distance), std::max(distance * 0.08f, 0.2f), ResolveValue(owner, share))
        .Forget();
    return true;
  }
  static engine::Task<> Dash(RoleBehaviour& unit, Vec3 end, float seconds, int damage) {
    // Locals go in reverse order, so both effects are gone before the hold lets the unit act
    // again.
    const SkillHold hold(unit, true);
    const Worn trail(unit, "EffectsBundle/Effects/CleaveFire", {}, {-90, 0, 90});
    const Worn head(unit, "EffectsBundle/Effects/SoftPunchExtreme", {0, 4, 0});
    co_await Skills::Dash(unit, end, seconds, 0.8f, {damage, false});
  }
};

struct PeriodicBlinkAreaDamage : Arguments::PeriodicBlinkAreaDamage {
  bool Act(RoleBehaviour& owner) const {
    EntityBase* target = TargetOrNearest(owner);
    if (!target) return false;
    const Vec3 place = target->Place();
    // Takes the target's place on the ground but keeps the owner's own height.
    Blink(owner, {place.x, owner.Place().y, place.z}, radius, ResolveValue(owner, share)).Forget();
    return true;
  }
  static engine::Task<> Blink(RoleBehaviour& unit, Vec3 end, float radius, int damage) {
    const SkillHold hold(unit, true);
    Skills::Face(unit, end);
    unit.SetAnimation(Clip::Run, true);
    {
      // Lives in a block of its own, so the trail ends on arrival and not with the skill clip.
      const Worn trail(unit, "EffectsBundle/Effects/FireBigYellowV2");
      co_await engine::MoveTo(&unit.Object(), end, 0.2f);
      // The move is not given the unit's Living(), so it is asked here; otherwise a unit that fell
      // on the way would still explode.
      unit.Living().ThrowIfCancelled();
    }
    const float seconds = PlayAction(unit, Clip::Skill);
    EffectManager::Instance().ShowEffect("EffectsBundle/Effects/ExplosionFireballSharpFire", unit.Place(), {2, 2, 2});
    DealAreaDamage(unit, unit.Place(), radius, damage);
    // The blow falls as the clip starts; this wait only keeps the hold until the clip is over.
    co_await engine::Seconds(seconds, unit.Living());
  }
};

// Onto its target, or else to where the most enemies are.
std::optional<Vec3> FindLanding(const RoleBehaviour& unit) {
  constexpr float kCluster = 5, kSight = 10;
  const EntityBase* target = LivingTarget(unit);
  // Empty if there is neither a living target nor a crowd within sight; callers take that as no
  // cast.
  std::optional<Vec3> place =
      target ? std::optional(target->Place())
             : BattleSearch::GetMostDenseEnemyRolePosition(unit.isEnemy, unit.Place(), kCluster, kSight);
  if (place) place->y = unit.Place().y;
  return place;
}

// Shared by both leaping talents. The blow falls 0.5 seconds into the clip, around where the unit
// then is, and the hold lasts to the clip's end.
engine::Task<> Leap(RoleBehaviour& unit, Vec3 end, int damage) {
  constexpr float kHitDelay = 0.5f, kRadius = 5;
  const SkillHold hold(unit, true);
  Skills::Face(unit, end);
  co_await Skills::Leap(unit, end);
  const float seconds = PlayAction(unit, Clip::Skill);
  co_await engine::Seconds(kHitDelay, unit.Living());
  EffectManager::Instance().ShowEffect("EffectsBundle/Effects/Valkyrie_Skills", unit.Place() + Vec3{0, 0.5f, 0});
  DealAreaDamage(unit, unit.Place(), kRadius, damage);
  // Only the rest of the clip: of 1.2 seconds, 0.7 are left after the blow.
  co_await engine::Seconds(seconds - kHitDelay, unit.Living());
}

struct PeriodicJumpTargetDamage : Arguments::PeriodicJumpTargetDamage {
  bool Act(RoleBehaviour& owner) const {
    const auto landing = FindLanding(owner);
    if (landing) Leap(owner, *landing, ResolveValue(owner, share)).Forget();
    return landing.has_value();
  }
};

// Nothing hurts her from the leap to its end, and whom it kills makes her healthier for good. A leap gives her so much
// and no more; who falls after that ends it for her.
struct TimedInvincibleSlamHealOnKill : Arguments::TimedInvincibleSlamHealOnKill {
  struct State : TalentPeriod {
    // Weak, so that it only watches: the running leap owns the token, and once that task ends
    // OnKill finds it expired.
    std::weak_ptr<const void> leap;
    float gained = 0;
  };
  bool Act(RoleBehaviour& owner, State& state) const {
    const auto landing = FindLanding(owner);
    if (!landing) return false;
    // What it points to does not matter, only that somebody still holds it.
    const TalentPeriod::Hold leap = std::make_shared<char>();
    state.leap = leap;
    state.gained = 0;
    LeapSafely(owner, *landing, ResolveValue(owner, share), invincible, leap).Forget();
    return true;
  }
  void OnKill(EntityBase& owner, State& state, CombatEvent&) const {
    constexpr float kMost = 2;
    RoleBehaviour* unit = owner.AsRole();
    if (!unit || state.leap.expired()) return;
    // With healOnKill at 0.75, kills give 0.75, 0.75 and 0.5, which makes 2. The next one gives
    // nothing and ends the protection.
    const float gain = std::min(healOnKill, kMost - state.gained);
    if (gain <= 0) {
      // Makes any further kill of this leap stop at the check above.
      state.leap.reset();
      unit->isInvincible = false;
      return;
    }
    state.gained += gain;
    unit->AddPermanentMaxHpPercent(gain);
  }
  // The last parameter has no name but is needed: it lies in the task's frame and keeps the leap's
  // token alive until the task is over.
  static engine::Task<> LeapSafely(RoleBehaviour& unit, Vec3 end, int damage, bool invincible, TalentPeriod::Hold) {
    struct Safe {
      engine::Life<RoleBehaviour> unit;
      // Runs however the task ends, also when the leap is broken off, so the unit does not stay
      // invincible. The unit may be gone by then, hence the Life.
      ~Safe() {
        if (unit) unit->isInvincible = false;
      }
    };
    unit.isInvincible = invincible;
    const Safe safe{&unit};
    co_await Leap(unit, end, damage);
  }
};

struct PeriodicSplitDashExplode : Arguments::PeriodicSplitDashExplode {
  bool Act(RoleBehaviour& owner) const {
    // Both damages are worked out here at the start, and the helper's answer is passed on as the
    // answer of Act.
    return PandaFireDragonSplitHelper{.DragonCount = dragons,
                                      .PathDamage = ResolveValue(owner, share),
                                      .ExplosionDamage = ResolveValue(owner, blastShare),
                                      .ExplosionRadius = explosionRadius,
                                      .SearchRange = searchRange,
                                      .PathHitRadius = pathHitRadius,
                                      .DashDistance = dashDistance,
                                      .DashDuration = dashDuration,
                                      .ReappearScatterRadius = reappearScatterRadius}
        .Execute(owner);
  }
};

// --- One after the other, for some seconds

constexpr float kChargeRadius = 1;

// Runs at twice its speed past one enemy after the other.
struct PeriodicDashSpeedPathDamage : Arguments::PeriodicDashSpeedPathDamage {
  bool Act(RoleBehaviour& owner, TalentPeriod& period) const {
    // Starts even with no enemy around, since Charge waits for one. The hold from Cast() lives in
    // the task and so lasts as long as the charge.
    Charge(owner, seconds, share, period.Cast()).Forget();
    return true;
  }

 private:
  static engine::Task<> Charge(RoleBehaviour& unit, float seconds, float share, TalentPeriod::Hold) {
    constexpr double kLook = 0.2, kLongestLeg = 5;
    const SkillHold hold(unit);
    // Given back when the task ends, like the trail and the hold, so the unit does not keep the
    // double speed.
    const SpeedLoan faster(unit, Stat::MoveSpeed, 2);
    const Worn trail(unit, "EffectsBundle/Effects/SmokeWhiteTrail", {}, {}, 2);
    const double end = Clock::GameTime() + seconds;
    // The time is checked between legs only, so one that starts just before the end can run over
    // by up to kLongestLeg.
    while (Clock::GameTime() < end) {
      // Enemy and damage are found anew for each leg.
      if (const EntityBase* target = TargetOrNearest(unit)) {
        // The last leg is run to its end.
        co_await Skills::RunPast(unit, target->Place(), {ResolveValue(unit, share), false},
                                 Clock::GameTime() + kLongestLeg);
      } else {
        // Besides sparing the search, this wait gives control back; without it the loop would spin
        // in place while no enemy is there.
        co_await engine::Seconds(kLook, unit.Living());
      }
    }
  }
};

// Dashes straight at the nearest enemy, again and again.
struct PeriodicRepeatDashPathDamage : Arguments::PeriodicRepeatDashPathDamage {
  bool Act(RoleBehaviour& owner, TalentPeriod& period) const {
    // Looked for once before the start, so a cast with nobody in reach fails and does not hold the
    // unit.
    if (!FindTarget(owner)) return false;
    Charge(owner, this, period.Cast()).Forget();
    return true;
  }

 private:
  EntityBase* FindTarget(const RoleBehaviour& unit) const {
    // With reacquireTargetEachDash the nearest is taken each time; otherwise its living target is
    // kept while it is within one dash.
    EntityBase* target = reacquireTargetEachDash ? nullptr : LivingTarget(unit);
    if (!target || Distance(target->Place(), unit.Place()) > dashDistance) {
      target = BattleSearch::GetNearObj(unit.isEnemy, unit.Place(), true, false, dashDistance);
    }
    return target && target->Stands() ? target : nullptr;
  }
  static engine::Task<> Charge(RoleBehaviour& unit, const PeriodicRepeatDashPathDamage* talent, TalentPeriod::Hold) {
    const SkillHold hold(unit, true);
    const Worn trail(unit, "EffectsBundle/Effects/SmokeWhiteTrail", {}, {}, 2);
    // With seconds 2, a dash of 0.4 and a pause of 0.5, dashes start at 0, 0.9 and 1.8. The last
    // ends at 2.2, and no pause follows it.
    const double end = Clock::GameTime() + talent->seconds;
    while (Clock::GameTime() < end) {
      const EntityBase* target = talent->FindTarget(unit);
      // Unlike the running charge above, this one does not wait: with nobody in reach it is over,
      // and the unit is free early.
      if (!target) break;
      co_await Skills::Dash(unit, DashEnd(unit, target->Place(), talent->dashDistance), talent->dashDuration,
                            kChargeRadius, {ResolveValue(unit, talent->share), false});
      // It pauses between dashes only.
      if (Clock::GameTime() + talent->dashInterval >= end) break;
      co_await engine::Seconds(talent->dashInterval, unit.Living());
    }
  }
};

const TalentV3Effects<PeriodicDashPathDamage, PeriodicBlinkAreaDamage, PeriodicJumpTargetDamage,
                      TimedInvincibleSlamHealOnKill, PeriodicSplitDashExplode, PeriodicDashSpeedPathDamage,
                      PeriodicRepeatDashPathDamage>
    effects;

}  // namespace
}  // namespace GameModule

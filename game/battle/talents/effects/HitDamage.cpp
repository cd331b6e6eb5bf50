// Talents that make a blow stronger or weaker before it lands.
#include <algorithm>

#include "engine/base/Number.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;

namespace {

// --- Blows that the owner deals

struct ConditionalOutgoingDamagePercent : Arguments::ConditionalOutgoingDamagePercent {
  void BeforeAttack(EntityBase& owner, CombatEvent& hit) const {
    // With a raise of 0.25 a blow of 100 becomes 125. The event itself is changed, so what reads
    // it next builds on the new damage.
    if (Matches(targetFilter, owner, hit.target)) hit.damage = Scale(hit.damage, 1 + raise);
  }
};

struct ConditionalOutgoingDamagePercentBySelfHpThreshold
    : Arguments::ConditionalOutgoingDamagePercentBySelfHpThreshold {
  void BeforeAttack(EntityBase& owner, CombatEvent& hit) const {
    // Strictly below: at exactly the threshold there is no bonus.
    if (GetHpRatio(owner) < health) hit.damage = Scale(hit.damage, 1 + raise);
  }
};

struct ConditionalOutgoingDamagePercentOnIsolatedTarget : Arguments::ConditionalOutgoingDamagePercentOnIsolatedTarget {
  void BeforeAttack(EntityBase& owner, CombatEvent& hit) const {
    constexpr float kAlone = 2;
    // Searched from the target, so these are the target's own friends and not the owner's.
    if (hit.target && FindAlliesInRange(*hit.target, kAlone).Count() == 0) hit.damage = Scale(hit.damage, 1 + raise);
  }
};

struct DistanceScaledOutgoingDamagePercent : Arguments::DistanceScaledOutgoingDamagePercent {
  void BeforeAttack(EntityBase& owner, CombatEvent& hit) const {
    if (!hit.target) return;
    // With distance 10 and most 0.5, a target 3 away takes 1.3 times the damage, and from 5 on it
    // stays at 1.5. As a divisor, distance must not be 0.
    hit.damage = Scale(hit.damage, 1 + std::min(Distance(owner.Place(), hit.target->Place()) / distance, most));
  }
};

struct ChanceCurrentHealthDamage : Arguments::ChanceCurrentHealthDamage {
  void BeforeAttack(EntityBase& owner, CombatEvent& hit) const {
    // The roll comes last, so chance is not spent on a blow without target or damage.
    if (!hit.target || hit.damage < 1 || !RollChance(chance)) return;
    // Lifts the blow to a share of the health that is left, and never lowers it. With health 0.1
    // and 500 left, a blow of 30 becomes 50 and one of 80 stays 80.
    hit.damage = std::max(hit.damage, Scale(hit.target->Hp(), health));
  }
};

// Each blow on the same target is stronger than the last.
struct ConsecutiveSameTargetDamageRamp : Arguments::ConsecutiveSameTargetDamageRamp {
  struct State {
    engine::Life<EntityBase> target;
    int lastDamage = 0;
  };
  void BeforeAttack(EntityBase& owner, State& state, CombatEvent& hit) const {
    if (!hit.target || hit.damage < 1) return;
    // Grows from the last blow and not from this one's own damage: with a raise of 0.1, 100 is
    // followed by 110 and then 121.
    if (state.target == hit.target) hit.damage = Scale(state.lastDamage, 1 + raise);
    // Stored after the raise, which is what makes it compound. A new target starts again from its
    // own plain damage.
    state = {hit.target, hit.damage};
  }
};

// So many hits on one target, and all further ones are stronger.
struct SameTargetHitCountDamageBonus : Arguments::SameTargetHitCountDamageBonus {
  struct State {
    engine::Life<EntityBase> target;
    int count = 0;
  };
  void BeforeAttack(EntityBase& owner, State& state, CombatEvent& hit) const {
    // Only reads the count, which AfterAttack moves on. With hits at 3, three blows land plain and
    // the fourth is the first to be stronger.
    if (hit.target && state.target == hit.target && state.count >= hits) hit.damage = Scale(hit.damage, 1 + raise);
  }
  void AfterAttack(EntityBase& owner, State& state, CombatEvent& hit) const {
    if (!hit.target) return;
    // Another target starts from 0, so coming back to an earlier one means counting all over
    // again.
    if (state.target != hit.target) state = {hit.target, 0};
    ++state.count;
  }
};

struct MoveSpeedAndFirstHitBonusVsNewTarget : Arguments::MoveSpeedAndFirstHitBonusVsNewTarget {
  struct State {
    engine::Life<EntityBase> target;
    std::optional<float> speedBefore;
  };
  void OnAttach(EntityBase& owner, State& state) const {
    // Read before the raise, so that OnDetach can put the old speed back. If the owner has no such
    // figure this stays empty and nothing is put back.
    state.speedBefore = owner.GetStat(Stat::MoveSpeed);
    owner.RaiseStat(Stat::MoveSpeed, speed, false);
  }
  void OnDetach(EntityBase& owner, State& state) const {
    if (state.speedBefore) owner.SetStat(Stat::MoveSpeed, *state.speedBefore);
  }
  void BeforeAttack(EntityBase& owner, State& state, CombatEvent& hit) const {
    // Only the last target is remembered: blows on A, B and A again all get the bonus. A blow
    // without damage is not noted, so the bonus waits for the first real one.
    if (!hit.target || hit.damage < 1 || state.target == hit.target) return;
    state.target = hit.target;
    hit.damage = Scale(hit.damage, 1 + raise);
  }
};

// --- Blows that meet the owner

struct ConditionalIncomingDamageReduction : Arguments::ConditionalIncomingDamageReduction {
  void BeforeHurt(EntityBase& owner, CombatEvent& hit) const {
    // With a cut of 0.3 a blow of 100 lands as 70.
    if (Matches(targetFilter, owner, hit.target)) hit.damage = Scale(hit.damage, 1 - cut);
  }
};

struct ConditionalIncomingMissPercent : Arguments::ConditionalIncomingMissPercent {
  void BeforeHurt(EntityBase& owner, CombatEvent& hit) const {
    // Added and not set, so chances from several talents sum up: 0.1 and 0.15 make 0.25.
    if (Matches(targetFilter, owner, hit.target)) hit.extraMissChance += chance;
  }
};

struct ConditionalDamageImmunityChance : Arguments::ConditionalDamageImmunityChance {
  void BeforeHurt(EntityBase& owner, CombatEvent& hit) const {
    // The roll is made only if there is damage to stop and health is low enough.
    if (hit.damage > 0 && GetHpRatio(owner) < health && RollChance(chance)) hit.damage = 0;
  }
};

struct OnHurtChanceReduceDamage : Arguments::OnHurtChanceReduceDamage {
  void BeforeHurt(EntityBase& owner, CombatEvent& hit) const {
    if (hit.damage < 1 || !Matches(targetFilter, owner, hit.target) || !RollChance(chance)) return;
    // exchange stores the new damage and hands back the old: with a cut of 0.4, damage goes from
    // 50 to 30 and before is 50. The clamp stops a cut above 1 from turning damage negative.
    const int before = std::exchange(hit.damage, Scale(hit.damage, 1 - engine::Clamp01(cut)));
    // A small blow can round back to what it was; then nothing was held off and nothing is shown.
    if (hit.damage == before || !hit.target) return;
    AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/PowerboxPickupColShield",
                                                       hit.target->Place() + engine::Vec3{0, 1, 0});
  }
};

const TalentV3Effects<ConditionalOutgoingDamagePercent, ConditionalOutgoingDamagePercentBySelfHpThreshold,
                      ConditionalOutgoingDamagePercentOnIsolatedTarget, DistanceScaledOutgoingDamagePercent,
                      ChanceCurrentHealthDamage, ConsecutiveSameTargetDamageRamp, SameTargetHitCountDamageBonus,
                      MoveSpeedAndFirstHitBonusVsNewTarget, ConditionalIncomingDamageReduction,
                      ConditionalIncomingMissPercent, ConditionalDamageImmunityChance, OnHurtChanceReduceDamage>
    effects;

}  // namespace
}  // namespace GameModule

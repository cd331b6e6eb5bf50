// Talents that act when somebody falls, or when their owner is close to it.
#include "engine/base/Number.h"
#include "game/battle/talents/StatRaise.h"
#include "game/battle/talents/TalentV3CurrencyService.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;

namespace {

struct OnKillChanceSpawnCurrency : Arguments::OnKillChanceSpawnCurrency {
  void OnKill(EntityBase& owner, CombatEvent& kill) const {
    if (RollChance(chance)) TalentV3CurrencyService::GrantCurrency(owner, coins, kill.target);
  }
};

struct OnDeathAreaDamage : Arguments::OnDeathAreaDamage {
  void OnDeath(EntityBase& owner, CombatEvent&) const {
    AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/PoisonSkullExplosion",
                                                       owner.Place() + engine::Vec3{0, 0.5f, 0});
    const int damage = ResolveValue(owner, share);
    if (damage < 1) return;
    for (EntityBase* enemy : FindEnemiesInRange(owner, radius)) DealDirectDamage(owner, *enemy, damage);
  }
};

// Its count goes on where it stopped when it is weak again.
struct ConditionalPeriodicSelfHealByMaxHp : Arguments::ConditionalPeriodicSelfHealByMaxHp {
  struct State {
    float elapsed = 0;
  };
  void OnTick(EntityBase& owner, State& state, CombatEvent& tick) const {
    if (GetHpRatio(owner) >= health || (state.elapsed += tick.deltaTime) < interval) return;
    state.elapsed = 0;
    HealPercent(owner, heal);
  }
};

// --- Each kill, or each swing, raises a figure for good, up to a number of them.

struct Stacks {
  // What is whole, as an attack, takes less or more than each step; the next one makes up for it.
  float born = 0, reached = 0, missing = 0;
  int count = 0;

  void Begin(const EntityBase& owner, Stat stat) { born = reached = owner.GetStat(stat).value_or(0); }
  // Returns by how much.
  float Grow(EntityBase& owner, Stat stat, float raise, int most, bool ofBorn) {
    const float step = raise * (ofBorn ? born : reached), before = owner.GetStat(stat).value_or(0);
    if (count >= most || !StatRaise::Add(owner, stat, step + missing)) return 0;
    ++count;
    reached += step;
    const float grown = owner.GetStat(stat).value_or(before) - before;
    missing += step - grown;
    return grown;
  }
  void End(EntityBase& owner, Stat stat) const { owner.SetStat(stat, born); }
};

struct OnKillStackingSelfStatPercent : Arguments::OnKillStackingSelfStatPercent {
  using State = Stacks;
  void OnAttach(EntityBase& owner, State& state) const { state.Begin(owner, stat); }
  void OnKill(EntityBase& owner, State& state, CombatEvent&) const { state.Grow(owner, stat, raise, most, ofBase); }
  void OnDetach(EntityBase& owner, State& state) const { state.End(owner, stat); }
};

struct StackPermanentSelfStatBuff : Arguments::StackPermanentSelfStatBuff {
  using State = Stacks;
  void OnAttach(EntityBase& owner, State& state) const { state.Begin(owner, stat); }
  void BeforeAttack(EntityBase& owner, State& state, CombatEvent& hit) const {
    const float step = state.Grow(owner, stat, raise, most, ofBase);
    // The blow on its way has the new strength.
    if (stat == Stat::Attack) hit.damage += engine::RoundToInt(step);
  }
  void OnDetach(EntityBase& owner, State& state) const { state.End(owner, stat); }
};

const TalentV3Effects<OnKillChanceSpawnCurrency, OnDeathAreaDamage, ConditionalPeriodicSelfHealByMaxHp,
                      OnKillStackingSelfStatPercent, StackPermanentSelfStatBuff>
    effects;

}  // namespace
}  // namespace GameModule

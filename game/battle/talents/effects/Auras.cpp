// Talents that work on whoever is near, as long as the owner lives.
#include <algorithm>
#include <list>

#include "game/battle/talents/StatRaise.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;

namespace {

// Friends with a raised figure. Who leaves, falls or changes sides gives it back.
struct StatAura {
  struct Raised {
    engine::Life<EntityBase> ally;
    // Starts as true so that the sweep at the end of the same Refresh does not throw out a friend
    // who has just joined.
    bool isNear = true;
    StatRaise raise = {};
  };
  std::list<Raised> raised;

  // Marks everyone as away, marks again those found in range who pass mayJoin, then takes the
  // raise back from the rest. A friend who stays near but no longer passes mayJoin loses it as
  // well.
  void Refresh(EntityBase& owner, float radius, Stat stat, float by, auto mayJoin) {
    for (Raised& each : raised) each.isNear = false;
    for (EntityBase* ally : FindAlliesInRange(owner, radius)) {
      if (!mayJoin(*ally)) continue;
      const auto known = std::ranges::find_if(raised, [&](const Raised& each) { return each.ally == ally; });
      if (known != raised.end()) {
        // Already raised: it is only marked, so the figure does not climb with each Refresh.
        known->isNear = true;
        continue;
      }
      Raised& next = raised.emplace_back();
      next.ally = ally;
      // The entry is made first because Begin writes into its raise. If Begin fails, the entry
      // goes again, and the next Refresh gets another try.
      if (!next.raise.Begin(*ally, stat, by)) raised.pop_back();
    }
    // TakeBack returns true so that it can stand in the condition. The list asks once for each
    // entry, so nothing is undone twice.
    std::erase_if(raised, [](Raised& each) { return !each.isNear && TakeBack(each); });
  }
  // Clearing afterwards makes a second call do nothing.
  void End() {
    for (Raised& each : raised) TakeBack(each);
    raised.clear();
  }

 private:
  // Also from the fallen: some rise again.
  static bool TakeBack(Raised& each) {
    if (EntityBase* ally = each.ally.Get()) each.raise.Undo(*ally);
    return true;
  }
};

struct PersistentAuraStatBuff : Arguments::PersistentAuraStatBuff {
  using State = StatAura;
  // Runs on each tick, so a friend gains or loses the raise as soon as it crosses the radius or
  // its match changes.
  void OnTick(EntityBase& owner, State& state, CombatEvent&) const {
    state.Refresh(owner, radius, stat, raise, [&](EntityBase& ally) { return Matches(targetFilter, owner, &ally); });
  }
  void OnDetach(EntityBase& owner, State& state) const { state.End(); }
};

struct PeriodicAuraDamageReduction : Arguments::PeriodicAuraDamageReduction {
  struct State : StatAura {
    float elapsed = 0;
  };
  void OnTick(EntityBase& owner, State& state, CombatEvent& tick) const {
    // Between rounds nothing is looked at, so who walks away keeps the raise until the next one.
    // The overshoot is dropped: with an interval of 1 and ticks of 0.4, a round comes every 1.2
    // seconds.
    if ((state.elapsed += tick.deltaTime) < interval) return;
    state.elapsed = 0;
    state.Refresh(owner, radius, stat, raise, [](EntityBase& ally) { return ally.AsRole() != nullptr; });
  }
  void OnDetach(EntityBase& owner, State& state) const { state.End(); }
};

struct PeriodicAuraHealAllies : Arguments::PeriodicAuraHealAllies {
  struct State {
    float elapsed = 0;
  };
  void OnTick(EntityBase& owner, State& state, CombatEvent& tick) const {
    if ((state.elapsed += tick.deltaTime) < interval) return;
    state.elapsed = 0;
    for (EntityBase* ally : FindAlliesInRange(owner, radius)) {
      if (ally->AsRole()) HealPercent(*ally, heal);
    }
  }
};

// Death to enemies, strength to the dead.
struct PersistentAuraEnemyDot : Arguments::PersistentAuraEnemyDot {
  struct State {
    float elapsed = 0;
  };
  void OnAttach(EntityBase& owner) const {
    constexpr float kUsualRadius = 2.6f;
    // This limits only the look; the damage and healing in OnTick work for other owners too.
    if (owner.Card() != StrConstants::Cards::DeathKnight || !owner.AsRole()) return;
    AssetsModule::EffectManager::Instance().ShowLoopEffect(
        "EffectsBundle/Effects/SiWangGuangHuan", &owner.Object(),
        [knight = engine::Life<EntityBase>(&owner)] { return !knight || !knight->Stands(); }, {},
        [size = std::max(radius / kUsualRadius, 1.f)](engine::SceneObject& aura) -> std::function<void()> {
          const engine::Vec3 before = aura.LocalScale();
          aura.SetLocalScale(before * size);
          return [&aura, before] { aura.SetLocalScale(before); };
        });
  }
  void OnTick(EntityBase& owner, State& state, CombatEvent& tick) const {
    if ((state.elapsed += tick.deltaTime) < interval) return;
    // Keeps the overshoot, so rounds do not drift. There is one round at most in a tick; after a
    // long one, the following ticks catch up.
    state.elapsed -= interval;
    const int damage = ResolveValue(owner, share);
    // Without damage only the blows are left out; the undead are still healed.
    if (damage > 0) {
      for (EntityBase* enemy : FindEnemiesInRange(owner, radius)) DealDirectDamage(owner, *enemy, damage);
    }
    const auto heal = [&](EntityBase& one) {
      if (one.fetterType == DataModule::CardFettersType::Undead) HealPercent(one, undeadHealPercent);
    };
    for (EntityBase* ally : FindAlliesInRange(owner, radius)) heal(*ally);
    // Asked after the blows and not before, so it goes by how the owner stands now.
    if (!owner.isDead) heal(owner);
  }
};

const TalentV3Effects<PersistentAuraStatBuff, PeriodicAuraDamageReduction, PeriodicAuraHealAllies,
                      PersistentAuraEnemyDot>
    effects;

}  // namespace
}  // namespace GameModule

// Talents that work on whoever is near, as long as the owner lives.
#include <algorithm>

#include "game/battle/flow/PerBattle.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;

namespace {

// A friend's figure, as long as auras raise it. With the last of them it is again what it was before the first.
struct RaisedFigure {
  engine::Life<EntityBase> ally;
  Stat stat;
  float before;
  std::vector<float> raises;
};
PerBattle<std::vector<RaisedFigure>> figures;

auto FindFigure(const EntityBase& ally, Stat stat) {
  return std::ranges::find_if(*figures, [&](const auto& each) { return each.ally == &ally && each.stat == stat; });
}

float Raise(Stat stat, float figure, float by) {
  return stat == Stat::DamageReduce ? figure + by : figure * (1 + by);
}

// Horns and chills lend a unit a share of its speed for a while. What is its own is raised, and theirs stays.
std::optional<float> OwnFigure(EntityBase& ally, Stat stat) {
  const RoleBehaviour* unit = stat == Stat::MoveSpeed ? ally.AsRole() : nullptr;
  return unit && unit->bornSpeed > 0 ? unit->bornSpeed : ally.GetStat(stat);
}
bool SetOwnFigure(EntityBase& ally, Stat stat, float figure) {
  const auto own = OwnFigure(ally, stat), now = ally.GetStat(stat);
  if (!ally.SetStat(stat, figure)) return false;
  if (own != now) ally.AsRole()->ReduceTempSpeed(*now / *own);
  return true;
}

// False where the friend has no such figure.
bool Lend(EntityBase& ally, Stat stat, float by) {
  const auto now = OwnFigure(ally, stat);
  if (!now || !SetOwnFigure(ally, stat, Raise(stat, *now, by))) return false;
  if (const auto known = FindFigure(ally, stat); known != figures->end()) {
    known->raises.push_back(by);
    return true;
  }
  std::erase_if(*figures, [](const RaisedFigure& each) { return !each.ally; });
  figures->push_back({&ally, stat, *now, {by}});
  return true;
}

void TakeBack(EntityBase& ally, Stat stat, float by) {
  const auto known = FindFigure(ally, stat);
  if (known == figures->end()) return;
  if (const auto own = std::ranges::find(known->raises, by); own != known->raises.end()) known->raises.erase(own);
  float figure = known->before;
  for (const float other : known->raises) figure = Raise(stat, figure, other);
  SetOwnFigure(ally, stat, figure);
  if (known->raises.empty()) figures->erase(known);
}

// Friends with a raised figure. Who leaves, falls or changes sides gives it back.
struct StatAura {
  struct Raised {
    engine::Life<EntityBase> ally;
    bool isNear;
  };
  std::vector<Raised> raised;

  void Refresh(EntityBase& owner, float radius, Stat stat, float raise, auto mayJoin) {
    for (Raised& each : raised) each.isNear = false;
    for (EntityBase* ally : FindAlliesInRange(owner, radius)) {
      if (!mayJoin(*ally)) continue;
      const auto known = std::ranges::find_if(raised, [&](const Raised& each) { return each.ally == ally; });
      if (known != raised.end()) {
        known->isNear = true;
      } else if (Lend(*ally, stat, raise)) {
        raised.push_back({ally, true});
      }
    }
    std::erase_if(raised, [&](const Raised& each) { return !each.isNear && (GiveBack(each, stat, raise), true); });
  }
  void End(Stat stat, float raise) {
    for (const Raised& each : std::exchange(raised, {})) GiveBack(each, stat, raise);
  }

 private:
  // Also to the fallen: some rise again.
  static void GiveBack(const Raised& each, Stat stat, float raise) {
    if (EntityBase* ally = each.ally.Get()) TakeBack(*ally, stat, raise);
  }
};

struct PersistentAuraStatBuff : Arguments::PersistentAuraStatBuff {
  using State = StatAura;
  void OnTick(EntityBase& owner, State& state, CombatEvent&) const {
    state.Refresh(owner, radius, stat, raise, [&](EntityBase& ally) { return Matches(targetFilter, owner, &ally); });
  }
  void OnDetach(EntityBase& owner, State& state) const { state.End(stat, raise); }
};

struct PeriodicAuraDamageReduction : Arguments::PeriodicAuraDamageReduction {
  struct State : StatAura {
    float elapsed = 0;
  };
  void OnTick(EntityBase& owner, State& state, CombatEvent& tick) const {
    if ((state.elapsed += tick.deltaTime) < interval) return;
    state.elapsed = 0;
    state.Refresh(owner, radius, stat, raise, [](EntityBase& ally) { return ally.AsRole() != nullptr; });
  }
  void OnDetach(EntityBase& owner, State& state) const { state.End(stat, raise); }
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
    constexpr std::string_view kDeathKnight = "1034";
    constexpr float kUsualRadius = 2.6f;
    if (owner.cardId != kDeathKnight || !owner.AsRole()) return;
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
    state.elapsed -= interval;
    const int damage = ResolveValue(owner, share);
    if (damage > 0) {
      for (EntityBase* enemy : FindEnemiesInRange(owner, radius)) DealDirectDamage(owner, *enemy, damage);
    }
    const auto heal = [&](EntityBase& one) {
      if (one.fetterType == DataModule::CardFettersType::Undead) HealPercent(one, undeadHealPercent);
    };
    for (EntityBase* ally : FindAlliesInRange(owner, radius)) heal(*ally);
    if (!owner.isDead) heal(owner);
  }
};

const TalentV3Effects<PersistentAuraStatBuff, PeriodicAuraDamageReduction, PeriodicAuraHealAllies,
                      PersistentAuraEnemyDot>
    effects;

}  // namespace
}  // namespace GameModule

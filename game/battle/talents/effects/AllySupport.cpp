// Talents that help friends now and then.
#include <algorithm>

#include "engine/base/Number.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/battle/talents/TalentV3LinkRedirectService.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;
using AssetsModule::EffectManager;
using engine::Vec3;

namespace {

// The one who has lost the most of its health.
struct PeriodicHealLowestAlly : Arguments::PeriodicHealLowestAlly {
  struct State : TalentPeriod {
    // By the buff's place in its list. Each friend gets each one once.
    std::vector<std::pair<std::size_t, engine::Life<EntityBase>>> given;
  };
  // The friend and the amount are both settled before anything is shown, so with no friend in
  // range there is no clip, no effect and no buff.
  bool Act(EntityBase& owner, State& state) const {
    EntityBase* weakest = FindWeakest(owner);
    const int healed = ResolveValue(owner, share);
    if (!weakest) return false;
    if (RoleBehaviour* unit = owner.AsRole(); unit && activeCast) {
      // A key that names no clip falls back to Skill for the first and Attack for the second. The
      // clip plays even if the heal turns out to be nothing, since the amount is checked only
      // after it.
      PlayAction(*unit, engine::ParseEnum<Clip>(animationKey).value_or(Clip::Skill),
                 engine::ParseEnum<Clip>(fallbackAnimationKey).value_or(Clip::Attack));
    }
    if (healed < 1) return false;
    // When all are whole, the weakest is at full health too. It then gets no health, but the
    // effect still shows and the buffs are still tried.
    if (weakest->Hp() < weakest->MaxHp()) weakest->AddHp(healed);
    EffectManager::Instance().ShowEffect("EffectsBundle/Effects/HealOnce", weakest->Place() + Vec3{0, 1.5f, 0});
    if (GiveBuffs(*weakest, state)) {
      EffectManager::Instance().ShowEffect("EffectsBundle/Effects/MagicCirclePurple", weakest->Place());
    }
    return true;
  }

 private:
  // Of equal ones, who misses more.
  EntityBase* FindWeakest(EntityBase& owner) const {
    EntityBase* weakest = nullptr;
    for (EntityBase* ally : FindAlliesInRange(owner, radius)) {
      // A friend without any maximum has no ratio worth comparing, so it is never picked.
      if (ally->MaxHp() < 1) continue;
      // Starting at 2, above the 1 of full health, lets the first friend win against nobody.
      const float ratio = GetHpRatio(*ally), lowest = weakest ? GetHpRatio(*weakest) : 2;
      // With 50 of 100 and 500 of 1000 the ratios are equal, but the second misses 500 against 50
      // and is taken. If this is equal as well, the one found first stays.
      const bool missesMore = weakest && ally->MaxHp() - ally->Hp() > weakest->MaxHp() - weakest->Hp();
      if (ratio < lowest || (missesMore && engine::Approximately(ratio, lowest))) weakest = ally;
    }
    return weakest;
  }
  bool GiveBuffs(EntityBase& ally, State& state) const {
    bool any = false;
    for (std::size_t i = 0; i < buffs.size(); ++i) {
      // Nobody takes one that ends, though it is seen.
      if (buffs[i].seconds > 0) {
        any = true;
        continue;
      }
      const std::pair one(i, engine::Life<EntityBase>(&ally));
      // Checked before the raise, as Act comes back to the same friend many times and the figure
      // would climb with each visit.
      if (std::ranges::find(state.given, one) != state.given.end()) continue;
      // A raise that is refused is not written down, so the next Act tries it again.
      if (!ally.RaiseStat(buffs[i].stat, buffs[i].raise, buffs[i].ofBase)) continue;
      // Friends that are gone are swept out just before a new entry goes in, which keeps the list
      // from filling up with dead handles.
      std::erase_if(state.given, [](const auto& known) { return !known.second; });
      state.given.push_back(one);
      any = true;
    }
    return any;
  }
};

struct PeriodicShieldAllies : Arguments::PeriodicShieldAllies {
  bool Act(EntityBase& owner) const {
    constexpr float kMoreForHumans = 1.3f;
    const int shield = ResolveValue(owner, share);
    // Only the nearest friends, as many as units says, are looked at. One that is skipped below is
    // not replaced by the next nearest.
    const Targets nearest = FindAlliesInRange(owner, radius).Nearest(owner.Place(), units);
    bool any = false;
    for (EntityBase* ally : nearest) {
      const bool isHuman = ally->fetterType == DataModule::CardFettersType::Terran;
      // A shield of 100 becomes 130 for a Terran and stays 100 for others.
      const int value = isHuman ? Scale(shield, kMoreForHumans) : shield;
      if (!ally->AsRole() || value < 1) continue;
      ally->AsRole()->AddShield(value, true);
      any = true;
    }
    // The pose needs only a friend nearby, while the result needs one that got a shield. With a
    // shield of 0 the pose plays and Act returns false.
    if (RoleBehaviour* unit = owner.AsRole(); unit && nearest.Count() > 0) PlayActionAndStand(*unit, Clip::Skill);
    return any;
  }
};

// For a while it takes a share of what meets its friends, and mends itself.
struct PeriodicRedirectDamageAndSelfRegen : Arguments::PeriodicRedirectDamageAndSelfRegen {
  struct State : TalentPeriod {
    // Both are seconds: left is what remains of the link, healed is the time since the last
    // mending and not an amount of health.
    float left = 0, healed = 0;
  };
  void OnTick(EntityBase& owner, State& state, CombatEvent& tick) const {
    if (state.left <= 0) return;
    state.left -= tick.deltaTime;
    // Mends once for each whole second and keeps the rest: a tick of 2.5 from zero goes round
    // twice and leaves 0.5.
    for (state.healed += tick.deltaTime; state.healed >= 1; state.healed -= 1) {
      // A second spent at full health is used up, not saved for later, because continue still runs
      // the subtraction.
      if (owner.Hp() >= owner.MaxHp()) continue;
      HealPercent(owner, Fraction(healPercentPerSecond));
      EffectManager::Instance().ShowEffect("EffectsBundle/Effects/HealOnce", owner.Place() + Vec3{0, 1, -1});
    }
    if (state.left > 0) {
      // A share of 30 and one of 0.3 both mean 0.3. One of 150 becomes 1.5 and is cut to 1, so no
      // more than the whole blow is asked for.
      TalentV3LinkRedirectService::Link(owner, radius, std::min(Fraction(share), 1.f), maxTargets);
    } else {
      TalentV3LinkRedirectService::Unlink(owner);
    }
  }
  bool Act(EntityBase& owner, State& state) const {
    if (FindAlliesInRange(owner, radius).Count() == 0) return false;
    if (RoleBehaviour* unit = owner.AsRole()) PlayActionAndStand(*unit, Clip::Skill);
    EffectManager::Instance().ShowEffect("EffectsBundle/Effects/HeavyDefender_Skills_Harm", owner.Place());
    // A new cast starts the time over and does not add to it: with 2 seconds left and seconds at
    // 5, there are 5 again.
    state.left = seconds;
    state.healed = 0;
    TalentV3LinkRedirectService::Link(owner, radius, std::min(Fraction(share), 1.f), maxTargets);
    return true;
  }
  // State holds only the times, so dropping it would not end the link; it has to be undone here,
  // even in mid-cast.
  void OnDetach(EntityBase& owner, State&) const { TalentV3LinkRedirectService::Unlink(owner); }

 private:
  // Rows may also say it in percent.
  static float Fraction(float value) { return value > 1 ? value / 100 : value; }
};

const TalentV3Effects<PeriodicHealLowestAlly, PeriodicShieldAllies, PeriodicRedirectDamageAndSelfRegen> effects;

}  // namespace
}  // namespace GameModule

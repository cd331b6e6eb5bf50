// Talents that change their owner alone, from its spawn on or for a while.
#include <list>

#include "engine/scene/SceneObject.h"
#include "game/battle/talents/StatRaise.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;

namespace {

// From the spawn on. An owner that loses one of these has the figure again that it had before.
struct PermanentSelfStatPercent : Arguments::PermanentSelfStatPercent {
  using State = std::optional<float>;
  // Settled once in Read, so that ShowStone has no child to look for on other rows.
  bool isStoneForm = false;

  // The base reads first, because the test below needs the stat it has filled in.
  void Read(const TalentV3TalentConfigEntry& row, const EffectParameters& parameters) {
    Arguments::PermanentSelfStatPercent::Read(row, parameters);
    isStoneForm = row.talentSeriesId == "4_ShiXiangXingTai" && stat == Stat::DamageReduce;
  }
  // The old figure is kept only if the raise took. After a refused raise the state stays empty,
  // and OnDetach then leaves the stat alone.
  void OnAttach(EntityBase& owner, State& before) const {
    const State now = owner.GetStat(stat);
    if (!owner.RaiseStat(stat, raise, false)) return;
    before = now;
    ShowStone(owner, true);
  }
  // Sets the remembered figure itself instead of reckoning the percentage back out, so whatever
  // the stat holds by then is replaced.
  void OnDetach(EntityBase& owner, State& before) const {
    if (before) owner.SetStat(stat, *before);
    ShowStone(owner, false);
  }
  void ShowStone(const EntityBase& owner, bool visible) const {
    engine::SceneObject* stone = isStoneForm ? owner.Object().Find("SkillEff") : nullptr;
    if (stone) stone->SetActive(visible);
  }
};

struct PermanentSelfMoveSpeedPenalty : Arguments::PermanentSelfMoveSpeedPenalty {
  using State = std::optional<float>;
  // The penalty is a fraction: with slow at 0.3, a speed of 2 becomes 2 * 0.7 = 1.4. An owner
  // without this stat is left as it is, here and in OnDetach.
  void OnAttach(EntityBase& owner, State& before) const {
    before = owner.GetStat(stat);
    if (before) owner.SetStat(stat, *before * (1 - slow));
  }
  void OnDetach(EntityBase& owner, State& before) const {
    if (before) owner.SetStat(stat, *before);
  }
};

struct SpawnStealthFirstHitDamageScale : Arguments::SpawnStealthFirstHitDamageScale {
  void OnAttach(EntityBase& owner) const {
    if (RoleBehaviour* unit = owner.AsRole()) unit->StartStealth(factor);
  }
};

// After so many hits taken. Further ones only make it last.
struct StackThenTimedSelfStatBuff : Arguments::StackThenTimedSelfStatBuff {
  struct State {
    StatRaise raise;
    float left = 0;
    int taken = 0;
  };
  // With hits at 3, the first two return early and the third sets the count back and begins the
  // raise. Hits go on counting while it lasts, and the next full set fills the time up again
  // without raising a second time.
  void AfterHurt(EntityBase& owner, State& state, CombatEvent&) const {
    if (++state.taken < hits) return;
    state.taken = 0;
    if (state.raise.IsActive() || state.raise.Begin(owner, stat, raise)) state.left = seconds;
  }
  // The time runs down only while the raise is active, as the first test cuts off the subtraction.
  void OnTick(EntityBase& owner, State& state, CombatEvent& tick) const {
    if (state.raise.IsActive() && (state.left -= tick.deltaTime) <= 0) state.raise.Undo(owner);
  }
  void OnDetach(EntityBase& owner, State& state) const { state.raise.Undo(owner); }
};

// A machine that runs hot: it strikes and walks faster, and steams.
struct TimedSelfMultiStatBuff : Arguments::TimedSelfMultiStatBuff {
  struct State {
    float elapsed = 0, left = 0, runSpeed = 0;
    // A list builds each raise in place and does not move it when another is added.
    std::list<StatRaise> raises;
  };
  // Starts the clock two seconds short of the interval: at 10 it begins at 8, so the first heat
  // comes after 2 seconds. An interval under 2 begins at 0 and is waited out in full.
  void OnAttach(EntityBase& owner, State& state) const {
    constexpr float kFirst = 2;
    state.elapsed = std::max(interval - kFirst, 0.f);
  }
  // Cooling comes before heating. If both fall into one tick, the old raises are undone before new
  // ones are built on the plain figures. If the heat outlasts the interval, the raises stay and
  // just their time is renewed.
  void OnTick(EntityBase& owner, State& state, CombatEvent& tick) const {
    if (!state.raises.empty() && (state.left -= tick.deltaTime) <= 0) CoolDown(owner, state);
    if ((state.elapsed += tick.deltaTime) < interval) return;
    state.elapsed = 0;
    if (state.raises.empty()) HeatUp(owner, state);
    // Nothing could be raised, so there is neither time to count nor smoke. The clock is already
    // at zero, and the next try is a whole interval away.
    if (state.raises.empty()) return;
    state.left = seconds;
    AssetsModule::EffectManager::Instance().ShowEffect(
        owner.isEnemy ? "EffectsBundle/Effects/SmokeExplosionRed" : "EffectsBundle/Effects/SmokeExplosionBlue",
        owner.Place());
  }
  void OnDetach(EntityBase& owner, State& state) const { CoolDown(owner, state); }

 private:
  void HeatUp(EntityBase& owner, State& state) const {
    // Begins the raise inside the list and takes it out again if it fails, so that the list holds
    // just what CoolDown has to undo.
    const auto raise = [&](Stat stat, float percent) {
      if (percent > 0 && !state.raises.emplace_back().Begin(owner, stat, percent)) state.raises.pop_back();
    };
    for (const Buff& buff : buffs) raise(buff.stat, buff.raise);
    if (state.raises.empty()) {
      // The levels of a row that says nothing.
      const float usual =
          attackSpeed == 0 && moveSpeed == 0 && level >= 1 && level <= 3 ? static_cast<float>(level + 1) : 0;
      // With both speeds at zero, level 2 gives 2 + 1 = 3 for each of the two. If either speed is
      // set, the usual figure is 0 and a speed left at zero is skipped.
      raise(Stat::AttackSpeed, attackSpeed + usual);
      raise(Stat::MoveSpeed, moveSpeed + usual);
    }
    RoleBehaviour* unit = owner.AsRole();
    // CoolDown returns at once on an empty list, so a clip speed changed without any raise would
    // not be put back.
    if (!unit || !unit->Figure() || state.raises.empty()) return;
    float faster = moveSpeed;
    for (const Buff& buff : buffs) {
      if (buff.stat == Stat::MoveSpeed) faster = buff.raise;
    }
    // Has to be read before the change, since CoolDown sets the clip back to this very figure.
    state.runSpeed = unit->Figure()->GetAnimatorSpeed(Clip::Run);
    unit->Figure()->ChangeAnimatorSpeed(Clip::Run, state.runSpeed * (1 + faster));
    Steam(*unit, true);
  }
  // May be called when nothing is hot, as OnDetach does. Without the first test the run clip would
  // then be set to a speed never read, which starts as 0.
  static void CoolDown(EntityBase& owner, State& state) {
    if (state.raises.empty()) return;
    for (StatRaise& raise : state.raises) raise.Undo(owner);
    state.raises.clear();
    RoleBehaviour* unit = owner.AsRole();
    if (!unit || !unit->Figure()) return;
    unit->Figure()->ChangeAnimatorSpeed(Clip::Run, state.runSpeed);
    Steam(*unit, false);
  }
  static void Steam(const RoleBehaviour& unit, bool visible) {
    for (const char* valve : {"mixamorig:Hips/SmokeDarkSoft1", "mixamorig:Hips/SmokeDarkSoft2"}) {
      if (engine::SceneObject* steam = unit.Object().Find(valve)) steam->SetActive(visible);
    }
  }
};

// For rows that are not to do anything.
struct NoOp {
  void OnAttach(EntityBase& owner) const {}
};
struct DebugLog : NoOp {};

// The structs above are local to this file, so a new one does nothing until it is named in this
// list.
const TalentV3Effects<NoOp, DebugLog, PermanentSelfStatPercent, PermanentSelfMoveSpeedPenalty,
                      SpawnStealthFirstHitDamageScale, StackThenTimedSelfStatBuff, TimedSelfMultiStatBuff>
    effects;

}  // namespace
}  // namespace GameModule

// What a side's units have for some seconds, those too that come meanwhile.
#include <algorithm>
#include <array>
#include <iterator>

#include "engine/base/Clock.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/artifacts/UnitSpell.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {
namespace {

using EventModule::EventManager;
using StrConstants::Events;

// Below 0 each of them gives back what the unit came with.
using Buff = void (*)(RoleBehaviour& unit, float amount);

// Of each side, those whose artifact was over before another one.
PerBattle<std::array<std::vector<engine::Life<RoleBehaviour>>, 2>> leftToTheLast;

// Gives one buff to a side's units and takes it back when the time is over. A derived class picks
// the buff, may narrow it with IsFor, may add something in OnCast, and calls Hold from its Act.
class TimedBuffProp : public PropBase {
 public:
  explicit TimedBuffProp(Buff buff) : buff_(buff) {}

 protected:
  virtual bool IsFor(const RoleBehaviour&) const { return true; }
  virtual void OnCast(RoleBehaviour&) {}

  engine::Task<> Hold(float amount, float seconds) {
    // Set before the first cast, because OnCast may ask how much time is left.
    until_ = engine::Clock::GameTime() + seconds;
    // Shared with the closing step below, which outlives this coroutine's own use of it.
    const auto spell = std::make_shared<UnitSpell>(
        [this, amount](RoleBehaviour& unit) {
          // A unit that the buff is not for is still held by the spell, but gets nothing. The
          // lifting asks the same question, so nothing is taken from it either.
          if (!IsFor(unit)) return;
          buff_(unit, amount);
          OnCast(unit);
        },
        [this](RoleBehaviour& unit) {
          if (IsFor(unit)) buff_(unit, -1);
        });
    // Lifts whoever the spell still holds. If no artifact of this side is left, those whom earlier
    // ones left behind get theirs taken back as well.
    AtEnd([this, spell] {
      spell->LiftAll();
      if (PropManager::Instance().PropCount(isEnemy) == 0) GiveBackWhatIsLeft();
    });
    // Newcomers may be heard of before the targets are cast on, since the spell holds a unit only
    // once.
    spell->CastOnNewcomers(isEnemy);
    spell->Cast(Targets());
    co_await engine::Seconds(seconds);
    // Another one of this side runs on: then that one gives it back, also to those who had changed sides when it began.
    PropManager& props = PropManager::Instance();
    // Must come before the count, or this artifact would count itself and never find that it is
    // the last.
    props.RemovePropRecord(*this);
    if (props.PropCount(isEnemy) == 0) co_return;
    // Leave empties the spell without lifting, so LiftAll finds nobody at the end and these units
    // keep the buff until the last artifact is over.
    std::ranges::move(spell->Leave(), std::back_inserter((*leftToTheLast)[isEnemy]));
  }

  double until_ = 0;

 private:
  void GiveBackWhatIsLeft() {
    // The list is emptied first, so nobody in it is given back twice. Units that are gone by now
    // are skipped.
    for (const auto& unit : std::exchange((*leftToTheLast)[isEnemy], {})) {
      if (unit && IsFor(*unit)) buff_(*unit, -1);
    }
  }

  Buff buff_;
};

// --- The horns

class HornProp : public TimedBuffProp {
 public:
  using TimedBuffProp::TimedBuffProp;

 protected:
  // For horns num1 is the strength and num2 the seconds. The artifacts further down have them the
  // other way round.
  engine::Task<> Act() override {
    EventManager::Instance().TriggerEvent(isEnemy ? Events::EnemyChargeHorn : Events::PlayerChargeHorn);
    co_await Hold(num1, num2);
  }
};

class ChargeHornProp final : public HornProp {
 public:
  ChargeHornProp() : HornProp([](RoleBehaviour& unit, float amount) { unit.AddTempSpeed(amount); }) {}

 private:
  void OnCast(RoleBehaviour& unit) override {
    // The trail lasts only as long as the horn still does: a unit that comes 4 seconds into a 10
    // second horn trails for 6. The lower bound keeps the duration above zero.
    AssetsModule::EffectManager::Instance().ShowLoopEffect(
        "EffectsBundle/Effects/SmokeWhiteTrail", &unit.Object(),
        std::max(0.01f, static_cast<float>(until_ - engine::Clock::GameTime())));
  }
  engine::Task<> Act() override {
    EventManager& events = EventManager::Instance();
    events.TriggerEvent(isEnemy ? Events::EnemyHornEmitIng : Events::PlayerHornEmitIng);
    // The end is announced only after Hold has run its full time.
    co_await HornProp::Act();
    events.TriggerEvent(isEnemy ? Events::EnemyHornEmitEnd : Events::PlayerHornEmitEnd);
  }
};

class WarHornProp final : public HornProp {
 public:
  WarHornProp() : HornProp([](RoleBehaviour& unit, float amount) { unit.AddTempAttack(amount, true); }) {}
};

class BlessHornProp final : public HornProp {
 public:
  BlessHornProp() : HornProp([](RoleBehaviour& unit, float amount) { unit.AddTempMiss(amount); }) {}
};

// --- And two that came later, whose level says for how long.

class TelescopeProp final : public TimedBuffProp {
 public:
  TelescopeProp() : TimedBuffProp([](RoleBehaviour& unit, float amount) { unit.AddTempRange(amount); }) {}

 private:
  // Asked again at the lifting, so it must give the same answer for a unit then as at the cast.
  bool IsFor(const RoleBehaviour& unit) const override { return unit.atkWayType == DataModule::AtkWayType::Remote; }
  engine::Task<> Act() override {
    ShowCircle("Blue");
    co_await Hold(num2, num1);
  }
};

class SiegeHammerProp final : public TimedBuffProp {
 public:
  SiegeHammerProp()
      : TimedBuffProp([](RoleBehaviour& unit, float amount) { unit.AddTempBuildingDamageMultiplier(amount); }) {}

 private:
  engine::Task<> Act() override {
    ShowCircle("Yellow");
    // num2 is a percentage: 50 becomes a multiplier amount of 0.5.
    co_await Hold(num2 / 100, num1);
  }
};

const PropTypes::Entry chargeHorn("3001", MakeProp<ChargeHornProp>);
const PropTypes::Entry warHorn("3002", MakeProp<WarHornProp>);
const PropTypes::Entry blessHorn("3003", MakeProp<BlessHornProp>);
const PropTypes::Entry telescope("3014", MakeProp<TelescopeProp>);
const PropTypes::Entry siegeHammer("3016", MakeProp<SiegeHammerProp>);

}  // namespace
}  // namespace GameModule

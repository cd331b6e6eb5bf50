// The opponent's units walk at half their speed and freeze a little more each second.
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/artifacts/UnitSpell.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {
namespace {

// Slows the units through a UnitSpell whose second action takes the slowing back, then wounds
// those it holds once a second for num2 seconds.
constexpr float SpeedReduceRatio = 0.5f;

class FrostStaffProp final : public PropBase {
  engine::Task<> Act() override {
    const auto spell = std::make_shared<UnitSpell>([](RoleBehaviour& unit) { unit.ReduceTempSpeed(SpeedReduceRatio); },
                                                   [](RoleBehaviour& unit) { unit.ReduceTempSpeed(-1); });
    AtEnd([spell] { spell->LiftAll(); });
    PlaySound("Bingfengbao");
    spell->Cast(Targets());
    // Whoever joins the other side later is slowed too, and wounded from the next beat on, because
    // each beat asks the spell for its units anew.
    spell->CastOnNewcomers(!isEnemy);
    Put(co_await Load("FrostStaffEffect"), {});
    co_await EverySecond(num2, [this, spell] {
      for (RoleBehaviour* unit : spell->Units()) {
        // The spell can still hold units that died since the last beat.
        if (unit->isDead) continue;
        AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/BulletExplosionFire", unit->Place());
        unit->Wound({.damage = static_cast<int>(num1)});
      }
    });
  }
};

const PropTypes::Entry frostStaff("3007", MakeProp<FrostStaffProp>);

}  // namespace
}  // namespace GameModule

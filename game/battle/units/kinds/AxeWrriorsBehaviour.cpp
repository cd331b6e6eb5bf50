// Spins with both axes.
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Strikes all around itself once a foe is within arm's length. EmitSkill starts a task that first
// checks the distance, then holds the unit, waits a moment and deals the damage.
class AxeWrriorsBehaviour final : public OrcsBehaviour {
  void EmitSkill() override { AxeWarriorsSkill().Forget(); }

  engine::Task<> AxeWarriorsSkill() {
    constexpr float kReach = 1;
    const EntityBase* near = BattleSearch::GetNearObj(isEnemy, Place(), false, false, -1);
    // Checked before the hold is taken: a nearest foe at 1.2 is beyond the reach of 1, so the
    // skill stays ready and the unit is not held up.
    if (!near || Distance(near->Place(), Place()) > kReach) {
      KeepSkillReady();
      co_return;
    }
    SkillHold hold(*this);
    co_await engine::Seconds(0.2, Living());
    Skills::Show("SwordSpinRed", Place() + engine::Vec3{0, 0.5f, 0});
    // Place() is read again after the wait, so the blow falls on whoever is near now, not just on
    // the foe found above.
    BattleSearch::DamageEnemyEntitiesInRadius(Place(), kReach, isEnemy, BlowOf(Skills::Power(*this, SkillNumber)));
  }
};

const RoleTypes::Entry axeWarrior("1001", AddRole<AxeWrriorsBehaviour>);

}  // namespace
}  // namespace GameModule

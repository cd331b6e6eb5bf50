// Heals the friend next to him, who then walks a little faster for good.
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

class PriestRoleBehaviour final : public SkillInHit<OrcsBehaviour> {
  void EmitSkill() override {
    SwingForSkill(0.3f).Forget();
    SetAnimation(Clip::Attack, Clip::Idle);
  }

  void StrikeSkill() override {
    constexpr float kAnywhere = 10000, kFaster = 0.1f;
    for (EntityBase* entity : Skills::Friends(*this, kAnywhere, 1)) {
      RoleBehaviour& healed = *entity->AsRole();
      healed.PercentRestoreHp(SkillNumber);
      healed.AddForeverSpeed(kFaster);
      Skills::Show("HealOnce", healed.Place() + engine::Vec3{0, 1.5f, 0});
      Skills::Show("MagicCirclePurple", healed.Place());
      Skills::Show("MagicCirclePurple", Place());
    }
  }
};

const RoleTypes::Entry priest("1030", AddRole<PriestRoleBehaviour>);

}  // namespace
}  // namespace GameModule

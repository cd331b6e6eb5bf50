// Breathes ice that freezes.
#include "game/battle/effects/IceDragonBulletBehaviour.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Shoots freezing ice at randomly chosen roles, up to the whole part of SkillNumber. EmitSkill
// starts the swing, and StrikeSkill starts a task of its own because the missile has to be loaded
// first.
class IceDragonRoleBehaviour final : public SkillInHit<UndeadBehaviour> {
  void EmitSkill() override { SwingForSkill(0.2f).Forget(); }
  void StrikeSkill() override { IceDragonSkill().Forget(); }

  engine::Task<> IceDragonSkill() {
    constexpr float kFrozen = 5;
    const auto ball =
        co_await Skills::LoadMissile(isEnemy ? "IceDragonBullet_Red_Skill" : "IceDragonBullet_Blue_Skill");
    SetAnimation(Clip::Attack, Clip::Idle);
    // Chosen after loading, so the choice is made among those on the field at that moment.
    for (EntityBase* target : BattleSearch::GetRandomNumberRole(isEnemy, static_cast<int>(SkillNumber), true)) {
      auto* ice = Skills::Shoot<IceDragonBulletBehaviour>(*this, ball, target, PropertyTemp->attack);
      // Shoot can come back without a missile, and then there is nothing to mark.
      if (ice) ice->IsFreezeIceBall(kFrozen);
    }
  }
};

const RoleTypes::Entry iceDragon("1024", AddRole<IceDragonRoleBehaviour>);

}  // namespace
}  // namespace GameModule

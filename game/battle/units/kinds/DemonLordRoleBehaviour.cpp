// Calls fire from the sky. Whoever burns in it rises as a skeleton of his side.
#include "game/battle/effects/HellfireBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Calls down hellfire on a foe, marked so that its victims rise as skeletons. EmitSkill decides
// whether to begin and starts the swing, and StrikeSkill picks the place and calls the fire.
class DemonLordRoleBehaviour final : public SkillInHit<UndeadBehaviour> {
  void EmitSkill() override {
    const bool besieges = TargetBehaviour && TargetType == GameModule::TargetType::Architecture;
    // The skill is kept for later while he attacks a building, or while the other side has no
    // roles on the field.
    if (besieges || BattleRegistry::Instance().Roles(!isEnemy).Count() == 0) return KeepSkillReady();
    SwingForSkill(0.3f).Forget();
    SetAnimation(Clip::Attack, Clip::Idle);
  }

  void StrikeSkill() override {
    constexpr float kAnywhere = 10000, kSeconds = 3;
    const EntityBase* target = TargetBehaviour.Get();
    // The target may have gone since the swing began, so the nearest role at almost any distance
    // takes its place.
    if (!target) target = BattleSearch::GetNearestRoleTarget(Place(), isEnemy, kAnywhere);
    if (!target) return;
    Hit hit = BlowOf(Skills::Power(*this, SkillNumber));
    hit.burnsToSkeleton = true;
    HellfireBehaviour::Call(hit, isEnemy, target->Place(), kSeconds).Forget();
  }
};

const RoleTypes::Entry demonLord("1034", AddRole<DemonLordRoleBehaviour>);

}  // namespace
}  // namespace GameModule

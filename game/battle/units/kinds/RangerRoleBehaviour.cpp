// Shoots an arrow through a whole row.
#include "engine/tween/SceneTweens.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/effects/RangerBulletBehaviour.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Shoots a strong arrow at a target chosen when the skill begins. EmitSkill stores the target and
// starts the swing, and PowerShot, started by StrikeSkill, loads the arrow and shoots. With the
// recoil form he then steps back from the target.
class RangerRoleBehaviour final : public SkillInHit<TerranBehaviour> {
  void EmitSkill() override {
    EntityBase* target = BattleSearch::GetNearObj(isEnemy, {}, false, true, -1);
    if (!target) return SetSkillRetryDelayWhenNoTarget();
    skillTarget_ = target;
    SwingForSkill(Skills::LastHit(*this)).Forget();
    TurnTo(target->Place());
    SetAnimation(Clip::Attack, Clip::Idle);
  }

  void StrikeSkill() override { PowerShot().Forget(); }

  engine::Task<> PowerShot() {
    const auto arrow = co_await Skills::LoadMissile("ArrowPro");
    // Read after the load, since the target may have gone in the meantime.
    EntityBase* target = skillTarget_.Get();
    if (!target || !arrow) {
      SetSkillRetryDelayWhenNoTarget();
      co_return;
    }
    // The factor loses its fraction: 2.5 with an attack of 100 gives 200.
    Skills::Shoot<RangerBulletBehaviour>(*this, arrow, target, PropertyTemp->attack * static_cast<int>(SkillNumber));
    // The place is passed by value, so the step does not need the target to live on.
    if (HasSkillForm("Ranger_PowerShotRecoil")) co_await StepBack(target->Place());
  }

  engine::Task<> StepBack(Vec3 from) {
    constexpr float kSeconds = 0.15f;
    SkillHold hold(*this, true);
    Vec3 back = -GetXZDirection(from);
    // Standing on the very same spot gives no direction, so he steps against the way he faces.
    if (back.SquaredLength() == 0) back = -Object().Forward();
    const Vec3 end = Place() + back * Skills::FormNumber(*this, "backwardStepDistance", 1);
    engine::MoveTo(&Object(), HexManager::ClampToBoard(Place(), end), kSeconds);
    co_await engine::Seconds(kSeconds, Living());
  }

  engine::Life<EntityBase> skillTarget_;
};

const RoleTypes::Entry ranger("1009", AddRole<RangerRoleBehaviour>);

}  // namespace
}  // namespace GameModule

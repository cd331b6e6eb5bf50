// Works under full steam for a while.
#include "game/battle/units/Skills.h"
#include "game/battle/units/SpeedLoan.h"

namespace GameModule {
namespace {

// Makes the robot move, strike and run its animation faster for SkillNumber seconds, with smoke
// from these two children of its object. RobotSkill sets everything up, waits and then takes it
// back in the same order.
constexpr const char* kChimneys[] = {"mixamorig:Hips/SmokeDarkSoft1", "mixamorig:Hips/SmokeDarkSoft2"};

class RobotRoleBehaviour final : public MachineBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    MachineBehaviour::Init(order);
    SetZhengQiActive(false);
  }

 private:
  void EmitSkill() override { RobotSkill().Forget(); }

  engine::Task<> RobotSkill() {
    constexpr float kFaster = 4;
    Skills::Show(isEnemy ? "SmokeExplosionRed" : "SmokeExplosionBlue", Place());
    SetZhengQiActive(true);
    // By four times its own speed.
    ReduceTempSpeed(1 + kFaster * bornSpeed / PropertyTemp->moveSpeed);
    // Bound to this task's scope, which is why no line below gives it back.
    const SpeedLoan strikes(*this, Stat::AttackSpeed, kFaster);
    HurryRun(kFaster);
    co_await engine::Seconds(SkillNumber, Living());
    ReduceTempSpeed(-1);
    // Undoes the first call by its inverse: 4 * 0.25 = 1. A change to one factor needs the same
    // change to the other.
    HurryRun(1 / kFaster);
    SetZhengQiActive(false);
  }

  void HurryRun(float factor) {
    if (Figure()) Figure()->ChangeAnimatorSpeed(Clip::Run, Figure()->GetAnimatorSpeed(Clip::Run) * factor);
  }

  void SetZhengQiActive(bool active) {
    for (const char* chimney : kChimneys) {
      // A figure without this child simply shows no smoke there.
      if (engine::SceneObject* smoke = Object().Find(chimney)) smoke->SetActive(active);
    }
  }
};

const RoleTypes::Entry robot("1025", AddRole<RobotRoleBehaviour>);

}  // namespace
}  // namespace GameModule

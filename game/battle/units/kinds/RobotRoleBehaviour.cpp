// Works under full steam for a while.
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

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
    PropertyTemp->moveSpeed += kFaster * bornSpeed;
    SetAiSPeed(PropertyTemp->moveSpeed);
    const float interval = std::exchange(PropertyTemp->atkOffset, PropertyTemp->atkOffset / kFaster);
    SpeedUpClips(kFaster);
    co_await engine::Seconds(SkillNumber, Living());
    PropertyTemp->moveSpeed = bornSpeed;
    SetAiSPeed(bornSpeed);
    PropertyTemp->atkOffset = interval;
    SpeedUpClips(1 / kFaster);
    SetZhengQiActive(false);
  }

  void SpeedUpClips(float factor) {
    for (const Clip clip : {Clip::Attack, Clip::Run}) {
      if (Figure()) Figure()->ChangeAnimatorSpeed(clip, Figure()->GetAnimatorSpeed(clip) * factor);
    }
  }

  void SetZhengQiActive(bool active) {
    for (const char* chimney : kChimneys) {
      if (engine::SceneObject* smoke = Object().Find(chimney)) smoke->SetActive(active);
    }
  }
};

const RoleTypes::Entry robot("1025", AddRole<RobotRoleBehaviour>);

}  // namespace
}  // namespace GameModule

// Throws spears that push people back.
#include "engine/base/Dice.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Gives each spear a callback that may push the target back when it is called. OnAttackSkill only
// attaches it, and PushBack rolls the dice later.
class HairyHandBehaviour final : public OrcsBehaviour {
  void OnAttackSkill(int) override {
    if (SkillNumber <= 0 || !Bb) return;
    // The thrower may be gone before the spear calls back, hence the life handle.
    Bb->AddCallBack([unit = engine::Life<HairyHandBehaviour>(this)] {
      if (unit) unit->PushBack();
    });
  }

  void PushBack() {
    EntityBase* target = TargetBehaviour.Get();
    RoleBehaviour* pushed = target ? target->AsRole() : nullptr;
    // Buildings are left out, having no role. A SkillNumber of 0.25 succeeds on rolls 0 to 24.
    if (pushed && SkillNumber * 100 > static_cast<float>(engine::Dice::Shared().Range(0, 100))) {
      pushed->Shock(0, Place(), 1);
    }
  }
};

const RoleTypes::Entry spearThrower("1021", AddRole<HairyHandBehaviour>);

}  // namespace
}  // namespace GameModule

// Shoots at others too.
#include "engine/base/Dice.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Sends extra bullets at the foes within atkRange of where it stands. The foes are collected first
// and then shot by index, so each gets one bullet before any is picked twice. Without a bullet
// resource or a positive SkillNumber nothing happens.
class ArcherRoleBehaviour final : public TerranBehaviour {
  void OnAttackSkill(int) override {
    if (SkillNumber <= 0 || !BulletRes) return;
    std::vector<EntityBase*> targets;
    for (EntityBase* target : Skills::Foes(*this, Place(), PropertyTemp->atkRange, static_cast<int>(SkillNumber))) {
      targets.push_back(target);
    }
    const int count = static_cast<int>(targets.size());
    // With SkillNumber 3 and two foes, shots 0 and 1 take one each and the third picks either at
    // random. An empty list ends the loop before Range is asked for an index.
    for (int i = 0; static_cast<float>(i) < SkillNumber && count > 0; ++i) {
      const int target = i < count ? i : engine::Dice::Shared().Range(0, count);
      Skills::Shoot(*this, BulletRes, targets[static_cast<std::size_t>(target)], PropertyTemp->attack);
    }
  }
};

const RoleTypes::Entry archer("1003", AddRole<ArcherRoleBehaviour>);

}  // namespace
}  // namespace GameModule

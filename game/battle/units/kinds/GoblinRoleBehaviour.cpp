// Leaves a bomb where he falls.
#include "game/battle/effects/BombBehaviour.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// On death, hands a finished blow, the side and the place to a bomb with a fuse of 2 seconds, so
// nothing depends on the dead goblin afterwards.
class GoblinRoleBehaviour final : public OrcsBehaviour {
  void OnDeadSkill() override {
    constexpr float kFuse = 2;
    if (SkillNumber > 0) {
      BombBehaviour::Drop(BlowOf(Skills::Power(*this, SkillNumber)), isEnemy, Place(), kFuse).Forget();
    }
  }
};

const RoleTypes::Entry goblin("1029", AddRole<GoblinRoleBehaviour>);

}  // namespace
}  // namespace GameModule

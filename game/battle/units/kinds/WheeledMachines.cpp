// Ballistas and catapults: well greased, they roll faster.
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

class WheeledMachine : public MachineBehaviour {
  void InitFaction() override {
    MachineBehaviour::InitFaction();
    if (SkillNumber > 0) SetOwnSpeed(bornSpeed * (1 + SkillNumber));
  }
};
class BallistaBehaviour final : public WheeledMachine {};
class CatapultBehaviour final : public WheeledMachine {};

const RoleTypes::Entry ballista("1007", AddRole<BallistaBehaviour>), catapult("1008", AddRole<CatapultBehaviour>);

}  // namespace
}  // namespace GameModule

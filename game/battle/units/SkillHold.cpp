#include "game/battle/units/SkillHold.h"

#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

SkillHold::SkillHold(RoleBehaviour& unit, bool driverOff) : unit_(&unit), driverOff_(driverOff) {
  ++unit.skillHolds;
  unit.Skilling = true;
  unit.SetAiCanMove(false);
  unit.SetAiEnableLocalAvoidance(false);
  if (driverOff) unit.SetSkillPathDriverEnabled(false);
}

SkillHold::~SkillHold() {
  RoleBehaviour* unit = unit_.Get();
  if (!unit || unit->hadRecycle) return;
  unit->Skilling = --unit->skillHolds > 0;
  if (unit->isDead) return;
  if (driverOff_) unit->SetSkillPathDriverEnabled(true);
  if (driverOff_) unit->SyncPathfindingPosition(true);
  unit->RestoreAiAfterSkillRespectFreeze();
}

}  // namespace GameModule

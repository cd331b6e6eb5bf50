/*
 * Counts the holds on a unit and switches its steps, avoidance and, if asked, its driver off at
 * the first and back on at the end. The constructor and Release must stay in balance, as Skilling
 * follows from the count.
 */
#include "game/battle/units/SkillHold.h"

#include <utility>

#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

SkillHold::SkillHold(RoleBehaviour& unit, bool driverOff) : unit_(&unit), driverOff_(driverOff) {
  ++unit.skillHolds;
  unit.Skilling = true;
  unit.SetAiCanMove(false);
  unit.SetAiEnableLocalAvoidance(false);
  if (driverOff) unit.SetSkillPathDriverEnabled(false);
}

void SkillHold::MakeInvincible() {
  invincible_ = true;
  if (unit_) unit_->isInvincible = true;
}

void SkillHold::Hide() {
  hidden_ = true;
  if (unit_) unit_->StartStealth(1);
}

void SkillHold::Release() {
  // Emptying unit_ first makes a second call harmless, so the destructor may follow an early
  // Release.
  RoleBehaviour* unit = std::exchange(unit_, nullptr).Get();
  if (!unit || unit->hadRecycle) return;
  // With several holds at once, only the last one released ends Skilling.
  unit->Skilling = --unit->skillHolds > 0;
  if (invincible_) unit->isInvincible = false;
  if (hidden_) unit->StealthIng = false;
  unit->skillPathfindingTarget = nullptr;
  // The count and marks above are put right even for the dead, but a dead unit must not walk
  // again.
  if (unit->isDead) return;
  if (driverOff_) unit->SetSkillPathDriverEnabled(true);
  if (driverOff_) unit->SyncPathfindingPosition(true);
  unit->RestoreAiAfterSkillRespectFreeze();
}

}  // namespace GameModule

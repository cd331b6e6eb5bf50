// How a unit is steered, whichever mover drives it.
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitDriver.h"

namespace GameModule {

using engine::Vec3;

// The driver is made at the first call, so driver_ can still be null wherever it is read directly.
UnitDriver& RoleBehaviour::Driver() {
  if (!driver_) driver_ = UnitDriver::For(*this);
  return *driver_;
}

bool RoleBehaviour::IsAiMovementBlockedByState() const {
  return hadRecycle || isDead || isFreeze || isDizzy || BattleGameManager::IsGamePaused;
}

void RoleBehaviour::SetAiCanMove(bool can) {
  // A request to walk is refused while the unit is blocked, but a request to stop passes. The
  // refusal isn't remembered, so whoever ends the block must ask again.
  can = can && !IsAiMovementBlockedByState();
  if (std::exchange(canMove_, can) != can) Driver().SetCanMove(can);
}

void RoleBehaviour::SetAiSPeed(float speed) {
  if (std::exchange(speed_, speed) != speed) Driver().SetSpeed(speed);
}

void RoleBehaviour::SetAiEnableLocalAvoidance(bool enable) {
  SetAvoidance(enable ? Avoidance::On : Avoidance::Off);
}
void RoleBehaviour::SetAvoidance(Avoidance avoidance) {
  // avoidance_ is empty at first, so the first setting reaches the driver even when it is Off.
  if (avoidance_ == avoidance) return;
  avoidance_ = avoidance;
  Driver().SetLocalAvoidance(avoidance);
}

void RoleBehaviour::SyncPathfindingPosition(bool clearPath) {
  if (hadRecycle) return;
  UpdateHexPosition();
  Driver().Sync(clearPath);
}

void RoleBehaviour::SyncAfterExternalTeleport() {
  // Nor does a blow carry it on.
  shockTW_.Kill();
  isShocking = false;
  attacking = false;
  roleTarget = nullptr;
  _targetTrans = nullptr;
  ForgetWallAttack();
  SyncPathfindingPosition(true);
  // A frozen, dizzy or dead unit, or one in a paused game, gets its new position but not its
  // steps.
  if (IsAiMovementBlockedByState()) return;
  SetAiCanMove(true);
  SetAiEnableLocalAvoidance(true);
}

void RoleBehaviour::SetSkillPathfindingTarget(engine::SceneObject* target, float stopDistance) {
  skillPathfindingTarget = target;
  skillStopDistance = std::max(0.05f, stopDistance);
  // No target means stop: the unit stands until something lets it walk again.
  SetAiCanMove(target != nullptr);
}

void RoleBehaviour::SetSkillPathDriverEnabled(bool enabled) {
  Driver().SetEnabled(enabled);
  // Whatever path the driver held from before is dropped, since the unit may have been moved
  // meanwhile.
  if (enabled) Driver().Sync(true);
}

Vec3 RoleBehaviour::GetXZDirection(Vec3 position) const {
  // Height is left out, so the way lies flat; the second ground coordinate goes back into z.
  const engine::Vec2 way = (position - Place()).Ground().Normalised();
  return {way.x, 0, way.y};
}

void RoleBehaviour::TurnTo(Vec3 point) {
  const Vec3 way = GetXZDirection(point);
  // A point at its own place gives no direction to look in, so the rotation stays.
  if (way.SquaredLength() > 0) Object().SetRotation(engine::Nlerp(Object().Rotation(), engine::Quat::Look(way), 0.8f));
}

}  // namespace GameModule

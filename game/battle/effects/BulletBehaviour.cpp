/*
 * Flies pooled projectiles. A launch takes an object from the pool and resets it in Begin; then
 * each tick outside a pause moves it, tests for walls, and on arrival either lets a swordsman turn
 * it back or deals the damage and runs the callbacks. End returns it to the pool. Kinds derived
 * from it replace single steps, while `flying_` marks whether a flight is under way.
 */
#include "game/battle/effects/BulletBehaviour.h"

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/ObjPoolManager.h"

namespace GameModule {

using engine::SceneObject;
using engine::Vec3;

namespace {

constexpr float kSpeed = 25, kMagicSpeed = 10;
constexpr float kArrived = 0.2f, kAimHeight = 0.3f, kWallSweep = 0.8f;

}  // namespace

SceneObject* BulletBehaviour::Take(const AssetsModule::Template& missile, Vec3 from) {
  SceneObject* object = AssetsModule::ObjPoolManager::Instance().GetFromPool(missile, -1, true, 3);
  if (object) object->SetPosition(from);
  return object;
}

BulletBehaviour* BulletBehaviour::Launch(const AssetsModule::Template& missile, Vec3 from, const Shot& shot) {
  return LaunchAs<BulletBehaviour>(missile, from, shot);
}

void BulletBehaviour::Begin(const Shot& shot) {
  shot_ = shot;
  target_ = shot.target;
  fireObj_ = shot.fireObj;
  callbacks_.clear();
  atkWayType_ = DataModule::AtkWayType::Remote;
  aimed_ = shot.target || shot.point;
  if (aimed_) {
    // A target goes before a point; without either, BulletLogic ends the flight at its first
    // frame.
    endPos_ = shot.target ? shot.target->Place() : *shot.point;
    Object().LookAt(endPos_);
  }
  flying_ = true;
  // Last, so that a kind finds its shot, target and end point already set.
  OnLaunched();
}

void BulletBehaviour::OnTick() {
  if (flying_ && !BattleGameManager::IsGamePaused) BulletLogic();
}

float BulletBehaviour::Speed() const {
  return shot_.isEffBullet ? kMagicSpeed : kSpeed;
}

void BulletBehaviour::Explode(float radius, float critObb) {
  for (EntityBase* target : Targets::Around(Object().Position(), radius, shot_.isEnemy)) {
    Hit hit = Blow();
    // A chance of 0.25 doubles the damage for draws below 25. Each target gets its own draw and a
    // fresh Hit, so doubling doesn't carry over.
    if (critObb > 0 && critObb * 100 > static_cast<float>(engine::Dice::Shared().Range(0, 100))) hit.damage *= 2;
    target->Wound(hit);
    RunCallBacks();
  }
}

void BulletBehaviour::BulletLogic() {
  EntityBase* target = target_.Get();
  if (target) {
    // Followed anew each frame; once the target is gone, the last point stays and the missile
    // flies on to it, hurting nobody.
    endPos_ = target->Place() + Vec3{0, kAimHeight, 0};
    Object().LookAt(endPos_);
  } else if (!aimed_) {
    return End();
  }
  const Vec3 from = Object().Position();
  FlyTo(endPos_, Speed());
  // Tested along the whole way of this frame, since a step may be longer than a wall is thick, and
  // before the arrival, so that a wall in front of its building takes the blow.
  if (HitsWall(from)) return End();
  if ((endPos_ - Object().Position()).SquaredLength() > kArrived * kArrived) return;
  // Turned back, it keeps flying, so End must not run.
  if (target && Rebound(*target)) return;
  BulletDamageLogic();
  End();
}

bool BulletBehaviour::FlyTo(Vec3 point, float speed) {
  const Vec3 way = point - Object().Position();
  const float step = speed * engine::Clock::DeltaTime(), distance = way.Length();
  // Landing exactly on the point prevents overshooting, and also avoids dividing by a distance of
  // 0.
  Object().SetPosition(distance <= step ? point : Object().Position() + way * (step / distance));
  return distance <= step;
}

// Only what flies at a building can be stopped by a wall.
bool BulletBehaviour::HitsWall(Vec3 from) {
  EntityBase* target = target_.Get();
  if (shot_.excludeWall || !target || !target->AsArchitecture()) return false;
  const auto walls =
      Targets::Along(from, Object().Position(), kWallSweep, shot_.isEnemy, BattleSpatialTargetMask::Walls)
          .Nearest(from, 1);
  for (EntityBase* wall : walls) {
    wall->Wound(Blow());
    RunCallBacks();
    // Only the nearest wall is hit.
    return true;
  }
  return false;
}

void BulletBehaviour::BulletDamageLogic() {
  EntityBase* target = target_.Get();
  if (!target) return;
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/BulletExplosionFire", target->Place());
  target->Wound(Blow());
  RunCallBacks();
}

Hit BulletBehaviour::Blow() const {
  return {.damage = shot_.attack,
          .id = shot_.id,
          .isBuild = shot_.isBuild,
          .attacker = fireObj_.Get(),
          .isLandRole = shot_.isLand,
          .atkWayType = atkWayType_,
          .fetterType = shot_.fettersType};
}

void BulletBehaviour::RunCallBacks() {
  // Out of reach meanwhile: one of them may end the flight, which forgets them all.
  std::vector<std::function<void()>> running;
  running.swap(callbacks_);
  for (const auto& callBack : running) callBack();
  // Put back while it still flies, so that Explode can run them again for its next target.
  if (flying_) callbacks_.swap(running);
}

bool BulletBehaviour::Rebound(EntityBase& target) {
  RoleBehaviour* swordsman = target.AsRole();
  if (!swordsman || !swordsman->TurnsMissilesBack()) return false;
  // They belong to the first shooter's hit, which no longer takes place.
  callbacks_.clear();
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/PowerboxPickupColShield",
                                                     target.Place() + Vec3{0, 1, 0});
  shot_.id = target.UnitId();
  shot_.fettersType = DataModule::CardFettersType::Terran;
  shot_.excludeWall = false;
  shot_.isLand = true;
  shot_.isEnemy = !shot_.isEnemy;
  atkWayType_ = DataModule::AtkWayType::Melee;
  // Read before `fireObj_` is replaced. If the shooter is gone, there is no target, and the
  // missile ends where it was turned back.
  target_ = fireObj_.Get();
  fireObj_ = &target;
  return true;
}

void BulletBehaviour::End() {
  // A second call does nothing, so the object can't be recycled twice for one flight.
  if (!std::exchange(flying_, false)) return;
  callbacks_.clear();
  AssetsModule::ObjPoolManager::Instance().Recycle(&Object());
}

}  // namespace GameModule

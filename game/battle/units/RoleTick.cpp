// What a unit does with its share of time: whom it goes for, and whether it walks or strikes.
#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitDriver.h"

namespace GameModule {

using engine::Clock;
using engine::SceneObject;

namespace {

constexpr double kHexInterval = 0.2, kScanInterval = 0.5;
// The least distance at which a walking unit looks for enemies, and the least reach it has against
// buildings.
constexpr float kSight = 6, kNearBuilding = 1.5f;

}  // namespace

void RoleBehaviour::MyUpdate() {
  const double now = Clock::GameTime();
  // Measured from this unit's own last call, not from the frame, so the stun countdown stays right
  // if ticks don't come every frame. Noted before the returns below, so time spent paused isn't
  // made up afterwards in one large step.
  tickStep_ = lastTickTime_ > 0 ? static_cast<float>(now - lastTickTime_) : Clock::DeltaTime();
  lastTickTime_ = now;
  if (Clock::TimeScale() == 0 || !PropertyTemp) return;
  if (BattleGameManager::IsGamePaused) {
    // Stops the unit once. After the pause Move lets it walk again when it needs to.
    if (canMove_) SetAiCanMove(false);
    return;
  }
  for (const auto& head : heads_) {
    if (!head) continue;
    head->SetPosition(HeadPlace());
    head->Rotate({0, 1, 0}, 2);
  }
  if (now > lastCheckHexPositionTime_ + kHexInterval) {
    lastCheckHexPositionTime_ = now;
    UpdateHexPosition();
  }
  SwitchAnimationLater();
  if (talents && !isDead && talents->HearsTicks()) {
    CombatEvent tick{.type = CombatEventType::OnTick, .deltaTime = tickStep_};
    talents->Publish(tick);
  }
  // Like OnUpdateSkill below, this comes before the checks for freeze, stun and death, so it is
  // called in those states too.
  TickSkill();
  // Fallen, or charmed to this side.
  if (EntityBase* target = roleTarget.Get(); target && (target->isDead || target->isEnemy == isEnemy)) {
    roleTarget = nullptr;
  }
  // TargetType is what the last Move chose. With a born range of 1, a building is struck from 1.5,
  // and from 2.25 with half as much range again.
  const float reach = TargetType == GameModule::TargetType::Role ? bornAtkRange : std::max(bornAtkRange, kNearBuilding);
  PropertyTemp->atkRange = reach * (1 + tempRangePercent);
  OnUpdateSkill();

  // A freeze goes before a stun, whose time stands still until the ice is gone.
  if (isFreeze) {
    if (freezeEndTime <= now) EndControlState();
  } else if (isDizzy) {
    dizzyTime -= tickStep_;
    if (dizzyTime < 0) EndControlState();
  } else if (!isDead) {
    Move();
  }
}

void RoleBehaviour::Move() {
  if (!CoreGameManager::Gaming) return;
  // A skill takes over entirely: no targets, walls or ordinary blows until the last SkillHold is
  // released.
  if (Skilling) return FollowSkill();
  if (!architectureTarget) architectureTarget = BattleSearch::GetArchitectureTarget(Place(), isEnemy);
  if (!architectureTarget) Driver().Watch();
  EntityBase* target = roleTarget.Get();
  // A unit goes before a building. MyUpdate needs the kind on the next tick to work out the reach.
  TargetType = target ? GameModule::TargetType::Role : GameModule::TargetType::Architecture;
  if (!target) target = architectureTarget.Get();
  if (!target) {
    attacking = false;
    _targetTrans = nullptr;
    SetAiCanMove(false);
    return;
  }
  _targetTrans = &target->Object();
  if (_isBreakingWall) return;
  if (_isAttackingWall) return AttackWall();
  // A unit already striking its target isn't drawn away to a wall; one on its way is.
  if (!attacking && CheckWalls()) return;
  if (Distance(Place(), target->Place()) <= PropertyTemp->atkRange) {
    FightTarget();
  } else {
    WalkToTarget();
  }
}

void RoleBehaviour::FollowSkill() {
  SceneObject* target = skillPathfindingTarget.Get();
  // Without a target the skill wants the unit to stand, and SkillHold has already stopped it.
  if (!target) return;
  // Skills such as RunPast walk by the driver, so steps are allowed again in spite of the hold.
  if (!canMove_) SetAiCanMove(true);
  if (canMove_) Driver().Walk(*target, skillStopDistance, speed_, radius_);
}

void RoleBehaviour::FightTarget() {
  attacking = true;
  SetAvoidance(Avoidance::Standing);
  if (canMove_) {
    SetAiCanMove(false);
    SetAnimation(Clip::Idle);
  }
  const double now = Clock::GameTime();
  // More than atkOffset must have passed since the last blow. While an animation change is pending
  // FrontAtkTime stays as it is, so the blow follows as soon as the change is done.
  if (now - FrontAtkTime <= PropertyTemp->atkOffset || waitToChangeAnimationing_) return;
  FrontAtkTime = now;
  Atk(PropertyTemp->attack);
}

void RoleBehaviour::WalkToTarget() {
  attacking = false;
  SetAiEnableLocalAvoidance(true);
  // The swing is played to its end.
  if (figure_ && figure_->GetCurrentAnimationIs(Clip::Attack)) {
    if (canMove_) SetAiCanMove(false);
    return;
  }
  if (!canMove_) SetAiCanMove(true);
  SetAnimation(Clip::Run);
  // Asked again, since the call above need not have granted the steps.
  if (canMove_) Driver().Walk(*_targetTrans, PropertyTemp->atkRange, speed_, radius_);
  if (architectureTarget) Driver().Watch();
  const double now = Clock::GameTime();
  // On a tick only a walking unit looks for enemies, and at most twice a second, to spare the
  // search.
  if (now < nextFindTargetScanTime) return;
  nextFindTargetScanTime = now + kScanInterval;
  FindTarget(std::max(kSight, PropertyTemp->atkRange));
}

void RoleBehaviour::FindTarget(float range) {
  RoleBehaviour* candidate = BattleSearch::GetNearestRoleTarget(Place(), isEnemy, range);
  EntityBase* building = architectureTarget.Get();
  // On the way to a building an enemy is worth the detour only if it is nearer than the building:
  // at distance 5 it is passed by when the way is 4.
  if (candidate && TargetType == GameModule::TargetType::Architecture && building) {
    // The straight line stands in when the driver can't tell the length of the way.
    float way = Distance(Place(), building->Place());
    // A spawn or a hit that looks for somebody goes on where nobody knows the way.
    try {
      way = Driver().WayTo(building->Object());
    } catch (const engine::InvalidOperation& error) {
      engine::Log::Error(error.what(), Object().Name());
    }
    if (Distance(Place(), candidate->Place()) >= way) candidate = nullptr;
  }
  // Empty also clears the former target, and Move then turns to the building.
  roleTarget = candidate;
}

void RoleBehaviour::UpdateArchitectureTarget() {
  architectureTarget = BattleSearch::GetArchitectureTarget(Place(), isEnemy);
}

void RoleBehaviour::EndControlState() {
  // Ends one state at a time, the freeze first, so a stun that is still running stays for later
  // ticks.
  if (isFreeze) {
    isFreeze = false;
    freezeEndTime = 0;
    if (SceneObject* ice = Object().Find("IceBall")) ice->SetActive(false);
  } else {
    isDizzy = loadingStunEffect_ = false;
    dizzyTime = 0;
    if (stunEffect_) engine::Destroy(stunEffect_.Get());
  }
  // During a skill the release of its SkillHold gives the steps back, so this must not.
  if (Skilling || IsAiMovementBlockedByState()) return SetAiCanMove(false);
  SetAiCanMove(true);
  SetAnimation(Clip::Run);
}

}  // namespace GameModule

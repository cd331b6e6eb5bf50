// A unit's swings and shots, also against the walls in its way.
#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/scene/SceneTemplate.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexSides.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/SynergyEffectManager.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitDriver.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/presentation/WorldFigure.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {

using engine::Clock;
using engine::Dice;
using StrConstants::Units;

// --- Swings

void RoleBehaviour::Atk(int attackNum) {
  if (!Skilling) Swing(attackNum).Forget();
}

// Plays the attack and lands one hit after each delay. The target is settled at the start, but
// whether a hit still counts is decided in AtkCallBack when it is due.
engine::Task<> RoleBehaviour::Swing(int attackNum) {
  SetAnimation(Clip::Attack, Clip::Idle);
  EntityBase* target = TargetType == GameModule::TargetType::Role ? roleTarget.Get() : architectureTarget.Get();
  TargetBehaviour = target;
  if (target) {
    TurnTo(target->Place());
    catapultsPos = target->Place();
  }
  // Without an architectureTarget only the animation plays and no hit follows, even if there is a
  // roleTarget.
  if (!architectureTarget) co_return;
  // A copy, because the unit's own delays may change while the coroutine waits. Each wait begins
  // after the hit before it, so delays of 0.2 and 0.3 hit at 0.2 and 0.5 seconds.
  const HitDelays delays = attackDamageDelay;
  for (const float delay : delays) {
    co_await engine::Seconds(delay, Living());
    AtkCallBack(attackNum);
  }
}

void RoleBehaviour::AtkCallBack(int attackNum) {
  // Who hides for a skill has broken off its swing.
  if (isFreeze || isDead || (Skilling && StealthIng)) return;
  // One of them may have been charmed during the swing.
  if (TargetBehaviour && TargetBehaviour->isEnemy == isEnemy) TargetBehaviour = nullptr;
  AudioManager::Instance().PlaySFX(PropertyTemp->attackAudioClipPath, &Object());
  const int damage = DamageOf(attackNum);
  if (atkWayType == DataModule::AtkWayType::Melee) MeleeAtkCallBackLogic(damage);
  if (atkWayType == DataModule::AtkWayType::Remote) RemoteAtkCallBackLogic(damage);
}

// Damage is credited to the id given at the spawn, if there is one. Otherwise a called or
// converted unit counts for the one that stands behind it, and any other for its own kind.
std::string RoleBehaviour::DamageOwnerId() const {
  if (!damageOwnerId.empty()) return damageOwnerId;
  StrConstants::UnitName owner = Kind();
  // The druid's bears; skeletons that the queen calls, and those that dead enemies became.
  if (owner == Units::Bear) {
    owner = Units::Druid;
  } else if (isSummonKuLou && (owner == Units::Skeleton || owner == Units::SkeletonArcher)) {
    owner = Units::Queen;
  } else if (isConvertSkeleton && owner == Units::Skeleton) {
    owner = Units::DemonLord;
  }
  return std::string(owner.id);
}

int RoleBehaviour::RollAttack(int attack) {
  // A critObb of 0.25 doubles the attack on a roll below 25.
  if (PropertyTemp->critObb * 100 > static_cast<float>(Dice::Shared().Range(0, 100))) attack *= 2;
  // Talents see the attack after the critical roll and may change it through the event. A result
  // below zero counts as zero.
  if (talents) {
    EntityBase* target = TargetBehaviour.Get();
    CombatEvent event{.type = CombatEventType::BeforeAttack,
                      .target = target,
                      .originalDamage = attack,
                      .damage = attack,
                      .isBuildDamage = TargetType == GameModule::TargetType::Architecture};
    talents->Publish(event);
    attack = std::max(event.damage, 0);
  }
  // The first attack out of stealth ends it and alone gets stealNum. It comes last, so it also
  // multiplies what crits and talents added: 10 doubled to 20 and raised to 25 by a talent gives
  // 37 with a stealNum of 1.5.
  if (std::exchange(StealthIng, false)) attack = static_cast<int>(stealNum * static_cast<float>(attack));
  return attack;
}

// Adds a share against buildings only, with the fraction cut off: 10 with 0.25 becomes 12. When
// the share applies, the result is at least 1.
int RoleBehaviour::ApplyBuildingDamageMultiplierIfNeeded(int damage, EntityBase* target) const {
  if (tempBuildingDamagePercent <= 0 || !target || !target->IsBuilding()) return damage;
  return std::max(1, damage + static_cast<int>(static_cast<float>(damage) * tempBuildingDamagePercent));
}

// The attack is rolled before a target is looked for, so a blow into the air also uses up stealth
// and reaches the talents.
void RoleBehaviour::MeleeAtkCallBackLogic(int attack) {
  int damage = RollAttack(attack);
  EntityBase* target = TargetBehaviour.Get();
  if (!target) {
    // The old target is gone or has changed sides. A unit in range is preferred, and a building is
    // tried only if there is none.
    FindTarget(PropertyTemp->atkRange);
    target = roleTarget.Get();
    if (target) {
      TargetType = GameModule::TargetType::Role;
    } else {
      architectureTarget = target = BattleSearch::GetArchitectureTarget(Place(), isEnemy);
      if (target) TargetType = GameModule::TargetType::Architecture;
      // The building stays the architectureTarget to go for, but from here this blow can't reach
      // it.
      if (target && Distance(target->Place(), Place()) > PropertyTemp->atkRange) target = nullptr;
    }
    if (target) TurnTo(target->Place());
  }
  if (target) {
    damage = ApplyBuildingDamageMultiplierIfNeeded(damage, target);
    Hit hit = BlowOf(damage);
    const std::string owner = DamageOwnerId();
    hit.id = owner;
    target->Wound(hit);
  }
  if (PropertyTemp->vampireObb > 0) Vampire();
  Hurt(damage, target);
}

void RoleBehaviour::RemoteAtkCallBackLogic(int attack, const AssetsModule::Template& bulletRes) {
  const AssetsModule::Template& missile = bulletRes ? bulletRes : BulletRes;
  // BulletRes is loaded in the background after the spawn. Until it is there, a shot without its
  // own missile does nothing, and as nothing has been rolled yet, stealth is not spent.
  if (!missile) return;
  EntityBase* target = TargetBehaviour.Get();
  const int damage = ApplyBuildingDamageMultiplierIfNeeded(RollAttack(attack), target);
  BulletBehaviour* bullet = UnitSpawner::Shoot(*this, missile, target, damage);
  Bb = bullet;
  // A hand takes up the next spear faster than a machine is loaded.
  constexpr float kMachine = 0.5f, kHand = 0.4f;
  if (auto* figure = Object().Get<WorldFigure>()) {
    figure->Throw(fetterType == DataModule::CardFettersType::Machine ? kMachine : kHand);
  }
  if (bullet && PropertyTemp->vampireObb > 0) {
    // The bullet may outlast the shooter, so the callback holds a Life handle and checks it
    // instead of keeping a bare pointer.
    bullet->AddCallBack([unit = engine::Life<RoleBehaviour>(this)] {
      if (unit) unit->Vampire();
    });
  }
  // This runs when the shot is fired, not when the bullet lands.
  Hurt(damage, target);
}

// After a hit, whether it met anybody or not.
void RoleBehaviour::Hurt(int attackNum, EntityBase* target) {
  if (talents) {
    CombatEvent event{.type = CombatEventType::AfterAttack,
                      .target = target,
                      .originalDamage = attackNum,
                      .damage = attackNum,
                      .isBuildDamage = target && target->IsBuilding()};
    talents->Publish(event);
  }
  // Clones and units whose skill runs on time don't charge or trigger it by attacking.
  if (SkillType != DataModule::GameEventType::OnTime && !isClone) OnAttackSkill(attackNum);
}

void RoleBehaviour::Vampire() {
  if (isDead || PropertyTemp->hp == PropertyTemp->maxHp) return;
  // The healing is a share of the unit's attack, not of the damage done: 0.2 of an attack of 50
  // gives 10.
  AddHp(static_cast<int>(PropertyTemp->vampireObb * static_cast<float>(PropertyTemp->attack)));
}

// --- What the way of attacking adds at the spawn

void RoleBehaviour::MeleeInitInfo() {
  auto& figures = *PropertyTemp;
  figures.attack = SynergyEffectManager::MeleeFetter5(figures.attack, isEnemy);
  const int hp = SynergyEffectManager::MeleeFetter7(figures.hp, isEnemy);
  // A changed health also becomes the maximum and the born maximum, which Init has set before
  // this. Otherwise the unit would be born with its health out of step with its limits.
  if (hp != figures.hp) figures.hp = figures.maxHp = bornMaxHp = hp;
}

void RoleBehaviour::RemoteInitInfo() {
  auto& figures = *PropertyTemp;
  figures.attack = SynergyEffectManager::RemoteFetter5(figures.attack, isEnemy);
  // The born range was taken earlier in Init, so it has to be raised along with the current one.
  bornAtkRange = figures.atkRange = SynergyEffectManager::RemoteFetter7(figures.atkRange, isEnemy);
  LoadMissile().Forget();
}

engine::Task<> RoleBehaviour::LoadMissile() {
  BulletRes = co_await UnitSpawner::LoadMissile(PropertyTemp->id, isEnemy);
}

// --- Walls

bool RoleBehaviour::CheckWalls() {
  const double now = Clock::GameTime();
  // The wait to the next check is 0.12 plus a part that depends on the instance id: remainder 0
  // gives 0.12 and 28 gives about 0.178. A target must be set before the first check, as it is
  // used without a test below.
  if (now < nextWallPrecheckTime) return false;
  // Not all of them in one frame.
  nextWallPrecheckTime = now + 0.12 + 0.06 * (_instanceID % 29) / 29;
  // A target already within reach can be hit from here, so no wall matters.
  if (Distance(Place(), _targetTrans->Position()) <= PropertyTemp->atkRange) return false;
  StoneWallBehaviour* wall = Driver().WallInTheWay(*_targetTrans, PropertyTemp->atkRange);
  if (wall) StartAttackWall(*wall);
  return wall != nullptr;
}

// Halts the unit if it was walking and makes the first attempt at a blow at once. The flag and the
// wall are set before AttackWall, which reads _targetWall.
void RoleBehaviour::StartAttackWall(StoneWallBehaviour& wall) {
  if (canMove_) {
    SetAiCanMove(false);
    SetAvoidance(Avoidance::Standing);
    SetAnimation(Clip::Idle);
  }
  _isAttackingWall = true;
  _targetWall = &wall;
  AttackWall();
}

void RoleBehaviour::AttackWall() {
  StoneWallBehaviour* wall = _targetWall.Get();
  // Checked anew on each call, since the wall may have fallen or changed sides, or the unit may
  // have been moved out of reach.
  if (!wall || !wall->IsStanding() || wall->isEnemy == isEnemy ||
      Distance(wall->Place(), Place()) > PropertyTemp->atkRange) {
    return WalkOn();
  }
  if (canMove_) SetAiCanMove(false);
  TurnTo(wall->Place());
  const double now = Clock::GameTime();
  // FrontAtkTime is also used against buildings in the way, so changing from one to the other
  // doesn't give an extra blow. A clip that is still waiting for its follow-up holds the swing
  // back too.
  if (now - FrontAtkTime <= PropertyTemp->atkOffset || waitToChangeAnimationing_) return;
  FrontAtkTime = now;
  TargetBehaviour = wall;
  catapultsPos = wall->Place();
  SwingAtWall().Forget();
}

engine::Task<> RoleBehaviour::SwingAtWall() {
  SetAnimation(Clip::Attack, Clip::Idle);
  const int attackNum = PropertyTemp->attack;
  const HitDelays delays = attackDamageDelay;
  for (const float delay : delays) {
    co_await engine::Seconds(delay, Living());
    StoneWallBehaviour* wall = _targetWall.Get();
    if (!wall || !wall->IsStanding()) break;
    // Set again for each hit, because the target may have been changed or cleared during the wait
    // and AtkCallBack strikes whatever is set.
    TargetBehaviour = wall;
    AtkCallBack(attackNum);
  }
  // Looked up again, as the last hit may have brought the wall down. If it still stands, the unit
  // stays and AttackWall decides about the next swing.
  if (StoneWallBehaviour* wall = _targetWall.Get(); !wall || !wall->IsStanding()) ContinueAfterWall();
}

// On to the next wall in reach, if there is one.
void RoleBehaviour::ContinueAfterWall() {
  // What holds it lets it go on afterwards.
  if (Skilling || IsAiMovementBlockedByState()) return ForgetWallAttack();
  // Asking right away lets the unit turn from one fallen wall to the next without starting to run
  // in between.
  if (_targetTrans) {
    if (StoneWallBehaviour* next = Driver().WallInTheWay(*_targetTrans, PropertyTemp->atkRange)) {
      return StartAttackWall(*next);
    }
  }
  WalkOn();
}

// Clears both kinds of wall attack together. Clearing _isBreakingWall is also what ends the loop
// in BreakWallAsync.
void RoleBehaviour::ForgetWallAttack() {
  _isAttackingWall = _isBreakingWall = false;
  _targetWall = nullptr;
  _targetWallHex = nullptr;
}

// --- Buildings in the way

namespace {

// Finds a standing building of the given side on the tile. A null hex gives null, so callers can
// pass a handle that has run out.
ArchitectureBehaviour* BuildingOn(const HexBehaviour* hex, bool isEnemy) {
  auto& buildings = BattleRegistry::Instance().Architectures(isEnemy);
  for (int i = 0; hex && i < buildings.Count(); ++i) {
    ArchitectureBehaviour* building = buildings[i];
    if (building && building->hex == hex && building->Stands()) return building;
  }
  return nullptr;
}

}  // namespace

// Looks only at tiles next to the unit's own. A tile counts if it belongs to the other side, has a
// building that isn't destroyed and lies roughly in the direction of the way.
HexBehaviour* RoleBehaviour::FindFirstEnemyObstacleInPath(engine::Vec3 direction, float range) const {
  constexpr float kAhead = 0.5f;
  HexBehaviour* nearest = nullptr;
  for (const WallType side : HexSides::Obstacles) {
    HexBehaviour* hex = currentHex_ ? currentHex_->Neighbour(side) : nullptr;
    if (!hex || hex->isEnemyHex == isEnemy || !hex->hasArchitecture || hex->isDestroy) continue;
    const float distance = (hex->Center() - Place()).Ground().Length();
    const float ahead = GetXZDirection(hex->Center()).Ground().Dot(direction.Ground());
    // The range shrinks to the best distance so far, so later tiles must be nearer. One exactly at
    // the full range is still accepted if none was found before, and of two equally near the first
    // stays.
    if (ahead <= kAhead || distance > range || (nearest && distance == range)) continue;
    nearest = hex;
    range = distance;
  }
  return nearest;
}

void RoleBehaviour::CheckAndBreakWall() {
  if (!_targetTrans || isDead || _isBreakingWall) return;
  HexBehaviour* hex = FindFirstEnemyObstacleInPath(GetXZDirection(_targetTrans->Position()), PropertyTemp->atkRange);
  if (!hex) return;
  // This has to come before the flag and the tile are set, since it clears both.
  ForgetWallAttack();
  SetAnimation(Clip::Idle);
  _isBreakingWall = true;
  _targetWallHex = hex;
  BreakWallAsync().Forget();
}

engine::Task<> RoleBehaviour::BreakWallAsync() {
  // The step to the next frame is in the loop's header, so each continue below waits a frame
  // instead of spinning.
  for (; _isBreakingWall && !isDead; co_await engine::NextFrame()) {
    // What holds it lets it go on afterwards.
    if (Skilling || IsAiMovementBlockedByState()) continue;
    // Looked up every frame, so the loop ends soon after the building falls. A lost tile finds no
    // building, which keeps the test below from using it.
    ArchitectureBehaviour* building = BuildingOn(_targetWallHex.Get(), !isEnemy);
    // It may have been thrown back.
    if (!building || (_targetWallHex->Center() - Place()).Ground().Length() > PropertyTemp->atkRange) {
      co_return WalkOn();
    }
    if (canMove_) SetAiCanMove(false);
    const double now = Clock::GameTime();
    if (now - FrontAtkTime <= PropertyTemp->atkOffset) continue;
    FrontAtkTime = now;
    TurnTo(building->Place());
    SetAnimation(Clip::Attack, Clip::Idle);
    // Walls on its side of the tile come first.
    const Hit hit = BlowOf(PropertyTemp->attack);
    if (_targetWallHex->Wound(hit)) building->Wound(hit);
  }
  // One that rises begins anew.
  ForgetWallAttack();
}

void RoleBehaviour::WalkOn() {
  // Cleared even if the unit is dead or already moving. The rest is skipped for a unit that moves,
  // so its run isn't started again.
  ForgetWallAttack();
  if (isDead || canMove_) return;
  SetAiCanMove(true);
  SetAiEnableLocalAvoidance(true);
  SetAnimation(Clip::Run);
}

}  // namespace GameModule

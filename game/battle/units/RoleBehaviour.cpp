// How a unit's life begins and ends, and what is seen of it.
#include "game/battle/units/RoleBehaviour.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/battle/units/RoleShadowManager.h"
#include "game/battle/units/UnitDriver.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/BattleOverhaulCardScale.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/presentation/WorldFigure.h"

namespace GameModule {

using engine::Vec3;
using EventModule::EventManager;
using SDKModule::ABTestManager;
using StrConstants::Events;

namespace {

constexpr float kFirstSight = 8;

// The scale stays 1 outside the test group, for a role without a row and for a factor that isn't
// positive.
float BornScale(const std::string& roleId) {
  if (!ABTestManager::Instance().BattleOverhaulV1IsBTest()) return 1;
  const auto* row = DataModule::DataManager::GlobalInfo->battleOverhaulCardScaleDic.Find(roleId);
  return row && row->scalingFactor > 0 ? row->scalingFactor : 1;
}

}  // namespace

RoleBehaviour::RoleBehaviour() = default;
RoleBehaviour::~RoleBehaviour() = default;

void RoleBehaviour::OnCreated() {
  figure_ = Object().GetOrAdd<GPUInstanceAnimationBehaviour>();
  // Taken once, before any scaling. Init multiplies this value and OnRecycle restores it, so the
  // size doesn't grow from one life to the next.
  baseLocalScale_ = Object().LocalScale();
}

// Puts back the state of the last life. Each cast resets one base as a whole, so a new field there
// is covered, but a field of the class itself has to be added to the list by hand.
void RoleBehaviour::Forget() {
  static_cast<RoleMarks&>(*this) = {};
  static_cast<RoleTargets&>(*this) = {};
  static_cast<RoleSkill&>(*this) = {};
  static_cast<RoleStatus&>(*this) = {};
  static_cast<RoleBorn&>(*this) = {};
  talents.reset();
  links_.clear();
  BulletRes = {};
  currentHex_ = nullptr;
  lastCheckHexPositionTime_ = lastTickTime_ = 0;
  tickStep_ = speed_ = 0;
  canMove_ = waitToChangeAnimationing_ = rising_ = false;
  avoidance_.reset();
  swingHaste_ = 1;
  frontWoundTime = 0;
}

// Begins a life on an object that may have had one before. The order counts: the old state goes
// first, then come the figures from the row, then what raises them, and several born values are
// taken in between as the base for later changes.
void RoleBehaviour::Init(const SpawnOrder& order) {
  using ToolModule::StringTool::ToFloat;
  const DataModule::GlobalRoleInfo& row = *order.row;
  Forget();
  // A fresh token, because OnRecycle has cancelled the one of the last life.
  living_ = {};
  hadRecycle = isDead = false;
  isEnemy = limitsOwnerIsEnemy = order.isEnemy;
  RoleInfo = &row;
  cardLevel = order.cardLevel;
  cardId = order.cardId;
  rareLevel = order.rareLevel;
  fetterType = order.fetterType;
  atkWayType = order.atkWayType;
  isClone = order.isClone;
  isSummonKuLou = order.isSummonKuLou;
  isConvertSkeleton = order.isConvertSkeleton;
  damageOwnerId = order.damageOwnerId;
  PropertyTemp.emplace(row, cardLevel, rareLevel);

  engine::SceneObject& object = Object();
  object.SetActive(true);
  object.SetLocalEuler({});
  const Vec3 scale = baseLocalScale_ * BornScale(row.id);
  object.SetLocalScale(scale);
  engine::PunchScale(&object, scale * 0.3f, 0.3f, 1, 0);
  figure_->ResetState();
  if (auto* figure = object.Get<WorldFigure>()) figure->SetTint({});

  attackDamageDelay = {};
  for (const std::string& delay : ToolModule::StringTool::ToList(row.attackDamageDelay, ';')) {
    // Delays shrink as the swing gets faster, just as the animation below speeds up: 0.4 at a
    // speed of 2 becomes 0.2. So the hits stay in step with the picture.
    if (!delay.empty()) attackDamageDelay.Add(ToFloat(delay) / SwingSpeed());
  }
  bornAttackDamageDelay_ = attackDamageDelay;
  figure_->ChangeAnimatorSpeed(Clip::Attack, SwingSpeed() * figure_->attackSpeed);
  figure_->ChangeAnimatorSpeed(Clip::Run, row.roleRunAnimationBornSpeed > 0 ? row.roleRunAnimationBornSpeed : 1);

  auto& figures = *PropertyTemp;
  if (!isEnemy && ABTestManager::Instance().NewArtifactsPlayIsBTest() &&
      fetterType != DataModule::CardFettersType::Null) {
    using DataModule::ArtifactTraitAttrType;
    const auto& props = PropManager::Instance();
    // With a share of 0.25 a figure of 20 becomes 25. Without a share it stays untouched, and a
    // raised one is at least 1.
    const auto raised = [&](int figure, ArtifactTraitAttrType trait) {
      const float share = props.GetEquippedArtifactTraitPercent(fetterType, trait);
      return share > 0 ? std::max(1, engine::RoundToInt((1 + share) * static_cast<float>(figure))) : figure;
    };
    figures.attack = raised(figures.attack, ArtifactTraitAttrType::AttackPercent);
    figures.hp = figures.maxHp = raised(figures.maxHp, ArtifactTraitAttrType::HpPercent);
  }

  bornAtkRange = figures.atkRange;
  Driver().SetEnabled(true);
  // The driver stays with the unit, so paths and walls remembered from its last life must go
  // before it is asked for anything.
  Driver().Forget();
  EventManager::Instance().StartListening(Events::HasHexOpen, this, &RoleBehaviour::UpdateArchitectureTarget);
  architectureTarget = BattleSearch::GetArchitectureTarget(Place(), isEnemy);
  SyncPathfindingPosition(true);
  // The search comes before the first animation, which is a run only if a target was found.
  FindTarget(kFirstSight);
  SetAiSPeed(figures.moveSpeed);
  bornSpeed = figures.moveSpeed;
  SetAiCanMove(true);
  SetAnimation(_targetTrans ? Clip::Run : Clip::Idle, true);
  bornMaxHp = figures.maxHp;
  bornAtkOffset = figures.atkOffset;
  bornMissObb = figures.missObb;
  // Talents come first, so that what the faction gives is a share of what they have raised.
  EntityTalents::Attach(*this);
  InitSkill();
  if (atkWayType == DataModule::AtkWayType::Remote) RemoteInitInfo();
  if (atkWayType == DataModule::AtkWayType::Melee) MeleeInitInfo();
  InitFaction();
  TakeWeeklyBonus();
  // Taken last, so that it includes talents, faction and weekly bonus. Speed, attack interval and
  // miss chance were recorded before the talents.
  bornAttack = figures.attack;
  OnHealthChangeTalentTrigger();
}

void RoleBehaviour::OnRecycle() {
  // A second call does nothing, so the unit isn't taken off its tile or its listener twice.
  if (std::exchange(hadRecycle, true)) return;
  talents.reset();
  LeaveHex();
  Driver().SetEnabled(false);
  RoleShadowManager::Instance().Unbind(this);
  engine::Tween::KillTarget(&Object());
  Object().SetLocalScale(baseLocalScale_);
  Object().SetRotation({});
  figure_->ResetState();
  figure_->ChangeAnimatorSpeed(Clip::Attack, figure_->attackSpeed);
  // The counterpart to the listening in Init. Without it each new life would add a listener.
  EventManager::Instance().StopListening(Events::HasHexOpen, this, &RoleBehaviour::UpdateArchitectureTarget);
  RemoveHpUI();
  ClearAiControlStates();
  for (int head = 0; head < static_cast<int>(Head::Count); ++head) SetHead(static_cast<Head>(head), false);
  if (shieldAnchor_) engine::Destroy(shieldAnchor_.Get());
  links_.clear();
  Skilling = false;
  // Ends what still waits on this life, such as the later hits of a swing. Init makes a new token
  // for the next one.
  living_.Cancel();
}

void RoleBehaviour::OnDestroyed() {
  // Nobody gives anything back to it.
  hadRecycle = true;
  talents.reset();
  RemoveHpUI();
}

// Scales health and attack by num and drops the fraction: a maximum of 101 with 0.5 becomes 50.
// Health is set from the maximum, so the unit is at full health afterwards.
void RoleBehaviour::SetSummonsNumber(float num) {
  auto& figures = *PropertyTemp;
  // What a buff gives back at its end, too.
  figures.hp = figures.maxHp = bornMaxHp = static_cast<int>(static_cast<float>(figures.maxHp) * num);
  figures.attack = bornAttack = static_cast<int>(static_cast<float>(figures.attack) * num);
  OnHealthChangeTalentTrigger();
}

// --- The tile under it

void RoleBehaviour::UpdateHexPosition() {
  HexBehaviour* hex = HexManager::TryGetOccupancyHexAt(Place());
  // On the same tile there is nothing to do. Otherwise the old tile is left before the new one is
  // entered, so the unit is listed on one tile at most, and on none when it is off the board.
  if (hex == currentHex_.Get()) return;
  LeaveHex();
  if (!hex) return;
  hex->AddRole(_instanceID, !isEnemy, *this);
  currentHex_ = hex;
}

void RoleBehaviour::LeaveHex() {
  if (currentHex_) currentHex_->RemoveRole(_instanceID, !isEnemy);
  currentHex_ = nullptr;
}

// --- Looks

void RoleBehaviour::SetAnimation(Clip clip, bool force) {
  // A dead unit shows nothing but its death, unless it is rising.
  if (isDead && clip != Clip::Dead && !rising_) return;
  // While a clip with a follow-up plays, other clips are ignored unless forced. A swing isn't cut
  // off by a call for running or standing.
  if (!force && waitToChangeAnimationing_) return;
  waitToChangeAnimationing_ = false;
  if (figure_) figure_->SetAnimation(clip);
}

void RoleBehaviour::SetAnimation(Clip clip, Clip next, bool force) {
  if (!force && waitToChangeAnimationing_) return;
  // This call clears the waiting flag, so the flag can be set only after it.
  SetAnimation(clip, force);
  waitToChangeAnimationing_ = true;
  nextClip_ = next;
  nextForced_ = force;
  // Without a figure the length is 0, and the follow-up is due at the next check.
  nextClipTime_ = engine::Clock::GameTime() + ClipLength(clip);
}

void RoleBehaviour::SwitchAnimationLater() {
  if (!waitToChangeAnimationing_ || engine::Clock::GameTime() < nextClipTime_) return;
  // Cleared first, or a follow-up that isn't forced would be refused by SetAnimation.
  waitToChangeAnimationing_ = false;
  if (!isDead) SetAnimation(nextClip_, nextForced_);
}

float RoleBehaviour::ClipLength(Clip clip) const {
  return figure_ ? figure_->GetAnimationLength(clip) : 0;
}

}  // namespace GameModule

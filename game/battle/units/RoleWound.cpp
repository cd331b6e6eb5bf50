// How a unit is hurt, and how it dies.
#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/SynergyEffectManager.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/battle/units/DeadPool.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/RoleShadowManager.h"
#include "game/battle/units/UnitDriver.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/presentation/EffectManager.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {

using AssetsModule::EffectManager;
using DataModule::RareLevel;

// The order decides the result: talents, a miss, reductions, linked units, the shield, and health
// last. Without synergies, 100 damage with a reduction of 0.2 becomes 80, a link of 0.25 passes on
// 20, a shield of 50 leaves 10, and those come off health.
void RoleBehaviour::Wound(const Hit& hit) {
  if (CheatManager::ShouldIgnoreBattleDamage()) return;
  if (!CoreGameManager::Gaming || isDead || hadRecycle || !PropertyTemp || hit.damage == 0 || isInvincible) return;
  // A dragon knight in the air is out of reach.
  if (Kind() == StrConstants::Units::DragonKnight && Skilling) return;
  // Noted even if the hit then misses; OnHealthChangeTalentTrigger names it as the target.
  AttackObj = hit.attacker;

  int damage = hit.damage;
  float missChance = PropertyTemp->missObb;
  if (talents) {
    CombatEvent event{
        .type = CombatEventType::BeforeHurt, .target = hit.attacker, .originalDamage = damage, .damage = damage};
    talents->Publish(event);
    // Talents answer by writing into the event. Values below zero count as zero, so a hit can't
    // turn into healing here.
    damage = std::max(event.damage, 0);
    missChance += std::max(event.extraMissChance, 0.f);
  }
  // Both ends can be rolled and the comparison is strict: a chance of 0 never misses, and even at
  // 1 a roll of 100 still hits.
  if (missChance * 100 > static_cast<float>(engine::Dice::Shared().RangeInclusive(0, 100))) {
    return ShowText("miss", {0, 0, 1, 1});
  }
  frontWoundTime = engine::Clock::GameTime();
  // The saved part is cut to a whole number, so 0.1 of 7 saves nothing.
  damage -= static_cast<int>(PropertyTemp->damageReduceObb * static_cast<float>(damage));
  damage = SynergyEffectManager::HumanFetter4_DamageReduction(damage, *this, 1);
  damage = SynergyEffectManager::MachineFetter6_RemoteDamageReduction(damage, *this, hit.atkWayType);
  if (damage >= 1) damage = ShareWithLinked(hit, damage);
  // Damage that the shield takes whole ends the hit here: no blood, no record and no AfterHurt.
  if (damage < 1 || TryConsumeShield(damage)) return;

  ShowDamage(damage);
  PropertyTemp->hp -= damage;
  EffectManager::Instance().ShowEffect("EffectsBundle/Effects/BloodExplosionSpiky", Place());
  // Counts what got past links and shield, even beyond the health that was left.
  if (isEnemy) BattleGameManager::Instance().RecordDamage(hit.id, damage, hit.isBuild);
  OnHealthChangeTalentTrigger();
  if (talents) {
    CombatEvent event{.type = CombatEventType::AfterHurt,
                      .target = hit.attacker,
                      .originalDamage = damage,
                      .damage = damage,
                      .isBuildDamage = hit.isBuild};
    talents->Publish(event);
  }
  // What answers this hit may have been its end already.
  if (isDead) return;
  // Health is read afresh, because a talent that healed in answer to the events above can have
  // saved the unit.
  if (PropertyTemp->hp >= 1) {
    UpdateHpBar();
    return AudioManager::Instance().PlaySFX("AudiosBundle/SFX/Hit1.mp3", &Object());
  }
  PropertyTemp->hp = 0;
  // Must be set before Dead, since DeadCallBack uses it once the death clip has played.
  skeletonLevel = hit.skeletonLevel;
  Dead(hit.burnsToSkeleton ? DeadType::HellFire : DeadType::Common);
  if (RoleBehaviour* killer = hit.attacker ? hit.attacker->AsRole() : nullptr; killer && !hit.isBuild) {
    killer->OnKillUnitCallBack(this);
  }
}

// What is left for this unit.
int RoleBehaviour::ShareWithLinked(const Hit& hit, int damage) {
  // Talents take their part first; the links share only the rest.
  if (talents) damage -= talents->RedirectDamage(hit, damage);
  // Damage that came over a link isn't passed on by links, or two units linked to each other would
  // send it back and forth.
  if (isReceivingLinkPactDamage) return damage;
  // A copy, because wounding another unit can set off talents or deaths that change links_ during
  // the loop.
  const auto links = links_;
  for (const LinkedUnit& link : links) {
    RoleBehaviour* other = link.unit.Get();
    if (!other || other->isDead) continue;
    // Each link takes its share of what the ones before it left: two links of 0.5 turn 100 into 50
    // and then 25.
    const int share = engine::RoundToInt(link.share * static_cast<float>(damage));
    if (share < 1) continue;
    struct Receiving {
      explicit Receiving(RoleBehaviour& unit) : unit(unit) { unit.isReceivingLinkPactDamage = true; }
      // Done in a destructor so that the mark is gone however Wound is left.
      ~Receiving() { unit.isReceivingLinkPactDamage = false; }
      RoleBehaviour& unit;
    } receiving(*other);
    Hit part = hit;
    part.damage = share;
    part.linkAttackObj = nullptr;
    // The rest of the hit is kept, including the attacker, but whoever dies of a passed share
    // doesn't turn into a skeleton.
    part.burnsToSkeleton = false;
    other->Wound(part);
    // The full share is taken off here, even if the other unit dodges it or has a shield.
    damage -= share;
    if (damage < 1) return damage;
  }
  std::erase_if(links_, [](const LinkedUnit& link) { return !link.unit || link.unit->isDead; });
  return damage;
}

// Lowers the caller's damage by what the shield takes and returns true if nothing is left: a
// shield of 30 against 50 leaves 20 and returns false.
bool RoleBehaviour::TryConsumeShield(int& damage) {
  if (ShieldValue <= 0) return false;
  const int taken = std::min(ShieldValue, damage);
  ShieldValue -= taken;
  damage -= taken;
  ShowDamage(taken);
  return damage == 0;
}

void RoleBehaviour::UpdateHpBar() {
  if (isDead) return;
  if (PropertyTemp->hp >= PropertyTemp->maxHp) return RemoveHpUI();
  ShowHp(PropertyTemp->hp, PropertyTemp->maxHp);
}

void RoleBehaviour::OnHealthChangeTalentTrigger() {
  if (talents) {
    CombatEvent event{.type = CombatEventType::OnHealthChanged, .target = AttackObj.Get()};
    talents->Publish(event);
  }
  UpdateHpBar();
}

void RoleBehaviour::OnKillUnitCallBack(EntityBase* killed) {
  if (isDead || !talents) return;
  CombatEvent event{.type = CombatEventType::OnKill, .target = killed};
  talents->Publish(event);
}

// --- Death

void RoleBehaviour::ImmediateDead() {
  // Goes straight to Dead, past shield, miss chance and isInvincible.
  if (isDead || CheatManager::ShouldIgnoreBattleDamage()) return;
  EffectManager::Instance().ShowEffect("02CoreGameBundle/Prefabs/CoreGame/Prop/SacrDaggerEffect", Place());
  Dead(DeadType::Common);
}

void RoleBehaviour::Dead(DeadType deadType) {
  if (isDead) return;
  if (talents) {
    CombatEvent event{.type = CombatEventType::OnDeathStart};
    // Published while the unit still counts as living and stands in the registry and on its hex.
    talents->Publish(event);
  }
  Driver().SetEnabled(false);
  SetAiCanMove(false);
  // Set before the tasks are cancelled: a SkillHold released by that must find the unit dead, or
  // it would switch the driver on again.
  isDead = true;
  living_.Cancel();
  LeaveHex();
  // Must come before ComeDown, whose own tween would otherwise be stopped too.
  engine::Tween::KillTarget(&Object());
  EventModule::EventManager& events = EventModule::EventManager::Instance();
  events.TriggerEvent(StrConstants::Events::HasRoleDead, &Object());
  // The exchange gives the place back only once. The owner was noted separately because a charm
  // can change isEnemy.
  if (std::exchange(hasLegendaryLimitOwner, false)) {
    SpawnLimits::Instance().RemoveLegendaryUnit(PropertyTemp->id, limitsOwnerIsEnemy);
  }
  RemoveHpUI();
  constexpr int kCoins = 1;
  // A fallen enemy pays the player, and a fallen unit of the player pays the other side, unless
  // the config spares the player in the two arenas named here.
  if (isEnemy) {
    ShowCoins(kCoins);
    BattleGameManager::Instance().ChangeCoin(kCoins);
  } else {
    const std::string arena = CoreGameManager::ArenaId();
    const auto* config = GameConfigModule::GameConfigManager::GameGlobalConfig();
    const bool spared = config && config->enableReduceArena12EnemyDifficulty && (arena == "1001" || arena == "1002");
    if (!spared) AIBehaviourManager::Instance().ChangeCoin(kCoins);
  }
  events.StopListening(StrConstants::Events::HasHexOpen, this, &RoleBehaviour::UpdateArchitectureTarget);
  SetAnimation(Clip::Dead, true);
  ComeDown();
  BattleRegistry::Instance().Remove(*this, true);
  LieDead(deadType).Forget();
}

// From the middle of a leap, or up from a hole, and upright in any case.
void RoleBehaviour::ComeDown() {
  // Only the turn about the upright axis is kept.
  Object().SetRotation(engine::Quat::Euler({0, Object().Rotation().ToEuler().y, 0}));
  if (const engine::Vec3 place = Place(); place.y != 0) engine::MoveTo(&Object(), {place.x, 0, place.z}, 0.2f);
}

void RoleBehaviour::FallForAWhile() {
  // The pause before RiseAgain, which undoes it. Unlike Dead it pays no coins, tells no talents
  // and doesn't recycle the unit; rising_ tells this state from a real death.
  isDead = rising_ = true;
  RemoveHpUI();
  living_.Cancel();
  engine::Tween::KillTarget(&Object());
  ComeDown();
  Driver().SetCanMove(false);
  canMove_ = false;
  // Whoever stands there is not shoved.
  SetAiEnableLocalAvoidance(false);
  LeaveHex();
  BattleRegistry::Instance().Remove(*this, false);
  RoleShadowManager::Instance().Unbind(this);
}

void RoleBehaviour::RiseAgain() {
  SetAnimation(Clip::Idle, true);
  ClearAiControlStates();
  // Skilling and skillHolds go back together, since SkillHold works out the one from the other.
  isDead = rising_ = Skilling = false;
  skillHolds = 0;
  // The old one was cancelled in the fall, and new skills waiting on it would end at once.
  living_ = {};
  PropertyTemp->hp = PropertyTemp->maxHp;
  _instanceID = BattleRegistry::Instance().NextNumber();
  // A skill that it fell in may have switched it off.
  Driver().SetEnabled(true);
  SyncPathfindingPosition(true);
  // Saved around Add so that joining the registry can't change it. A unit charmed while it lay
  // there still goes to the DeadPool of its first side.
  const bool firstCamp = originalCampIsEnemy;
  BattleRegistry::Instance().Add(*this, {});
  originalCampIsEnemy = firstCamp;
  SetAiCanMove(true);
  OnHealthChangeTalentTrigger();
}

engine::Task<> RoleBehaviour::LieDead(DeadType deadType) {
  // Ends 0.1 seconds before the clip does, but waits at least that long: 1.4 seconds for a clip of
  // 1.5.
  co_await engine::Seconds(std::max(ClipLength(Clip::Dead) - 0.1f, 0.1f));
  RoleShadowManager::Instance().Unbind(this);
  DeadCallBack(deadType);
}

void RoleBehaviour::DeadCallBack(DeadType deadType) {
  if (talents) {
    CombatEvent event{.type = CombatEventType::OnDeath};
    talents->Publish(event);
  }
  if (SkillType != DataModule::GameEventType::OnTime && !isClone) OnDeadSkill();
  // Revived units and those from SSSR upwards aren't kept for a later revival.
  if (!isRevived && rareLevel < RareLevel::SSSR) {
    DeadPool::Of(originalCampIsEnemy)
        .Add(_instanceID, {RoleInfo, originalCampIsEnemy, cardLevel, rareLevel, cardId, fetterType, atkWayType});
  }
  EffectManager::Instance().ShowEffect("EffectsBundle/Effects/RoleDead", Place());
  if (deadType == DeadType::HellFire) {
    // The skeleton fights for the side opposite to the fallen unit. Without a level from the hit
    // it takes that of the card.
    SpawnOrder skeleton =
        SpawnOrder::OfConvertedSkeleton(!isEnemy, Place(), skeletonLevel > 0 ? skeletonLevel : cardLevel);
    if (skeletonLevel > 0) skeleton.cardId.clear();
    UnitSpawner::SpawnLater(skeleton).Forget();
  }
  // Comes last, since everything above still reads the unit.
  UnitSpawner::Recycle(*this);
}

}  // namespace GameModule

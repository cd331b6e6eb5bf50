#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Registry.h"
#include "engine/task/Waits.h"
#include "engine/tween/Tween.h"
#include "game/battle/board/HexCoord.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/units/GPUInstanceAnimationBehaviour.h"
#include "game/battle/units/SpawnOrder.h"
#include "game/data/tables/RolePropertyTemp.h"
#include "game/presentation/SceneTemplates.h"

namespace GameModule {

class BulletBehaviour;
class HexBehaviour;
class StoneWallBehaviour;
struct ResolvedGoldSkillVariant;
class UnitDriver;
enum class Avoidance : std::uint8_t;

NAMED_ENUM(TargetType, Architecture, Role);
NAMED_ENUM(DeadType, Common, HellFire);

// Seconds to each hit of a swing, each counted from the hit before; no unit strikes more than four times.
struct HitDelays {
  std::array<float, 4> seconds{};
  int count = 0;

  void Add(float delay) {
    if (count < 4) seconds[static_cast<std::size_t>(count++)] = delay;
  }
  const float* begin() const { return seconds.data(); }
  const float* end() const { return seconds.data() + count; }
  HitDelays operator/(float speed) const {
    HitDelays faster = *this;
    for (float& delay : faster.seconds) delay /= speed;
    return faster;
  }
};

// --- What one life of a unit knows, by theme. The next life begins with all of it as it stands here.

// Against whose limits it counts, and how it came.
struct RoleMarks {
  bool isCountedInRoleLimit = false, hasLegendaryLimitOwner = false;
  bool limitsOwnerIsEnemy = false;
  std::string extraLimitChannelId;
  int extraLimitCost = 0;
  // The side for which it first came.
  bool originalCampIsEnemy = false;
  // See SpawnOrder. A revived one is not revived again.
  bool isClone = false, isSummonKuLou = false, isConvertSkeleton = false, isRevived = false;
  std::string damageOwnerId;
};

// Whom it goes for.
struct RoleTargets {
  GameModule::TargetType TargetType = GameModule::TargetType::Architecture;
  // The building on which it marches, the unit to which it has turned, and whom its present blow is meant for.
  engine::Life<EntityBase> architectureTarget, roleTarget, TargetBehaviour;
  // Where it walks; the present one of the first two.
  engine::Life<engine::SceneObject> _targetTrans;
  // In reach of its target.
  bool attacking = false;
  double FrontAtkTime = 0, nextFindTargetScanTime = 0;
  // Where the target stood when the swing began.
  engine::Vec3 catapultsPos;
  // Where a skill lets it walk, and how near; see SetSkillPathfindingTarget.
  engine::Life<engine::SceneObject> skillPathfindingTarget;
  float skillStopDistance = 0;
  // Who hit it last, and its last missile.
  engine::Life<EntityBase> AttackObj;
  engine::Life<BulletBehaviour> Bb;

  bool _isAttackingWall = false;
  engine::Ref<StoneWallBehaviour> _targetWall;
  double nextWallPrecheckTime = 0;
  // Stands still and breaks the building on this tile.
  bool _isBreakingWall = false;
  engine::Ref<HexBehaviour> _targetWallHex;
};

struct RoleSkill {
  // A skill runs: no steps and no blows. See SkillHold.
  bool Skilling = false;
  int skillHolds = 0;
  // OnTime for a skill that comes round again, which only the older talents give.
  DataModule::GameEventType SkillType = DataModule::GameEventType::OnAttack;
  // Seconds between two releases; 0 without a skill.
  float skillRequireCount = 0;
  double skillCompleteTime = 0, nextSkillCheckTime = 0;
  bool coolingComplete = false;
  float SkillNumber = 0;
  std::vector<float> SkillNumbers;
  // The form that a hero's skill takes; none for other skills.
  std::shared_ptr<const ResolvedGoldSkillVariant> CurrentGoldSkillVariant;
};

struct RoleStatus {
  bool isFreeze = false, isDizzy = false, isShocking = false;
  double freezeEndTime = 0;
  float dizzyTime = 0;
  bool StealthIng = false;
  // The first hit out of hiding counts so many times.
  float stealNum = 0;
  int ShieldValue = 0;
  bool shieldEffectPlaying = false;
  // Nothing hits it; some skills are safe.
  bool isInvincible = false;
  bool addSpeedIng = false;
  float tempRangePercent = 0, tempBuildingDamagePercent = 0;
  bool isReceivingLinkPactDamage = false;
  // See Hit.
  int skeletonLevel = 0;
};

// What timed buffs give back when they end: the figures with which it came, moved by what raises them for good. Its
// speeds are its own times what buffs and talents make of them.
struct RoleBorn {
  int bornAttack = 0, bornMaxHp = 0;
  // More health, for good.
  int gainedMaxHp = 0;
  // Units of the board a second, by itself.
  float bornSpeed = 0;
  float bornAtkOffset = 0, bornMissObb = 0, bornAtkRange = 0;
  // How many times as fast as it came it strikes by itself.
  float attackHaste = 1;
  // What buffs make of its speed, and of the time between its blows.
  float buffedSpeed = 1, buffedInterval = 1;
  // What talents make of them. Each takes back what it gave.
  struct Loan {
    // MoveSpeed or AttackSpeed.
    Stat stat;
    float factor;
    const void* lender;
  };
  std::vector<Loan> loans;
};

// A unit of a battle. Its object comes from a pool and lives many lives: keep it as a Life<RoleBehaviour>, never as a
// pointer, over a wait, a flight or a list. Coroutines that are its members end with its life; its death is earlier,
// since the body lies until its clip is over, so wait with Living() or ask for isDead.
//
// All kinds derive from one of the four factions in FactionBehaviours.h and enter themselves into RoleTypes.
class RoleBehaviour : public EntityBase,
                      public RoleMarks,
                      public RoleTargets,
                      public RoleSkill,
                      public RoleStatus,
                      public RoleBorn {
 public:
  using Clip = GPUInstanceAnimationBehaviour::AnimationName;

  RoleBehaviour();
  ~RoleBehaviour() override;

  // Its number in this battle, anew in each life; 0 before. An undead that rises gets another.
  int _instanceID = 0;
  // It is back in its pool.
  bool hadRecycle = false;

  const DataModule::GlobalRoleInfo* RoleInfo = nullptr;
  // None before its first life.
  std::optional<DataModule::RolePropertyTemp> PropertyTemp;
  HitDelays attackDamageDelay;
  AssetsModule::Template BulletRes;

  // --- Life. Only UnitSpawner begins and ends one.
  // A kind calls its base's first, then changes what sets it apart.
  virtual void Init(const SpawnOrder& order);
  virtual void OnRecycle();
  // For waits that end when it falls.
  engine::CancelToken Living() const { return living_.Token(); }
  // Fit for talents: alive, on the board, and with its figures.
  bool IsActing() const { return Stands() && !hadRecycle && PropertyTemp; }
  void SetSummonsNumber(float num);

  RoleBehaviour* AsRole() override { return this; }
  std::string_view UnitId() const override {
    return PropertyTemp ? std::string_view(PropertyTemp->id) : std::string_view();
  }
  StrConstants::UnitName Kind() const { return StrConstants::UnitName(UnitId()); }
  bool IsBuilding() const override { return false; }
  int Hp() const override { return PropertyTemp ? PropertyTemp->hp : 0; }
  int MaxHp() const override { return PropertyTemp ? PropertyTemp->maxHp : 0; }
  EntityBase* CurrentTarget() const override { return TargetBehaviour.Get(); }
  bool IsLandRole() const override { return PropertyTemp && PropertyTemp->roleType == "land"; }
  // A swordsman's skill.
  virtual bool TurnsMissilesBack() { return false; }

  // --- Tick, RoleTick.cpp
  void MyUpdate() override;
  // At every tick, also while it cannot move.
  virtual void OnUpdateSkill() {}
  // Turns to the nearest enemy unit, if that is nearer than its building.
  void FindTarget(float range) override;
  virtual void UpdateArchitectureTarget();
  // Seconds since its last tick.
  float TickStep() const { return tickStep_; }

  // --- Attack, RoleAttack.cpp
  // A swing; its hits follow.
  virtual void Atk(int attackNum);
  // One hit of it.
  virtual void AtkCallBack(int attackNum);
  void MeleeAtkCallBackLogic(int attack);
  virtual void RemoteAtkCallBackLogic(int attack, const AssetsModule::Template& bulletRes = {});
  // After each hit, for units without a timed skill.
  virtual void OnAttackSkill(int attackNum) {}
  // Heals by what it deals.
  void Vampire();
  int ApplyBuildingDamageMultiplierIfNeeded(int damage, EntityBase* target) const;
  // Credited with its damage: `PropertyTemp.id`, unless it was raised by another.
  std::string DamageOwnerId() const;
  // Four fifths of the way round to a point.
  void TurnTo(engine::Vec3 point);
  engine::Vec3 GetXZDirection(engine::Vec3 position) const;
  // Stops before a building of the other side that stands in its way, and strikes until that has fallen.
  void CheckAndBreakWall();
  // The nearest such tile beside its own, within 60 degrees of the way; none without one.
  HexBehaviour* FindFirstEnemyObstacleInPath(engine::Vec3 direction, float range) const;

  // --- Damage and death, RoleWound.cpp
  void Wound(const Hit& hit) override;
  virtual void Dead(DeadType deadType);
  // Without a hit.
  void ImmediateDead();
  // The body is gone: last effects, and back to the pool.
  virtual void DeadCallBack(DeadType deadType);
  virtual void OnDeadSkill() {}
  void OnKillUnitCallBack(EntityBase* killed);
  // Whenever its health has changed.
  virtual void OnHealthChangeTalentTrigger();
  void UpdateHpBar();
  void UIHide() { RemoveHpUI(); }

  // --- States and buffs, RoleStatus.cpp. With a negative argument all buffs of the figure end, whoever gave them.
  void Dizzy(float seconds);
  void Freeze(float seconds);
  // The sign over its head of what an artifact lends it.
  enum class Head { Speed, Attack, Miss, Charm, Count };
  void SetHead(Head head, bool isShown);
  // To the other side, or back.
  void Charm(bool isCharm);
  // Thrown away from a point.
  void Shock(int damage, engine::Vec3 from, float distance);
  // Seconds for which that throws it.
  static constexpr float CalcShock(float distance) { return distance / 6; }
  void StartStealth(float firstHit);
  // So many times as fast as now.
  void AddTempSpeed(float num);
  void ReduceTempSpeed(float num);
  void AddTempAttack(float num, bool haseff);
  void AddTempMiss(float num);
  void AddTempHp(float num);
  // Shortens the time between its blows by this share, and lengthens it; the blow itself stays as it is.
  void AddTempAtkOffset(float num);
  void ReduceTempAtkSpeed(float percent);
  void AddTempRange(float num);
  void AddTempBuildingDamageMultiplier(float percent);
  // Both by a share of what it has: many of them multiply.
  void AddPermanentMaxHpPercent(float percent);
  void AddForeverSpeed(float percent);
  void AddShield(int shieldValue, bool playCommanderShieldEffect);
  void AddHp(int number) override;
  // Only who is hurt is healed.
  void AddImmediateHp(int num);
  void PercentRestoreHp(float percent);
  // A share of what hits this unit goes to the other.
  void LinkPact(RoleBehaviour& other, float share);
  void RemoveLinkPact(const RoleBehaviour& other);
  void SetVisualHidden(bool hidden);
  // Also its bar and its shadow.
  void SetSkillVisualHidden(bool hidden);
  void ClearAiControlStates();
  bool IsAiMovementBlockedByState() const;
  void RestoreAiAfterSkillRespectFreeze();

  // --- Stats for talents, RoleStats.cpp
  // A share that a formula may have spoilt.
  static float TalentV3NormalizePercent(float percent);
  // Of its speeds its own, without what is lent.
  std::optional<float> GetStat(Stat stat) const override;
  bool SetStat(Stat stat, float value) override;
  bool RaiseStat(Stat stat, float percent, bool ofBorn) override;
  // So many times as fast until this lender takes it back. Whatever he lent is taken back at once; shares multiply.
  void Lend(Stat stat, float factor, const void* lender);
  void TakeBack(Stat stat, const void* lender);
  // "stun", "dizzy", "freeze" or "frozen".
  bool TryApplyStatus(std::string_view statusId, float seconds);
  void ApplyInheritedSnapshot(int attack, int maxHp, float moveSpeed, float attackRange, float missChance,
                              float critChance, float vampireChance);

  // --- Timed skill, RoleSkillCycle.cpp
  bool HasSkill() const { return skillRequireCount > 0; }
  virtual void InitSkill();
  // Seconds from one release to the next.
  virtual float SkillInterval() const;
  // The kind's skill.
  virtual void EmitSkill() {}
  // After a release that found nobody: it is tried again after a while, or at the next tick.
  void SetSkillRetryDelayWhenNoTarget(float retryDelay = 1);
  void KeepSkillReady();
  // Whether a test gave its skill this form.
  bool HasSkillForm(std::string_view legacyLogicType) const;

  // --- Movement, RoleMovement.cpp. Whichever of the two movers drives it.
  void SetAiCanMove(bool can);
  bool GetAiCanMove() const { return canMove_; }
  void SetAiSPeed(float speed);
  float GetAiSPeed() const { return speed_; }
  void SetAiEnableLocalAvoidance(bool enable);
  // After it was put elsewhere by anything but its own steps.
  void SyncPathfindingPosition(bool clearPath = true);
  void SyncAfterExternalTeleport();
  // For skills that walk: it runs there in spite of the skill whenever it can move, until it is told none or the skill
  // ends. Not with the driver switched off.
  void SetSkillPathfindingTarget(engine::SceneObject* target, float stopDistance = 0.05f);
  void SetSkillPathDriverEnabled(bool enabled);

  // --- The tile under it
  void UpdateHexPosition();
  HexBehaviour* CurrentHex() const { return currentHex_.Get(); }

  // --- Looks
  // A dead unit only lies down.
  void SetAnimation(Clip clip, bool force = false);
  // The clip once, then the next.
  void SetAnimation(Clip clip, Clip next, bool force = false);
  float ClipLength(Clip clip) const;
  GPUInstanceAnimationBehaviour* Figure() const { return figure_.Get(); }

  void OnCreated() override;
  void OnDestroyed() override;

 protected:
  // What the number of its faction's cards gives it at its spawn, after the way of attacking has given its share.
  virtual void InitFaction() {}
  // Of one hit, before it lands.
  virtual int DamageOf(int attackNum) { return attackNum; }
  // For good.
  void SetOwnSpeed(float speed);
  // How much faster than its figure this kind strikes.
  float SwingSpeed() const;
  // Out of the battle, though its place in the limits stays taken; and back with full health and a new number.
  void FallForAWhile();
  void RiseAgain();

 private:
  void MeleeInitInfo();
  void RemoteInitInfo();
  void TakeWeeklyBonus();
  void ApplySpeeds();
  void LeaveHex();
  void ForgetWallAttack();
  UnitDriver& Driver();
  void SetAvoidance(Avoidance avoidance);

  void Forget();
  void Move();
  void FollowSkill();
  void FightTarget();
  void WalkToTarget();
  void EndControlState();
  void SwitchAnimationLater();
  void TickSkill();
  void CheckReleaseSkill();

  engine::Task<> Swing(int attackNum);
  void Hurt(int attackNum, EntityBase* target);
  int RollAttack(int attack);
  engine::Task<> LoadMissile();

  bool CheckWalls();
  void StartAttackWall(StoneWallBehaviour& wall);
  void AttackWall();
  engine::Task<> SwingAtWall();
  void ContinueAfterWall();
  engine::Task<> BreakWallAsync();
  void WalkOn();

  int ShareWithLinked(const Hit& hit, int damage);
  bool TryConsumeShield(int& damage);
  void ComeDown();
  engine::Task<> LieDead(DeadType deadType);

  engine::Task<> ShowStun();
  engine::Task<> ShowHead(Head head);
  // Over its picture, wherever the crowd has pushed that.
  engine::Vec3 HeadPlace() const;

  struct LinkedUnit {
    engine::Life<RoleBehaviour> unit;
    float share;
  };

  engine::CancelSource living_;
  std::unique_ptr<UnitDriver> driver_;
  engine::Ref<GPUInstanceAnimationBehaviour> figure_;
  engine::Vec3 baseLocalScale_{1, 1, 1};

  engine::Ref<HexBehaviour> currentHex_;
  double lastCheckHexPositionTime_ = 0, lastTickTime_ = 0;
  float tickStep_ = 0;

  bool canMove_ = false, rising_ = false;
  // What its driver was last told; nothing yet at first.
  std::optional<Avoidance> avoidance_;
  float speed_ = 0, radius_ = 0.3f;

  // The clip that follows the present one.
  bool waitToChangeAnimationing_ = false, nextForced_ = false;
  Clip nextClip_{};
  double nextClipTime_ = 0;

  // As it came; and how many times as fast a swing is now.
  HitDelays bornAttackDamageDelay_;
  float swingHaste_ = 1;
  std::vector<LinkedUnit> links_;
  engine::Ref<engine::SceneObject> heads_[static_cast<int>(Head::Count)], stunEffect_, shieldAnchor_;
  // Its effect may still be on its way when the buff ends.
  bool headWanted_[static_cast<int>(Head::Count)] = {}, loadingStunEffect_ = false;
  engine::Tween shockTW_;
};

// The kinds by the ids of their rows: in a kind's .cpp
//   const RoleTypes::Entry archer("1003", AddRole<ArcherRoleBehaviour>);
struct RoleTypes : engine::Registry<RoleTypes, RoleBehaviour* (*)(engine::SceneObject&)> {};
template <class T>
RoleBehaviour* AddRole(engine::SceneObject& object) {
  return object.Add<T>();
}

}  // namespace GameModule

/*
 * Runs a building that shoots units with stones or arrows. PerformLogic keeps or finds a target
 * and starts AtkLogic, which settles the damage, shows the aim, waits and ends in Fire. Because
 * time passes between aiming and firing, the target and the tower itself are checked again after
 * the wait. Talents hear of a shot or a wound before and after it, and may change the damage in
 * the earlier event. The figures in PropertyTemp drive all of this, so Init has to come first.
 */
#include "game/battle/effects/DefenseArchitectureBehaviour.h"

#include "engine/base/Dice.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/effects/CatapultsBulletBehaviour.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/SynergyEffectManager.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/tools/CheatManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {

using engine::Dice;
using engine::Vec3;

namespace {

constexpr float kSecondsToDraw = 0.5f, kSecondsToLookAgain = 0.5f, kSecondsToLoad = 0.2f;
// Over the tile; how far a stone lies behind its arm's axis and an arrow is drawn back; degrees that an arm swings.
constexpr float kArmHeight = 2, kStoneBehind = 0.25f, kDrawn = 0.18f, kSwing = 96;

const ArchitectureTypes::Entry towers("defense", AddArchitecture<DefenseArchitectureBehaviour>);

// Takes a chance as a share: 0.25 becomes 25 and wins against rolls below 25. The comparison is
// strict, so a chance of 0 never wins.
bool Rolls(float chance) {
  return chance * 100 > static_cast<float>(Dice::Shared().Range(0, 100));
}

}  // namespace

void DefenseArchitectureBehaviour::Init(const BuildOrder& order) {
  ArchitectureBehaviour::Init(order);
  catapultExploseRange_ = CatapultsBulletBehaviour::kRange;
  const char* missile = IsCatapult() ? "StoneBall" : isEnemy ? "RedArrow" : "BlueArrow";
  // Nobody waits for this load, so BulletRes may still be empty when the first shot is due.
  LoadMissile(std::string("02CoreGameBundle/Prefabs/CoreGame/Bullet/") + missile).Forget();
  arm_ = Object().FindDeep(IsCatapult() ? "ganggan" : "gong");
  // Without these parts the tower still shoots; only the turning and drawing in ShowAim are left
  // out.
  ammunition_ = arm_ ? arm_->Find(IsCatapult() ? "shitou" : "jian") : nullptr;
  if (ammunition_) {
    arm_->SetLocalPosition({0, kArmHeight, 0});
    arm_->SetRotation(engine::Quat::Look({0, 0, isEnemy ? -1.f : 1.f}));
    if (IsCatapult()) ammunition_->SetLocalPosition({0, 0, -kStoneBehind});
  }
  if (!PropertyTemp) return;
  EntityTalents::Attach(*this);
  auto& figures = *PropertyTemp;
  // Each call takes the figure that the one before it left, so the attack can gain from both
  // fetters, and the range of a Machine tower too.
  figures.attack = SynergyEffectManager::MachineFetter4(figures.attack, isEnemy);
  figures.attack = SynergyEffectManager::RemoteFetter5(figures.attack, isEnemy);
  figures.range = SynergyEffectManager::RemoteFetter7(figures.range, isEnemy);
  if (fetterType == DataModule::CardFettersType::Machine) {
    figures.range = SynergyEffectManager::MachineFetter2_Range(figures.range, isEnemy);
  }
}

engine::Task<> DefenseArchitectureBehaviour::LoadMissile(std::string path) {
  BulletRes = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(std::move(path));
}

void DefenseArchitectureBehaviour::MyUpdate() {
  // Read on both sides of the base update, so that the tick tells talents how much logic time that
  // update added.
  const double before = logicTime_;
  ArchitectureBehaviour::MyUpdate();
  if (isDead || BattleGameManager::IsGamePaused || !PropertyTemp) return;
  if (talents && talents->HearsTicks()) {
    CombatEvent tick{.type = CombatEventType::OnTick, .deltaTime = static_cast<float>(logicTime_ - before)};
    talents->Publish(tick);
  }
  // Taking and clearing the flag in one step starts the short wait only once for each search that
  // found nobody.
  if (std::exchange(idle_, false)) BeginPeriod(kSecondsToLookAgain);
  DropFarTarget(PropertyTemp->range);
}

void DefenseArchitectureBehaviour::DropFarTarget(float range) {
  const EntityBase* target = target_.Get();
  // A target that now stands on the tower's own side is let go as well. This can happen while
  // AtkLogic waits, which is why it looks at target_ again.
  if (target && (target->isDead || target->isEnemy == isEnemy || Distance(target->Place(), Place()) > range)) {
    target_ = nullptr;
  }
}

void DefenseArchitectureBehaviour::FindTarget(float range) {
  target_ = BattleSearch::GetNearestRoleTarget(Place(), isEnemy, range);
}

void DefenseArchitectureBehaviour::PerformLogic() {
  // A living target is kept even when another unit has come nearer.
  if (!target_ || target_->isDead) FindTarget(PropertyTemp->range);
  idle_ = !target_;
  if (target_) AtkLogic(kSecondsToDraw).Forget();
}

// Talents may change the figure, a negative result counts as 0, and a critical hit doubles what is
// left. An attack of 50 that a talent raises to 60 deals 60, or 120 when critical.
int DefenseArchitectureBehaviour::ShotDamage() {
  int damage = PropertyTemp->attack;
  if (talents) {
    CombatEvent event{.type = CombatEventType::BeforeAttack,
                      .target = target_.Get(),
                      .originalDamage = damage,
                      .damage = damage,
                      .isBuildDamage = true};
    talents->Publish(event);
    damage = std::max(event.damage, 0);
  }
  return Rolls(PropertyTemp->critObb) ? damage * 2 : damage;
}

// Needs a target at the start, because its place is read without a check. Damage and place are
// settled before the wait, so an arrow deals what was worked out when the aiming began.
engine::Task<> DefenseArchitectureBehaviour::AtkLogic(float secondsToAim) {
  int damage = ShotDamage();
  Vec3 place = target_->Place();
  ShowAim(place, secondsToAim);
  co_await engine::Seconds(secondsToAim);
  // The tower may have fallen while it was aiming.
  if (isDead) co_return;
  // A catapult has time to choose another one.
  if (IsCatapult() && (!target_ || target_->isDead)) {
    // A new target gets its own damage, so talents hear BeforeAttack again and the critical roll
    // is repeated. If nobody is found, the stone keeps the first damage and flies to the first
    // place.
    FindTarget(PropertyTemp->range);
    if (target_) {
      damage = ShotDamage();
      place = target_->Place();
    }
  }
  EntityBase* target = target_ && !target_->isDead ? target_.Get() : nullptr;
  if (target || IsCatapult()) Fire(target, place, damage);
}

void DefenseArchitectureBehaviour::ShowAim(Vec3 place, float seconds) {
  engine::PunchScale(&Object(), Object().LocalScale() * 0.06f, seconds, 2, 0.5f);
  const Vec3 way = place - Place();
  // A target almost straight above or below gives no flat direction to turn to, so the arm stays
  // as it is.
  if (!ammunition_ || Vec3{way.x, 0, way.z}.Length() < 0.01f) return;
  engine::SceneObject *arm = arm_.Get(), *ammunition = ammunition_.Get();
  // The last sequence may still be loading. It is stopped before the arm is moved anew, and the
  // ammunition is switched on because that sequence may have ended while it was hidden.
  shot_.Kill();
  ammunition->SetActive(true);
  arm->SetRotation(engine::Quat::Look({way.x, 0, way.z}));
  shot_ = engine::Sequence::Make(arm);
  if (IsCatapult()) {
    shot_.Append(engine::TurnAboutOwnAxes(arm, {kSwing, 0, 0}, seconds).SetEase(engine::Ease::InBounce));
  } else {
    ammunition->SetLocalPosition({});
    shot_.Append(engine::MoveLocalTo(ammunition, {0, 0, -kDrawn}, seconds));
  }
  // Hidden after the same number of seconds that AtkLogic waits, so it vanishes from the arm as
  // the real missile leaves. It shows again once the arm or string is back, 0.2 seconds later.
  shot_.AppendCall([ammunition] { ammunition->SetActive(false); });
  if (IsCatapult()) {
    shot_.Append(engine::TurnAboutOwnAxes(arm, {-kSwing, 0, 0}, kSecondsToLoad).SetEase(engine::Ease::OutBounce));
  } else {
    shot_.Append(engine::MoveLocalTo(ammunition, {}, kSecondsToLoad));
  }
  shot_.AppendCall([ammunition] { ammunition->SetActive(true); });
}

void DefenseArchitectureBehaviour::Fire(EntityBase* target, Vec3 place, int damage) {
  // An arrow leaves its bow.
  const Vec3 from = arm_ && !IsCatapult() ? arm_->Position() : Place() + Vec3{0, 1, 0};
  const Shot shot{.target = target,
                  .point = place,
                  .attack = damage,
                  .isEnemy = isEnemy,
                  .fireObj = this,
                  .isLand = true,
                  .fettersType = fetterType,
                  .id = std::string(UnitId()),
                  .isBuild = !UnitId().empty(),
                  .excludeWall = true};
  BulletBehaviour* bullet = nullptr;
  if (IsCatapult()) {
    auto* stone = BulletBehaviour::LaunchAs<CatapultsBulletBehaviour>(BulletRes, from, shot);
    // OnLaunched puts kRange into exploseRange, so the tower's own radius has to be written after
    // the launch. The stone reads it only when it bursts.
    if (stone) stone->exploseRange = catapultExploseRange_;
    bullet = stone;
  } else {
    bullet = BulletBehaviour::Launch(BulletRes, from, shot);
  }
  if (!bullet) return;
  if (PropertyTemp && PropertyTemp->vampireObb > 0) {
    // The bullet may outlast the tower, so the callback holds a Ref and tests it before healing.
    bullet->AddCallBack([tower = engine::Ref<DefenseArchitectureBehaviour>(this)] {
      if (tower) tower->Vampire();
    });
  }
  if (talents) {
    // Published only when a bullet was really made. The target may be null here, since a catapult
    // also throws at an empty place.
    CombatEvent event{.type = CombatEventType::AfterAttack,
                      .target = target,
                      .originalDamage = damage,
                      .damage = damage,
                      .isBuildDamage = true};
    talents->Publish(event);
  }
  AudioManager::Instance().PlaySFX("AudiosBundle/SFX/Shoot1.mp3", &Object());
}

// Heals by a share of the attack figure, not of the damage dealt: 0.1 of an attack of 50 gives 5,
// critical or not.
void DefenseArchitectureBehaviour::Vampire() {
  if (isDead || Hp() == MaxHp()) return;
  AddHp(static_cast<int>(PropertyTemp->vampireObb * static_cast<float>(PropertyTemp->attack)));
}

// Each step works on what the last one left: talents, fetter, redirection, the roll for a miss,
// then the tower's own reduction. Of 100 damage with 20 redirected, 80 remain, and a reduction of
// 0.25 leaves 60 for the base class.
void DefenseArchitectureBehaviour::Wound(const Hit& hit) {
  if (CheatManager::ShouldIgnoreBuildingDamage()) return;
  if (isDead || !PropertyTemp) return ArchitectureBehaviour::Wound(hit);
  attacker_ = hit.attacker;
  Hit taken = hit;
  if (talents) {
    CombatEvent event{.type = CombatEventType::BeforeHurt,
                      .target = hit.attacker,
                      .originalDamage = hit.damage,
                      .damage = hit.damage,
                      .isBuildDamage = true};
    talents->Publish(event);
    taken.damage = std::max(event.damage, 0);
  }
  taken.damage = SynergyEffectManager::MachineFetter6_RemoteDamageReduction(taken.damage, *this, hit.atkWayType);
  if (talents && taken.damage > 0) taken.damage -= talents->RedirectDamage(taken, taken.damage);
  if (taken.damage < 1) return;
  // Rolled after the redirection, so the part that was passed on stays passed on even when the
  // rest misses.
  if (Rolls(PropertyTemp->missObb)) {
    return ShowText("miss", FloatingTextManager::GetDamageTextColor(isEnemy, false));
  }
  // The part taken off is cut to a whole number: 0.25 of 3 takes off 0, and all 3 go through.
  taken.damage -= static_cast<int>(PropertyTemp->damageReduceObb * static_cast<float>(taken.damage));
  ArchitectureBehaviour::Wound(taken);
  // The blow may have felled the tower, and then AfterHurt is not published.
  if (isDead || !talents) return;
  CombatEvent event{.type = CombatEventType::AfterHurt,
                    .target = hit.attacker,
                    .originalDamage = taken.damage,
                    .damage = taken.damage,
                    .isBuildDamage = true};
  talents->Publish(event);
}

std::optional<float> DefenseArchitectureBehaviour::GetStat(Stat stat) const {
  if (stat != Stat::ExplosionRadius) return ArchitectureBehaviour::GetStat(stat);
  return IsCatapult() && !isDead ? std::optional(catapultExploseRange_) : std::nullopt;
}

bool DefenseArchitectureBehaviour::SetStat(Stat stat, float value) {
  if (stat != Stat::ExplosionRadius) return ArchitectureBehaviour::SetStat(stat, value);
  if (!IsCatapult() || isDead) return false;
  // The radius never falls below that of a plain stone: 0.5 is stored as 0.7. Stones already in
  // the air keep the radius they were given.
  catapultExploseRange_ = std::max(value, CatapultsBulletBehaviour::kRange);
  return true;
}

}  // namespace GameModule

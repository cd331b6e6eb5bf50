// What artifacts, skills and talents do to a unit for a while or for good.
#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/RoleShadowManager.h"
#include "game/battle/units/UnitDriver.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/WorldFigure.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

using AssetsModule::AssetsManager;
using engine::SceneObject;
using engine::Vec3;

namespace {

// By the names of what is shown, in the order of RoleBehaviour::Head.
constexpr std::string_view kHeads[] = {"ChargeHorn", "WarHorn", "BlessingHorn", "CharmGem"};

// Keeps the divisor in ReduceTempAtkSpeed at 0.05 or more, so a slow stretches the interval at
// most twentyfold.
constexpr float kMostOfInterval = 0.95f;

int Cut(float value) {
  return engine::TruncateToInt(value);
}

}  // namespace

// --- Control

void RoleBehaviour::Dizzy(float seconds) {
  if (isDead) return;
  isDizzy = true;
  // Stuns add up: 2 seconds given with 1 second left make 3. MyUpdate counts this down with its
  // own step.
  dizzyTime += seconds;
  SetAnimation(Clip::Idle);
  SetAiCanMove(false);
  // The flag is raised as the load starts, so a second stun during the load only adds time and
  // doesn't load a second effect.
  if (!stunEffect_ && !std::exchange(loadingStunEffect_, true)) ShowStun().Forget();
}

engine::Task<> RoleBehaviour::ShowStun() {
  const auto stun =
      co_await AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>("EffectsBundle/Effects/Stun");
  // Cleared before the checks, so that a failed or late load doesn't keep later stuns from trying
  // again. The stun may have ended during the load, hence the checks on the next line.
  loadingStunEffect_ = false;
  if (!stun || !isDizzy || dizzyTime <= 0 || stunEffect_) co_return;
  stunEffect_ = stun->Instantiate(&Object());
  // The effect hangs below the unit, so dividing by the unit's scale cancels it: at scale 2 the
  // effect gets local scale 0.5 and local height 1, which is 2 in the world. A scale near zero
  // counts as 1 to avoid the division.
  const float size = Object().WorldScale().x > 0.001f ? Object().WorldScale().x : 1;
  stunEffect_->SetLocalScale(1 / size);
  stunEffect_->SetLocalPosition({0, 2 / size, 0});
}

void RoleBehaviour::Freeze(float seconds) {
  if (isDead) return;
  isFreeze = true;
  // A new freeze replaces the end instead of adding to it: 3 seconds at time 10 end at 13, but 1
  // second more at time 11 brings the end to 12.
  freezeEndTime = engine::Clock::GameTime() + std::max(0.1f, seconds);
  if (SceneObject* ice = Object().Find("IceBall")) ice->SetActive(true);
  SetAnimation(Clip::Idle);
  SetAiCanMove(false);
}

void RoleBehaviour::ClearAiControlStates() {
  // Nothing starts walking here; RiseAgain does that later. A stun effect still loading finds
  // isDizzy false and isn't shown.
  isFreeze = isDizzy = isShocking = loadingStunEffect_ = false;
  freezeEndTime = 0;
  dizzyTime = 0;
  if (SceneObject* ice = Object().Find("IceBall")) ice->SetActive(false);
  if (stunEffect_) engine::Destroy(stunEffect_.Get());
  shockTW_.Kill();
}

void RoleBehaviour::Charm(bool isCharm) {
  // Of the fallen, only one that is to rise again can still change sides.
  if (hadRecycle || (isDead && !rising_)) return;
  if (rising_) {
    // It rises on the other side.
    isEnemy = !isEnemy;
  } else {
    // A living unit stands in the registry and on a hex, so both must learn of the change. One
    // that is rising was taken out of both by FallForAWhile and is added again by RiseAgain.
    UpdateHexPosition();
    BattleRegistry::Instance().ChangeSide(*this);
    if (currentHex_) currentHex_->RefreshRoleCamp(_instanceID, !isEnemy, *this);
  }
  // Both were chosen for the old side; Move looks for a building again once this is empty.
  architectureTarget = roleTarget = nullptr;
  // isCharm decides only whether the gem is seen. The side changes either way, so the call that
  // ends a charm brings the unit back.
  SetHead(Head::Charm, isCharm);
}

void RoleBehaviour::Shock(int damage, Vec3 from, float distance) {
  if (!PropertyTemp) return;
  const Vec3 away = -GetXZDirection(from);
  // The damage takes the whole way through Wound. A miss or a shield spares health, but the push
  // below still happens.
  Wound({.damage = damage});
  // Dead has already started the fall to the ground, and a push would compete with it.
  if (isDead) return;
  // Also out of a leap, which may be over first; over gaps, but not off the board.
  const Vec3 below{Place().x, 0, Place().z}, end = HexManager::ClampToBoard(below, below + away * distance);
  // Over one it flies on.
  if (isShocking && !HexManager::TryGetHexAt(end)) return;
  isShocking = true;
  // A push during a push starts from where the unit is now, so the former tween must not go on
  // pulling it.
  shockTW_.Kill();
  shockTW_ = engine::MoveTo(&Object(), end, CalcShock(distance));
  shockTW_.OnComplete([this] {
    isShocking = false;
    // The tween moved the object without the driver, which has to take up the new place before it
    // walks on.
    SyncPathfindingPosition(true);
  });
}

void RoleBehaviour::StartStealth(float firstHit) {
  StealthIng = true;
  stealNum = firstHit;
}

void RoleBehaviour::RestoreAiAfterSkillRespectFreeze() {
  // Skilling is still true while another SkillHold lives, and then the unit stays where it is.
  SetAiCanMove(!Skilling);
  SetAiEnableLocalAvoidance(true);
}

// --- What is seen over its head

engine::Task<> RoleBehaviour::ShowHead(Head head) {
  if (heads_[static_cast<int>(head)]) co_return;
  const auto effect = co_await AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
      "02CoreGameBundle/Prefabs/CoreGame/Prop/" + std::string(kHeads[static_cast<int>(head)]) + "Effect");
  auto& shown = heads_[static_cast<int>(head)];
  // Everything may have changed during the load: another call may have put up the same effect, the
  // unit may have died, or SetHead may have withdrawn the wish.
  if (!effect || shown || (isDead && !rising_) || !headWanted_[static_cast<int>(head)]) co_return;
  shown = effect->Instantiate(HeadPlace(), {}, &Object());
}

Vec3 RoleBehaviour::HeadPlace() const {
  const auto* figure = Object().Get<WorldFigure>();
  return Place() + Vec3{0, 1.5f, 0} + (figure ? figure->Aside() : Vec3{});
}

void RoleBehaviour::SetHead(Head head, bool isShown) {
  // Written down first, because a load already under way reads it when it ends and then drops its
  // effect.
  headWanted_[static_cast<int>(head)] = isShown;
  if (isShown) return ShowHead(head).Forget();
  if (auto& shown = heads_[static_cast<int>(head)]) engine::Destroy(shown.Get());
}

void RoleBehaviour::SetVisualHidden(bool hidden) {
  for (WorldThing* thing : Object().AllBelow<WorldThing>(true)) thing->SetEnabled(!hidden);
}

void RoleBehaviour::SetSkillVisualHidden(bool hidden) {
  if (hidden) {
    // A bar that only faded would keep the next one away.
    if (auto* texts = FloatingTextManager::Existing()) texts->HideHpImmediately(*this);
    RemoveHpUI();
    RoleShadowManager::Instance().Unbind(this);
  } else {
    // Brings a bar back only when health is missing; at full health UpdateHpBar removes it.
    UpdateHpBar();
    RoleShadowManager::Instance().Bind(this);
  }
}

// --- Buffs

void RoleBehaviour::AddTempSpeed(float num) {
  if (!PropertyTemp) return;
  // Here num is a factor, not a share: 1.2 is a fifth faster, and 0 or less ends the buff.
  addSpeedIng = num > 0;
  SetHead(Head::Speed, addSpeedIng);
  ReduceTempSpeed(num);
}

void RoleBehaviour::ReduceTempSpeed(float num) {
  if (!PropertyTemp) return;
  // Boosts and slows share one factor and multiply: 1.5 and then 0.5 give 0.75. Ending either one
  // therefore ends both.
  buffedSpeed = num > 0 ? buffedSpeed * num : 1;
  ApplySpeeds();
}

void RoleBehaviour::AddTempAttack(float num, bool haseff) {
  if (!PropertyTemp) return;
  int& attack = PropertyTemp->attack;
  // Grows from the present attack, so repeated buffs compound: 100 with 0.5 becomes 150, then 225.
  // Zero or less drops them all at once, back to bornAttack.
  attack = num > 0 ? Grown(attack, Cut(num * static_cast<float>(attack))) : bornAttack;
  if (haseff || num <= 0) SetHead(Head::Attack, num > 0);
}

void RoleBehaviour::AddTempMiss(float num) {
  if (!PropertyTemp) return;
  // Chances add up, and one call with 0 takes all of them away.
  PropertyTemp->missObb = num > 0 ? PropertyTemp->missObb + num : bornMissObb;
  SetHead(Head::Miss, num > 0);
}

void RoleBehaviour::AddTempHp(float num) {
  if (!PropertyTemp) return;
  auto& figures = *PropertyTemp;
  if (num > 0) {
    // Health and its maximum grow by the same amount: 40 of 100 with 0.5 becomes 90 of 150.
    const int more = Cut(static_cast<float>(figures.maxHp) * num);
    figures.maxHp = Grown(figures.maxHp, more);
    figures.hp = std::clamp(Grown(figures.hp, more), 0, figures.maxHp);
  } else {
    // What AddPermanentMaxHpPercent gave outlives the buff. Health is only cut to the new maximum,
    // so 90 of 150 becomes 90 of 100.
    figures.maxHp = Grown(bornMaxHp, gainedMaxHp);
    figures.hp = std::min(figures.hp, figures.maxHp);
  }
  OnHealthChangeTalentTrigger();
}

void RoleBehaviour::AddTempAtkOffset(float num) {
  if (!PropertyTemp) return;
  // Shortens the time between blows, and repeated calls multiply: 0.2 twice leaves 0.64 of it.
  // From 1 on, nothing is left of the interval.
  buffedInterval = num > 0 ? buffedInterval * std::max(1 - num, 0.f) : 1;
  ApplySpeeds();
}

void RoleBehaviour::ReduceTempAtkSpeed(float percent) {
  if (!PropertyTemp) return;
  // Takes a share or a number out of a hundred: 30 becomes 0.3, while exactly 1 is still a share.
  if (percent > 1) percent /= 100;
  // Half the attack speed means twice the interval, so 0.5 gives 2. This sets the factor that
  // AddTempAtkOffset multiplies, so it replaces what was there.
  buffedInterval = percent > 0 ? 1 / (1 - std::min(percent, kMostOfInterval)) : 1;
  ApplySpeeds();
}

void RoleBehaviour::AddTempRange(float num) {
  // Remembered because MyUpdate works out atkRange anew on each tick; the next line only makes it
  // count at once.
  tempRangePercent = std::max(num, 0.f);
  if (PropertyTemp) PropertyTemp->atkRange = bornAtkRange * (1 + tempRangePercent);
}

void RoleBehaviour::AddTempBuildingDamageMultiplier(float percent) {
  tempBuildingDamagePercent = std::max(percent, 0.f);
}

void RoleBehaviour::AddPermanentMaxHpPercent(float percent) {
  // The negated comparison also turns away a NaN, which would pass a plain check for zero or less.
  if (!PropertyTemp || !(percent > 0) || !std::isfinite(percent)) return;
  auto& figures = *PropertyTemp;
  // At least one point, so that 1 percent of 30 isn't rounded away.
  const int more = std::max(1, engine::RoundToInt(static_cast<float>(figures.maxHp) * percent));
  figures.maxHp = Grown(figures.maxHp, more);
  // Kept apart from the maximum so that AddTempHp can restore it when a temporary buff ends.
  gainedMaxHp = Grown(gainedMaxHp, more);
  figures.hp = std::clamp(Grown(figures.hp, more), 0, figures.maxHp);
  OnHealthChangeTalentTrigger();
}

void RoleBehaviour::AddForeverSpeed(float percent) {
  if (!PropertyTemp) return;
  // It goes on at its own speed.
  buffedSpeed = 1;
  // Counted from bornSpeed: with 2 and a percent of 0.5 the unit gets 3.
  SetOwnSpeed(bornSpeed * (1 + percent));
}

// --- Health and shield

void RoleBehaviour::AddHp(int number) {
  if (!PropertyTemp || isDead) return;
  PropertyTemp->hp = std::clamp(Grown(PropertyTemp->hp, number), 0, PropertyTemp->maxHp);
  OnHealthChangeTalentTrigger();
  // Shows the number asked for, not what fitted: 50 at 80 of 100 fills up to 100 and shows 50.
  ShowHeal(number);
}

void RoleBehaviour::AddImmediateHp(int num) {
  // At full health there is neither a number to show nor an event for the talents.
  if (PropertyTemp && PropertyTemp->hp != PropertyTemp->maxHp) AddHp(num);
}

void RoleBehaviour::PercentRestoreHp(float percent) {
  if (PropertyTemp) AddImmediateHp(Cut(static_cast<float>(PropertyTemp->maxHp) * percent));
}

void RoleBehaviour::AddShield(int shieldValue, bool playCommanderShieldEffect) {
  if (shieldValue < 1 || isDead) return;
  // Shields don't add up, the larger one counts: 30 on top of 50 leaves 50.
  ShieldValue = std::max(ShieldValue, shieldValue);
  // One loop serves all shields. While it runs, a new shield just keeps it going.
  if (!playCommanderShieldEffect || std::exchange(shieldEffectPlaying, true)) return;
  if (!shieldAnchor_) {
    shieldAnchor_ = SceneObject::Create("CommanderShieldEffectAnchor", &Object());
    shieldAnchor_->SetLocalPosition({0, 0.5f, 0});
  }
  AssetsModule::EffectManager::Instance().ShowLoopEffect(
      "EffectsBundle/Effects/Commander_Skills", shieldAnchor_.Get(), [unit = engine::Life<RoleBehaviour>(this)] {
        // Asked by the running loop, which may outlast the unit, hence the Life. Clearing the flag
        // lets the next shield start the effect again.
        const bool over = !unit || unit->isDead || unit->ShieldValue < 1;
        if (over && unit) unit->shieldEffectPlaying = false;
        return over;
      });
}

void RoleBehaviour::LinkPact(RoleBehaviour& other, float share) {
  if (&other == this || share <= 0) return;
  // One link for each partner, with the latest share. The link goes one way: this unit's damage is
  // passed to the other, not the reverse.
  RemoveLinkPact(other);
  links_.push_back({&other, share});
}

void RoleBehaviour::RemoveLinkPact(const RoleBehaviour& other) {
  std::erase_if(links_, [&](const LinkedUnit& link) { return link.unit == &other; });
}

}  // namespace GameModule

// A unit's figures as talents raise and lower them.
#include <cmath>

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitDriver.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"

namespace GameModule {
namespace {

// The limits for walking speed, the share of damage that can be taken off, the range, and the
// swing factor by which ApplySpeeds divides.
constexpr float kLowestSpeed = 0.2f, kHighestSpeed = 100, kMostReduced = 0.95f, kShortestRange = 0.1f,
                kSlowestSwing = 0.05f;

}  // namespace

// The card of the week is stronger, also with the opponent.
void RoleBehaviour::TakeWeeklyBonus() {
  constexpr float kShare = 0.2f;
  auto& figures = *PropertyTemp;
  const auto* hero = WeeklyCardActivityManager::Featured();
  if (!hero || figures.id != hero->unitId) return;
  if (!DataModule::DataManager::newUserData->playerCoreData->userWeeklyActivityData->unLockActivity) return;
  // The right side is worked out first, from the old health, and the share is cut to a whole
  // number: 101 gives 20 more, so all three become 121.
  figures.hp = figures.maxHp = bornMaxHp = figures.hp + static_cast<int>(static_cast<float>(figures.hp) * kShare);
  figures.attack += static_cast<int>(static_cast<float>(figures.attack) * kShare);
}

std::optional<float> RoleBehaviour::GetStat(Stat stat) const {
  if (!PropertyTemp) return std::nullopt;
  const auto& figures = *PropertyTemp;
  switch (stat) {
    case Stat::Attack:
      return static_cast<float>(figures.attack);
    case Stat::MoveSpeed:
      return bornSpeed;
    case Stat::DamageReduce:
      return figures.damageReduceObb;
    case Stat::AttackRange:
      return figures.atkRange;
    case Stat::AttackSpeed:
      // Given as the gain over the speed with which it came: a haste of 1.25 reads as 0.25. A
      // slowed unit reads as 0, not as a negative gain.
      return std::max(attackHaste - 1, 0.f);
    case Stat::CritRate:
      return figures.critObb;
    default:
      return std::nullopt;
  }
}

// These two also of a fallen one: an undead that rises has the figures with which it fell.
bool RoleBehaviour::SetStat(Stat stat, float value) {
  if (hadRecycle || !PropertyTemp) return false;
  auto& figures = *PropertyTemp;
  switch (stat) {
    case Stat::Attack:
      // The born figure moves along with the present one, so a buff that ends later gives back the
      // new value.
      figures.attack = bornAttack = engine::RoundToInt(std::max(1.f, value));
      return true;
    case Stat::MoveSpeed:
      SetOwnSpeed(value);
      return true;
    case Stat::DamageReduce:
      figures.damageReduceObb = std::clamp(value, 0.f, kMostReduced);
      return true;
    case Stat::AttackRange:
      figures.atkRange = bornAtkRange = std::max(kShortestRange, value);
      return true;
    case Stat::AttackSpeed:
      // Without a time between blows there is nothing to quicken, and the caller learns that
      // nothing was done.
      if (bornAtkOffset <= 0) return false;
      // Takes a gain, as GetStat returns it: 0.5 means one and a half times as fast. At -1 or
      // below the floor keeps the factor above zero.
      attackHaste = std::max(kSlowestSwing, value + 1);
      ApplySpeeds();
      return true;
    case Stat::CritRate:
      figures.critObb = engine::Clamp01(value);
      return true;
    default:
      return false;
  }
}

// A table value of zero or less counts as the normal speed.
float RoleBehaviour::SwingSpeed() const {
  return RoleInfo->gamePlayBTestAtkAniSpeed > 0 ? RoleInfo->gamePlayBTestAtkAniSpeed : 1;
}

void RoleBehaviour::SetOwnSpeed(float speed) {
  bornSpeed = std::clamp(speed, kLowestSpeed, kHighestSpeed);
  ApplySpeeds();
}

void RoleBehaviour::Lend(Stat stat, float factor, const void* lender) {
  if (!PropertyTemp || hadRecycle) return;
  // The same lender may lend several times; each loan is an entry of its own and TakeBack removes
  // them together.
  loans.push_back({stat, factor, lender});
  ApplySpeeds();
}

void RoleBehaviour::TakeBack(Stat stat, const void* lender) {
  if (std::erase_if(loans, [&](const Loan& loan) { return loan.stat == stat && loan.lender == lender; })) ApplySpeeds();
}

// Works everything out anew from the born figures instead of undoing single changes, so loans can
// end in whatever order without rounding errors piling up. With 2 seconds between blows, a haste
// of 1.25 and a loan of 1.6, the swing factor is 2 and the time becomes 1 second, before
// buffedInterval. Needs PropertyTemp.
void RoleBehaviour::ApplySpeeds() {
  float walk = buffedSpeed, swing = attackHaste;
  for (const Loan& loan : loans) (loan.stat == Stat::MoveSpeed ? walk : swing) *= loan.factor;
  PropertyTemp->moveSpeed = std::clamp(bornSpeed * walk, kLowestSpeed, kHighestSpeed);
  SetAiSPeed(PropertyTemp->moveSpeed);
  PropertyTemp->atkOffset = bornAtkOffset / swing * buffedInterval;
  // A change of walking speed alone ends here; hit delays and clip depend only on the swing
  // factor.
  if (std::exchange(swingHaste_, swing) == swing) return;
  // Must shrink together with the clip below, or hits would land out of step with the picture. It
  // starts from the born delays, so factors don't pile up.
  attackDamageDelay = bornAttackDamageDelay_ / swing;
  if (figure_) figure_->ChangeAnimatorSpeed(Clip::Attack, swing * SwingSpeed() * figure_->attackSpeed);
}

float RoleBehaviour::TalentV3NormalizePercent(float percent) {
  // One NaN or infinity would otherwise spread into the figures and stay there.
  return std::isfinite(percent) ? percent : 0;
}

bool RoleBehaviour::RaiseStat(Stat stat, float percent, bool ofBorn) {
  if (hadRecycle || !PropertyTemp) return false;
  percent = TalentV3NormalizePercent(percent);
  auto& figures = *PropertyTemp;
  switch (stat) {
    case Stat::Attack: {
      // Decides what the share is taken of. With 100 born, 150 now and a share of 0.1, the gain is
      // 10 if ofBorn and 15 if not.
      const int base = ofBorn && bornAttack >= 1 ? bornAttack : figures.attack;
      const int more = engine::RoundToInt(percent * static_cast<float>(base));
      // Born and present attack get the same gain, so what a running buff has put on top stays the
      // same amount.
      bornAttack = std::max(1, Grown(bornAttack >= 1 ? bornAttack : figures.attack, more));
      figures.attack = std::max(1, Grown(figures.attack, more));
      return true;
    }
    case Stat::MoveSpeed:
      // Repeated raises multiply: a speed of 2 raised twice by 0.1 becomes 2.42. ofBorn makes no
      // difference, since bornSpeed holds no buffs or loans.
      SetOwnSpeed(bornSpeed * (1 + percent));
      return true;
    case Stat::AttackRange: {
      const float more = percent * (ofBorn ? bornAtkRange : figures.atkRange);
      bornAtkRange = std::max(kShortestRange, bornAtkRange + more);
      figures.atkRange = std::max(kShortestRange, figures.atkRange + more);
      return true;
    }
    case Stat::DamageReduce:
      // Added as points, not as a share of the present value: 0.9 and 0.2 stop at the limit of
      // 0.95.
      return SetStat(stat, figures.damageReduceObb + percent);
    case Stat::AttackSpeed:
    case Stat::CritRate:
      // With ofBorn the share replaces the present value, otherwise it is added to it: a critical
      // chance of 0.2 with 0.1 becomes 0.1 or 0.3.
      return SetStat(stat, percent + (ofBorn ? 0 : *GetStat(stat)));
    default:
      return false;
  }
}

bool RoleBehaviour::TryApplyStatus(std::string_view statusId, float seconds) {
  if (!IsActing()) return false;
  // Ids match regardless of case and of spaces around them.
  const std::string id = engine::Lower(engine::Trim(statusId));
  if (id == "stun" || id == "dizzy") {
    Dizzy(std::max(0.1f, seconds));
  } else if (id == "freeze" || id == "frozen") {
    Freeze(seconds);
  } else {
    return false;
  }
  return true;
}

void RoleBehaviour::ApplyInheritedSnapshot(int attack, int maxHp, float moveSpeed, float attackRange, float missChance,
                                           float critChance, float vampireChance) {
  if (!PropertyTemp) return;
  auto& figures = *PropertyTemp;
  figures.attack = bornAttack = std::max(1, attack);
  figures.hp = figures.maxHp = bornMaxHp = std::max(1, maxHp);
  // A speed or range of zero or less, or a negative chance, means that the unit keeps its own. A
  // chance of 0 is a real value and is taken over.
  if (moveSpeed > 0) SetOwnSpeed(moveSpeed);
  if (attackRange > 0) figures.atkRange = std::max(kShortestRange, attackRange);
  if (missChance >= 0) figures.missObb = bornMissObb = engine::Clamp01(missChance);
  if (critChance >= 0) figures.critObb = engine::Clamp01(critChance);
  if (vampireChance >= 0) figures.vampireObb = engine::Clamp01(vampireChance);
  // Comes last, so that talents which answer to health see all the new figures.
  OnHealthChangeTalentTrigger();
}

}  // namespace GameModule

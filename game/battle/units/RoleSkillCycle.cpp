// Skills that come round again, as the older talents give them.
#include "engine/base/Clock.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitDriver.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/meta/cards/ResolvedGoldSkillVariant.h"
#include "game/meta/loop/PlayerProgress.h"

namespace GameModule {

using DataModule::GameEventType;
using engine::Clock;

namespace {

// In seconds: between releases for SSSR units, between releases for the others, and before the
// first release.
constexpr float kLegendaryInterval = 15, kInterval = 20, kFirst = 3;

// Asked once a frame for all units.
bool SkillsAreTaught() {
  // Holds the frame of the last answer; -1 matches no frame, so the first call asks.
  static std::int64_t frame = -1;
  static bool taught = false;
  if (std::exchange(frame, Clock::Frame()) != Clock::Frame()) {
    taught = PlayerProgress::KnowsBattles();
  }
  return taught;
}

}  // namespace

float RoleBehaviour::SkillInterval() const {
  return rareLevel == DataModule::RareLevel::SSSR ? kLegendaryInterval : kInterval;
}

void RoleBehaviour::InitSkill() {
  if (SkillType != GameEventType::OnTime) return;
  skillRequireCount = SkillInterval();
  skillCompleteTime = Clock::GameTime() + kFirst;
  coolingComplete = false;
}

void RoleBehaviour::TickSkill() {
  if (SkillType != GameEventType::OnTime || skillRequireCount == 0 || !SkillsAreTaught()) return;
  const double now = Clock::GameTime();
  // Only a cooling skill is looked at less often. Once its time has come this block is passed
  // over, so the release isn't held up by it.
  if (!coolingComplete && skillCompleteTime > now) {
    if (now < nextSkillCheckTime) return;
    // The wait runs from 0.08 to just under 0.12 seconds by the unit's number, which spreads the
    // checks over the ticks: number 46 waits 0.08, number 34 about 0.099.
    nextSkillCheckTime = now + 0.08 + 0.04 * (_instanceID % 23) / 23;
  }
  if (!CoreGameManager::Gaming) return;
  if (!coolingComplete && skillCompleteTime < now) coolingComplete = true;
  CheckReleaseSkill();
}

void RoleBehaviour::CheckReleaseSkill() {
  // The early returns from here on leave coolingComplete as it is, so a skill that is held back
  // stays ready and is asked again at the next tick.
  if (isClone || !coolingComplete) return;
  if (!isEnemy && rareLevel == DataModule::RareLevel::SSSR && PlayerProgress::IsInTraining() &&
      DataModule::DataManager::newUserData->playerGuideData->trainingGameIndex == 0) {
    return;
  }
  // The ice dragon waits for somebody to breathe at.
  if (Kind() == StrConstants::Units::IceDragon && BattleRegistry::Instance().Roles(!isEnemy).Count() == 0) return;
  // The next round is set before EmitSkill, so that a skill which finds nobody can override it
  // with a retry delay. Set afterwards, it would wipe that out.
  coolingComplete = false;
  skillCompleteTime = Clock::GameTime() + skillRequireCount;
  // A frozen unit loses this release and waits a whole interval for the next.
  if (!isFreeze && !isDead) EmitSkill();
}

void RoleBehaviour::SetSkillRetryDelayWhenNoTarget(float retryDelay) {
  coolingComplete = false;
  // Only this one wait is shortened; skillRequireCount still sets the interval after the next
  // release.
  skillCompleteTime = Clock::GameTime() + std::max(0.1f, retryDelay);
}

void RoleBehaviour::KeepSkillReady() {
  coolingComplete = false;
  // Time 0 is already past, so the next TickSkill finds the cooling complete.
  skillCompleteTime = 0;
}

bool RoleBehaviour::HasSkillForm(std::string_view legacyLogicType) const {
  return CurrentGoldSkillVariant && CurrentGoldSkillVariant->LegacyLogicType == legacyLogicType;
}

}  // namespace GameModule

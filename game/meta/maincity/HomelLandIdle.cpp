// What the city earns while nobody looks: by the minute, up to the cap of its title.
#include <algorithm>

#include "engine/base/Number.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/progression/RewardManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"

namespace GameModule {

using DataModule::DataManager;
using engine::TimeSpan;
using Pipwork::BadgeManager;
using Pipwork::BadgeName;
using TimeModule::TimeManager;

namespace {

constexpr std::string_view kTimer = StrConstants::TimerKeys::MainCityIdleTimer;

// Null where no title applies. PerMinute and IdleMinutes use it untested, so their callers test it
// first.
const DataModule::GlobalMainCityTitleInfo* Title() {
  return DataManager::newUserData->playerMainCityData->Title();
}

RewardConfig PerMinute() {
  return RewardManager::Instance().GetRewardConfig(Title()->idleRewardPerMins,
                                                   CurrencyTransactionSceneType::upgradeMainCity_idle_reward);
}

// Rounds down once, after multiplying, so that fractions of a unit are not lost minute by minute:
// at 0.25 a minute, 90 minutes make 22.5 and give 22, while the 180 minutes of a doubled claim
// give 45, not 44.
int Amount(const RewardConfigSingle& perMinute, double minutes) {
  return static_cast<int>(std::floor(minutes * ToolModule::StringTool::ToFloat(perMinute.Num)));
}

}  // namespace

// Needs both _rewardTimer and a title. With a cap of 480, an elapsed 600 minutes count as 480 and
// -5 count as 0.
double HomelLandCtrlNew::IdleMinutes() const {
  // After the clock went back, nothing has been earned yet, and nothing is owed.
  return std::clamp(_rewardTimer->GetElapsedTime().TotalMinutes(), 0., static_cast<double>(Title()->maxRewardMins));
}

void HomelLandCtrlNew::CheckIdleReward() {
  const auto* title = Title();
  if (!title) return;
  TimeManager& time = TimeManager::Instance();
  _rewardTimer = time.GetTimer(kTimer);
  if (!_rewardTimer) {
    _rewardTimer = time.CreateTimer(kTimer, TimeSpan::Minutes(title->maxRewardMins), false);
    // This fetches the timer by its key again, which may leave _rewardTimer empty; hence the
    // second test below.
    ChechIdleTimerEndTime();
  }
  if (!_rewardTimer) return;
  for (const auto& entry : PerMinute().RewardAssetList) {
    // Set replaces the former amount, so repeated calls do not add up.
    if (entry->Info) idleRewardDic.Set(entry->Info->Id(), Amount(*entry, IdleMinutes()));
  }
}

void HomelLandCtrlNew::GetIdleReward(bool isAd) {
  _rewardTimer = TimeManager::Instance().GetTimer(kTimer);
  if (!_rewardTimer || !Title()) return;
  // The doubling comes after the cap, so 480 full minutes count as 960 for an ad.
  const double minutes = IdleMinutes() * (isAd ? 2 : 1);
  RewardConfig rewards(CurrencyTransactionSceneType::upgradeMainCity_idle_reward);
  for (const auto& entry : PerMinute().RewardAssetList) {
    const int amount = Amount(*entry, minutes);
    // A resource short of one whole unit is left out. If all are, no panel opens, yet the time
    // still starts again.
    if (amount > 0) {
      rewards.RewardAssetList.push_back(
          std::make_shared<RewardConfigSingle>(entry->Info, std::to_string(amount), entry->MoreArgs));
    }
  }
  // First, so that whatever follows, nothing is given twice.
  _rewardTimer->Restart(TimeSpan::Minutes(Title()->maxRewardMins), false);
  ChechIdleTimerEndTime();
  if (!rewards.RewardAssetList.empty()) RewardManager::Instance().RewardUserAndShowPanel(rewards);
  CheckIdleReward();
  BadgeManager::Instance().SubBadge(BadgeName::Fief_IdleReward);
}

void HomelLandCtrlNew::ChechIdleTimerEndTime() {
  _rewardTimer = TimeManager::Instance().GetTimer(kTimer);
  if (!_rewardTimer || !Title()) return;
  // The title's cap may differ from the one the timer was started with. Started at 10:00 with 60
  // minutes it ends at 11:00; under a cap of 120 the end moves to 12:00 and the start stays.
  const engine::DateTime end = _rewardTimer->StartTime + TimeSpan::Minutes(Title()->maxRewardMins);
  if (_rewardTimer->TargetEndTime != end) TimeManager::ChangeTimeInfoEndTime(kTimer, end);
}

void HomelLandCtrlNew::CheckIdleRedDot() {
  // The badge comes after a full hour, and only if none is there, so that the one SubBadge in
  // GetIdleReward matches it.
  if (!_rewardTimer || _rewardTimer->GetElapsedTime().TotalHours() < 1) return;
  BadgeManager& badges = BadgeManager::Instance();
  if (badges.GetBadgeNodeNumber(BadgeName::Fief_IdleReward) < 1) badges.AddBadge(BadgeName::Fief_IdleReward);
}

}  // namespace GameModule

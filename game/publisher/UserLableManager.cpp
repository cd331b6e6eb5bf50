/*
 * Keeps the label for inactive players up to date from the last login, and lets the labels shift
 * the enemy's level and timing. Judge inactivity before refreshing the login time, or the time
 * away is close to zero.
 */
#include "game/publisher/UserLableManager.h"

#include <algorithm>

#include "game/core/time/TimeManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"

namespace GameModule {

using DataModule::UserLable;

namespace {

// Null while no player data is loaded; both refreshes then do nothing.
DataModule::UserLableData* Record() {
  const auto& records = DataModule::DataManager::newUserData;
  return records ? records->playerCustomizationData->userLableData.get() : nullptr;
}

}  // namespace

void UserLableManager::RefreshUserLableLastLoginTimeData() {
  DataModule::UserLableData* record = Record();
  const engine::DateTime now = TimeModule::TimeManager::Instance().GetNetworkTime();
  // The time moves forward only, and nothing is saved when it does not change.
  if (!record || record->LastLoginTime >= now) return;
  record->LastLoginTime = now;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCustomizationData>();
}

void UserLableManager::RefreshUserInactiveUserLable() {
  const DataModule::UserLableData* record = Record();
  if (!record) return;
  const engine::TimeSpan away = TimeModule::TimeManager::Instance().GetNetworkTime() - record->LastLoginTime;
  // Must be more than a full day: 30 hours are 1.25 days and set the label, exactly 24 hours
  // remove it.
  if (away.TotalDays() > 1) {
    userAllLableType.insert(UserLable::InactiveUser);
  } else {
    userAllLableType.erase(UserLable::InactiveUser);
  }
}

int UserLableManager::EnmeyDifficultyLevelHandle(int difficultyLevel) const {
  // Rookie comes before Expert, and NormalPlayer cancels the rise for experts.
  if (Has(UserLable::Rookie)) {
    --difficultyLevel;
  } else if (Has(UserLable::Expert) && !Has(UserLable::NormalPlayer)) {
    ++difficultyLevel;
  }
  // Comes on top of the step above: a rookie in a first match goes from level 4 to 2.
  if (Has(UserLable::FirstMatchUser)) --difficultyLevel;
  const auto& levels = DataModule::DataManager::GlobalInfo->enemyDifficultLevelInfoList;
  // Levels count from 1. The inner max keeps the upper bound from falling below the lower one when
  // the table is empty, which clamp does not allow.
  return std::clamp(difficultyLevel, 1, std::max(1, static_cast<int>(levels.size())));
}

float UserLableManager::EnmeyOpenHexOffsetHandle(float enemyOpenHexOffset) const {
  constexpr float kSeconds = 5;
  // The labels add up: two of them make 10 seconds more, all three 15.
  for (const UserLable label : {UserLable::JustPaidUser, UserLable::InactiveUser, UserLable::FirstMatchUser}) {
    if (Has(label)) enemyOpenHexOffset += kSeconds;
  }
  return enemyOpenHexOffset;
}

}  // namespace GameModule

#include "game/publisher/UserLableManager.h"

#include "game/core/time/TimeManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"

namespace GameModule {

using DataModule::UserLable;

namespace {

DataModule::UserLableData* Record() {
  const auto& records = DataModule::DataManager::newUserData;
  return records ? records->playerCustomizationData->userLableData.get() : nullptr;
}

}  // namespace

void UserLableManager::RefreshUserLableLastLoginTimeData() {
  DataModule::UserLableData* record = Record();
  const engine::DateTime now = TimeModule::TimeManager::Instance().GetNetworkTime();
  if (!record || record->LastLoginTime >= now) return;
  record->LastLoginTime = now;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCustomizationData>();
}

void UserLableManager::RefreshUserInactiveUserLable() {
  const DataModule::UserLableData* record = Record();
  if (!record) return;
  const engine::TimeSpan away = TimeModule::TimeManager::Instance().GetNetworkTime() - record->LastLoginTime;
  if (away.TotalDays() > 1) {
    userAllLableType.insert(UserLable::InactiveUser);
  } else {
    userAllLableType.erase(UserLable::InactiveUser);
  }
}

}  // namespace GameModule

#include "game/meta/shop/FundManager.h"

#include <optional>

#include "engine/base/Errors.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalFundInfo.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::FundType;
using EventModule::EventManager;
using StrConstants::Events;

static const DataModule::RowList<DataModule::GlobalFundInfo>& LevelsOf(FundType type) {
  const DataModule::GlobalInfo& tables = *DataManager::GlobalInfo;
  switch (type) {
    case FundType::AbilityFund:
      return tables.globalFundInfos_AbilityFund;
    case FundType::SummonFund:
      return tables.globalFundInfos_SummonFund;
    case FundType::CardFund:
      return tables.globalFundInfos_CardFund;
    case FundType::MainCityPass:
      return tables.globalFundInfos_MainCityPass;
    case FundType::SeasonPass:
      return tables.globalFundInfos_SeasonPass;
  }
  throw engine::ArgumentError("there is no such fund");
}

static std::shared_ptr<DataModule::FundData> RecordOf(FundType type) {
  return DataManager::newUserData->playerShopData->fundData.Get(type);
}

engine::Task<> FundManager::Init() {
  hadInit = true;
  for (const auto& [type, value] : std::exchange(addActivityCache, {})) AddActivity(type, value);
  co_return;
}

void FundManager::AddActivity(FundType type, int value) {
  if (!hadInit) {
    addActivityCache[type] += value;
    return;
  }
  const auto fund = RecordOf(type);
  if (!fund || value == 0) return;
  fund->currentActivity += value;
  for (const auto& row : LevelsOf(type)) {
    if (row.need <= fund->currentActivity) fund->currentLevel = row.level;
  }
  EventManager::Instance().TriggerEvent(Events::FundActivityChange + std::string(engine::EnumName(type)),
                                        fund->currentActivity);
  DataModule::PlayerShopData::Save();
}

int FundManager::GetActivity(FundType type) const {
  const auto fund = hadInit ? RecordOf(type) : nullptr;
  return fund ? fund->currentActivity : 0;
}

// What a level takes from the beginning on; none for a level that the track does not have.
static std::optional<int> NeedOf(FundType type, int level) {
  for (const auto& row : LevelsOf(type)) {
    if (row.level == level) return row.need;
  }
  return {};
}

static int LevelOf(FundType type) {
  const auto fund = RecordOf(type);
  return fund ? fund->currentLevel : 0;
}

int FundManager::GetCurrentLevelActivity(FundType type) const {
  return GetActivity(type) - NeedOf(type, LevelOf(type)).value_or(0);
}

int FundManager::GetActivityToNextLevel(FundType type) const {
  const int level = LevelOf(type);
  const auto next = NeedOf(type, level + 1);
  return next ? *next - NeedOf(type, level).value_or(0) : 1;
}

void FundManager::AddPassPoints(int points) {
  if (points < 1) return;
  AddActivity(FundType::SeasonPass, points);
  auto& season = DataManager::newUserData->playerCoreData->seasonData;
  ++season.PlayerDailyGetSeasonPassCount;
  season.PlayerDailyGetSeasonPassScore += points;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

}  // namespace GameModule

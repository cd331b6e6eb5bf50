/*
 * Counts the unlocked arenas in the locally saved record and hands the number over as text under a
 * single key.
 */
#include "game/publisher/BFCustomZandorTuneParameters.h"

#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"

namespace SDKModule {

std::map<std::string, std::string> BFCustomZandorTuneParameters::GetParameters() {
  return {{StrConstants::MetricsIDs::custom_unlock_arena, GetUnLockArenaCount()}};
}

std::string BFCustomZandorTuneParameters::GetUnLockArenaCount() {
  const auto record = DataModule::DataManager::GetDataForceLocal<DataModule::PlayerArenaData>();
  // Without a record there is nothing to count, so the answer is fixed; a record with no open
  // arena gives "0" instead.
  if (!record) return "1";
  const auto& arenas = record->userArenaDataList;
  return std::to_string(std::count_if(arenas.begin(), arenas.end(), [](const auto& arena) { return arena->isUnLock; }));
}

}  // namespace SDKModule

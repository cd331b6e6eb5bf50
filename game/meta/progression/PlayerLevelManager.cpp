/*
 * Keeps the drawn rewards of the experience bar in the player's record. Init draws only where the
 * record has none, so a restart keeps the earlier draw, while UpdateExpConfigData replaces and
 * saves it.
 */
#include "game/meta/progression/PlayerLevelManager.h"

#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"

namespace GameModule {

using DataModule::DataManager;

engine::Task<> PlayerLevelManager::Init() {
  InitExpConfigData();
  co_return;
}

void PlayerLevelManager::InitExpConfigData() {
  if (DataManager::newUserData->playerCoreData->nowExpProgressRewardConfig.empty()) UpdateExpConfigData();
}

void PlayerLevelManager::UpdateExpConfigData() {
  DataManager::newUserData->playerCoreData->RollExpProgressRewards();
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

}  // namespace GameModule

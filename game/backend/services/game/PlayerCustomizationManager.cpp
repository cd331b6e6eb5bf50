/*
 * Writes the player's choices of name, portrait and emotes into the loaded records and then asks
 * the cloud save to store them. A new name reaches furthest: it also goes into the ranking list,
 * the event reports and the online profile. The records must be loaded before any of these methods
 * is called.
 */
#include "game/backend/services/game/PlayerCustomizationManager.h"

#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/NewUserData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/PlayerRankData.h"
#include "game/meta/progression/RankManager.h"
#include "game/meta/reports/ReportEventsManager.h"

namespace GameModule {

using DataModule::PlayerCustomizationData;
using DataModule::PlayerRankData;
using SDKModule::CloudSaveManager;

namespace {

DataModule::NewUserData& Player() {
  return *DataModule::DataManager::newUserData;
}

}  // namespace

void PlayerCustomizationManager::ChangeName(const std::string& name) {
  Player().playerCustomizationData->playerName = name;
  auto& ranks = Player().playerRankData->rankInfo;
  // A negative index turns into a huge number through the cast, so the one comparison below
  // rejects it along with an index past the end.
  const auto own = static_cast<std::size_t>(RankManager::Instance().GetPlayerRankIndex());
  if (own < ranks.size()) ranks[own].name = name;
  SDKModule::ReportEventsManager::Instance().ChangeNameRbi();
  CloudSaveManager::Instance().SaveData<PlayerCustomizationData>();
  CloudSaveManager::Instance().SaveData<PlayerRankData>();
  // Comes after the record is changed, because the profile is built from the record and not from
  // the name passed here.
  BFLeaderboardManager::Instance().UpdatePlayerProfile(name, nullptr, nullptr);
}

void PlayerCustomizationManager::ChangeHeadShot(const std::string& id) {
  Player().playerCustomizationData->HeadShotID = id;
  RankManager::Instance().ChangeHeadShot(id);
  CloudSaveManager::Instance().SaveData<PlayerCustomizationData>();
}

void PlayerCustomizationManager::ChangeAiSendEmoji(bool allowed) {
  Player().playerCustomizationData->oepnAiSendEmoji = allowed;
  CloudSaveManager::Instance().SaveData<PlayerCustomizationData>();
}

}  // namespace GameModule

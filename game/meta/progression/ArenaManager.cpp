#include "game/meta/progression/ArenaManager.h"

#include "engine/base/Errors.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/tables/GlobalArenaInfo.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerArenaData;

std::string ArenaManager::NowPlayedArena() {
  return CoreGameManager::ArenaId();
}

int ArenaManager::GetUnLockArenaCount() const {
  const auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  return static_cast<int>(std::ranges::count_if(arenas, [](const auto& arena) { return arena->isUnLock; }));
}

bool ArenaManager::IsFirstEntryArena(std::string_view arenaId) {
  for (const auto& arena : DataManager::newUserData->playerArenaData->userArenaDataList) {
    if (arena->arenaID == arenaId) return !std::exchange(arena->hasFight, true);
  }
  return false;
}

static const std::shared_ptr<DataModule::UserArenaData>& RecordOf(std::string_view arenaId) {
  for (const auto& arena : DataManager::newUserData->playerArenaData->userArenaDataList) {
    if (arena->arenaID == arenaId) return arena;
  }
  throw engine::ArgumentError("there is no arena " + std::string(arenaId));
}

bool ArenaManager::GetArenaIsUnLock(std::string_view arenaId) const {
  return RecordOf(arenaId)->isUnLock;
}

void ArenaManager::UnLockArena(const std::string& arenaId) {
  RecordOf(arenaId)->isUnLock = true;
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerArenaData>();
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::HasArenaUnLock, arenaId);
}

void ArenaManager::AddNowPlayArenaGameCount() {
  for (const auto& arena : DataManager::newUserData->playerArenaData->userArenaDataList) {
    if (arena->arenaID != CoreGameManager::NowPlayEdArenaID) continue;
    ++arena->gameCountArena;
    SDKModule::CloudSaveManager::Instance().SaveData<PlayerArenaData>();
    return;
  }
}

static const DataModule::GlobalArenaInfo& RowOf(std::string_view arenaId) {
  return DataManager::GlobalInfo->arenaInfoDic.Get(arenaId);
}

bool ArenaManager::GetArenaIsCollectAllTrophy(std::string_view arenaId) const {
  return RecordOf(arenaId)->trophyNum == RowOf(arenaId).completeTrophyRequire;
}

int ArenaManager::GetArenaTrophyNumber(std::string_view arenaId) const {
  return RecordOf(arenaId)->trophyNum;
}

void ArenaManager::ChangeArenaTrophy(const std::string& arenaId, int change, bool isCheat) {
  const int all = RowOf(arenaId).completeTrophyRequire;
  const auto& arena = RecordOf(arenaId);
  if (arena->trophyNum == all) return;
  arena->trophyNum = std::clamp(arena->trophyNum + change, 0, all);
  if (!isCheat) {
    auto& events = EventModule::EventManager::Instance();
    if (arena->trophyNum == all) events.TriggerEvent(StrConstants::Events::CheckStayUnLocakArena);
    events.TriggerEvent(StrConstants::Events::ArenaTrophyCountChange, arenaId);
  }
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerArenaData>();
}

int ArenaManager::GetNoBetBetAmount(std::string_view arenaId) const {
  const auto& row = RowOf(arenaId);
  return row.victoryGoldNoBet >= 1 ? row.victoryGoldNoBet / 2 : row.playDiamondRequire();
}

static int LeftToday(int limit) {
  return std::max(0, limit - DataManager::newUserData->playerCoreData->DailyNoBetGoldEarned);
}

int ArenaManager::GetNoBetVictoryGold(std::string_view arenaId) const {
  const auto& row = RowOf(arenaId);
  const int gold = row.victoryGoldNoBet >= 1 ? row.victoryGoldNoBet : 2 * row.playDiamondRequire();
  return row.dailyGoldLimitNoBet < 1 ? gold : std::min(gold, LeftToday(row.dailyGoldLimitNoBet));
}

std::string ArenaManager::GetDailyNoBetGoldString(std::string_view arenaId) const {
  const auto& row = RowOf(arenaId);
  return std::to_string(
      LeftToday(row.dailyGoldLimitNoBet >= 1 ? row.dailyGoldLimitNoBet : 10 * row.playDiamondRequire()));
}

void ArenaManager::ApplyNoBetVictoryGold(int amount) {
  DataManager::newUserData->playerCoreData->DailyNoBetGoldEarned += amount;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

}  // namespace GameModule

#include "game/meta/progression/ArenaManager.h"

#include "engine/base/Errors.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerArenaData;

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

}  // namespace GameModule

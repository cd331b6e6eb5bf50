#include "game/meta/progression/ArenaManager.h"

#include "game/battle/flow/CoreGameManager.h"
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

void ArenaManager::AddNowPlayArenaGameCount() {
  for (const auto& arena : DataManager::newUserData->playerArenaData->userArenaDataList) {
    if (arena->arenaID != CoreGameManager::NowPlayEdArenaID) continue;
    ++arena->gameCountArena;
    SDKModule::CloudSaveManager::Instance().SaveData<PlayerArenaData>();
    return;
  }
}

}  // namespace GameModule

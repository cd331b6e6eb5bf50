#include "game/meta/progression/ArenaProgressManager.h"

#include <algorithm>

#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/meta/progression/ArenaManager.h"

namespace GameModule {

using DataModule::DataManager;

bool ArenaProgressManager::ArtifactsIsUnLock() const {
  using StrConstants::ArenaIds;
  const auto& record = *DataManager::newUserData->playerArenaData;
  const bool later = SDKModule::ABTestManager::Instance().ArtifactsUnlockV1IsBTest();
  if (later ? record.isArtifactsUnlockV1Grandfathered : record.isSliverNoArena3SpecialPlayer) return true;
  const std::string_view arena = later ? ArenaIds::JingJiChang5 : ArenaIds::JingJiChang3;
  return std::ranges::any_of(record.userArenaDataList,
                             [&](const auto& each) { return each->arenaID == arena && each->isUnLock; });
}

void ArenaProgressManager::ArenaProgressPlayerTrophyRefreshSync() {
  const auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  const int open = ArenaManager::Instance().GetUnLockArenaCount();
  int trophies = 0;
  for (int i = 0; i < open; ++i) {
    // Whoever has got on has had all that the arena gives.
    trophies += i + 1 < open ? DataManager::GlobalInfo->arenaInfos.Get(arenas[i]->arenaID).completeTrophyRequire
                             : arenas[i]->trophyNum;
  }
  DataManager::newUserData->playerResourcesData->ChangeResourceCount(StrConstants::ResourcesId::Trophy, trophies);
}

}  // namespace GameModule

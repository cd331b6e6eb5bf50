#include "game/meta/progression/ArenaProgressManager.h"

#include <algorithm>

#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"

namespace GameModule {

bool ArenaProgressManager::ArtifactsIsUnLock() const {
  using StrConstants::ArenaIds;
  const auto& record = *DataModule::DataManager::newUserData->playerArenaData;
  const bool later = SDKModule::ABTestManager::Instance().ArtifactsUnlockV1IsBTest();
  if (later ? record.isArtifactsUnlockV1Grandfathered : record.isSliverNoArena3SpecialPlayer) return true;
  const std::string_view arena = later ? ArenaIds::JingJiChang5 : ArenaIds::JingJiChang3;
  return std::ranges::any_of(record.userArenaDataList,
                             [&](const auto& each) { return each->arenaID == arena && each->isUnLock; });
}

}  // namespace GameModule
